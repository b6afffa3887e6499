#pragma once

#include "bosses/eagle/GiantEagle.h"

namespace Vask {

/// The eagle at the end of the demo, which gets away. It calls for help, then charges down and across the screen, and at last flies
/// ever faster. In heights and extents, 0 is the middle of the battle area and 1 its edge, unless they are said to be in units.
/// Times are seconds.
class Boss_Demo_Eagle : public GiantEagle {
public:
    Ref<SceneObject> chargeLane;                        // shows where the eagle will fly in a charge
    int spawnPoolCount = 4;
    float strafingSpeedUpDuration = 1;

    float p1IntroSpeed = 4, p1IntroPause = 3, p1RestingHeight = 1;
    float p1DelayTillFirstSpawn = 2, p1SpawnDurationBase = 8, p1SpawnDurationEnraged = 6;

    float p2EnrageStartTime = 20, p2EnrageMaxTime = 20;
    Vec2 p2ChargeResetPosition{0, 1.2f};                // where the eagle reappears after a charge
    float p2DelayCharge = 1, p2ChargeSpeed = 12;
    float p2EagleChargeHeight = 0;                      // where a charge crosses the screen, in units above the middle
    float p2SpeedBase = 3, p2SpeedEnraged = 6;
    float p2StrafingHeight = 0.5f, p2StrafingExtend = 0.5f;
    int p2StrafingAmplitude = 0, p2StrafingKnots = 0;

    float p3EnrageStartTime = 20, p3EnrageMaxTime = 20;
    float p3SpeedBase = 3, p3SpeedEnraged = 6;
    float p3StrafingHeight = 0.5f, p3StrafingExtend = 0.5f;
    int p3StrafingAmplitude = 0, p3StrafingKnots = 0;

    float endPause = 4, endTurnTailDelay = 4;

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void EndCurrentPhase() override;
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override { return {"LOOK_STRAIGHT", "TARGETING", "PING_PONG", "SCREAM", "CHARGE"}; }

    // ---- called by its animation clips
    /// Two seconds after this call, the eagle stops, and then speeds up again.
    void DelayedStrafing() override { Start(DelayedStrafingActivation()); }

protected:
    void GeneratePhases() override;

private:
    enum Signal { SCREAM = PING_PONG + 1, CHARGE };

    /// Where the eagle flies from side to side, in units.
    struct Lane {
        Vec2 extent;                                    // half its width, and how high it lies
        int knots = 0, amplitude = 0;                   // waves on the way across, and their height
    };

    Routine Phase1();
    Routine Phase2();
    Routine P2EagleCharge();
    Routine FlyAcross(bool fires);
    bool IsTailInside() const;
    void ProtectWeakSpots(bool protect);
    bool P2WeakspotsDestroyed() { return !eagleCharging && phases[1].AllWeakspotsDestroyed(); }
    Routine Phase3();
    void P3DemoEnd();
    Routine EndSequence();

    /// Moves the head or screams, as the gun pattern's current signal asks. Returns true when the signal for a charge begins.
    bool ProcessShootingPaternSignal();
    void SetupMotionForPhase(const Lane& lane);
    void Strafe(float speed);
    Routine DelayedStrafingActivation();

    PatternWeapons p1Weapons, p2Weapons, p3Weapons;
    Lane current;
    bool strafeRight = false;
    float strafingSpeedCurrent = 0, strafingSpeedCurrentMax = 0, strafingSpeedUpTimer = 0;
    bool eagleCharging = false;
};

} // namespace Vask
