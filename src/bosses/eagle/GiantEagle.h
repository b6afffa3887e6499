#pragma once

#include "bosses/common/Boss.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "bosses/common/SpawnModule.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

/// What Boss_Eagle and Boss_Demo_Eagle share: a head that looks about, a scream, dives, and the enemies that they call. The beak
/// points "up". Angles are degrees, times seconds.
class GiantEagle : public Boss {
public:
    using Effect = Ref<engine::ParticleSystem>;

    // ---- set by the template
    Ref<SceneObject> eagleHead;
    Ref<SceneObject> tail;                              // when it has left the screen, so has the whole eagle
    float headResetSpeed = 90, headTargetingSpeed = 60, headPingPongSpeed = 60;     // degrees a second
    float headPingPongAngle = 60;                       // to each side
    float eagleScreamTargetingDuration = 1.5f;
    Effect poweringUp, speedLines;                      // before a dive, and in it
    std::vector<std::string> spawnUnitIDs;
    SpawnModule::Patterns spawnPatterns;
    float p1EnrageStartTime = 20, p1EnrageMaxTime = 20;

    SpawnModule spawns;

    void Spawn(ALTITUDE* spawnAltitude) override;

    // ---- called by its animation clips
    virtual void EagleScream();
    virtual void Bukawk() {}
    virtual void EggInTheHole() {}
    virtual void DelayedStrafing() {}

protected:
    /// How the head moves. Gun patterns choose the motion with the signals 0 to 2 (see ShootingPatternList). Higher signals
    /// differ between the two eagles.
    enum HeadMotion { LOOK_STRAIGHT, TARGETING, PING_PONG };

    void PrepareScream(const BossPhase& phase);
    void PrepareAdds(int poolCount, bool ignoreForLevelExecution);
    /// Moves the head for one frame, if `motion` is a HeadMotion.
    void MoveHead(int motion);
    void LookAhead();
    /// Flies straight ahead for one frame.
    void Advance(float speed);
    /// Turns the eagle away from the squad, and flies it out over the upper edge.
    Routine TurnTail(float speed);

    ShootingPatternModule shootingPatternModule;
    EnrageModule enrage;
    Ref<BossWeapon> eagleScream;
    float eagleScreamTargetingTimer = 0;

private:
    float headSpeedCurrent = 0;
    bool lookLeft = false;
    Ref<FormationTarget> headTarget;
};

} // namespace Vask
