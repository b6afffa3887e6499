/*
 * Drops mines just below the skilled wingman's aircraft at a steady pace while the skill is
 * active. The mines are made once, in PostInitialization, and wait in a ring; Update runs the
 * timer, and Drop places and spawns the next one. A cutscene at clean-up makes them explode.
 */
#include "audio/Sounds.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "flow/game/GameController.h"
#include "input/vibration/VibrationManager.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/tools/ParkedRing.h"
#include "skills/tools/Spectacle.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "wingmen/Wingman.h"

namespace Vask {

/// Lays a trail of mines, which stay after the skill has ended. Modifiers in the skill's record, in this order: a mine's
/// health, a mine's damage.
class AirMineSkill final : public PilotActiveSkill {
public:
    AirMineSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::HIGH) {
        staysActive = true;
        displayFullscreenEffect = false;
    }

private:
    void PostInitialization() override {
        // At one drop every 0.5 seconds, 16 mines are enough for eight seconds.
        airmines.Fill("Prefabs/PilotSystem/Airmine_Allies", 16);
        for (const auto& mine : airmines) {
            mine->Setup({.spawner = SkillObjectParent(), .altitude = AltitudeOf(*skilledWingman), .faction = skilledWingman->faction,
                         .baseHealth = Value(0), .collisionDamage = Value(1), .colliderRadius = 0.7f, .damageReference = skilledWingman,
                         .colliderType = ColliderType::AIRCRAFT, .upscaleDuration = 0.3f, .explosionRadius = 2.1f, .isActiveAbility = true});
            // This divides the present value, so it must run once per mine: a second run would
            // leave a quarter of the speed.
            mine->movementSpeedModifier /= 2;
        }
    }

    Wingmen GetTargetForSkill() override { return {skilledWingman}; }
    // With no time left on the timer, the first mine is due at once and not after half a second.
    void ApplyEffect(const Wingmen&) override { airminesSpawnTimer = 0; }

    void Update() override {
        constexpr float AIRMINE_SPAWN_TIME = 0.5f;
        PilotActiveSkill::Update();
        // The timer is asked only while the skill is active, so it stands still between uses.
        if (isActive && IsDue(airminesSpawnTimer, AIRMINE_SPAWN_TIME)) Drop();
    }

    void Drop() {
        const Ref mine = airmines.Next();
        // If the ring has no mine to give, this drop is left out, and the next one comes at its
        // usual time.
        if (!mine) return;
        mine->object->SetPosition(skilledWingman->object->Position() - Vec3(0, 0.2f, 0));
        mine->Spawn(AltitudeOf(*skilledWingman), skilledWingman.Get());
        Sounds::Play(SoundFxLabel::PilotSystemDropAirmine, {.source = mine->object});
        Vibrate(VibrationType::Skill_AirMine, VibrationManager::Curves().specialSkillData.skillAirMineDrop);
    }

    void CleanUp() override {
        PilotActiveSkill::CleanUp();
        // In any other state the mines stay out. In a cutscene the loop goes through the whole
        // ring, not just the mines of the latest use.
        if (GameController::Instance()->currentGameState() != GameState::CUTSCENE) return;
        for (const auto& mine : airmines) mine->TriggerExplosion();
    }

    ParkedRing<SimpleCollidingObject> airmines;
    float airminesSpawnTimer = 0;       // seconds until the next mine
};
SKILL(AIRMINES, AirMineSkill)

} // namespace Vask
