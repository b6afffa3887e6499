/*
 * Keeps a companion aircraft below its pilot that pays with its own health to heal the squad.
 * Setup builds the drone once and hooks TransferHealth to the updates of the drone's aircraft;
 * each activation then places that same drone again and restarts its timer. From there,
 * TransferHealth alternates between waiting and bleeding, and calls Heal when a wait is over. Heal
 * reports whether it found anyone to help, which decides the next phase.
 */
#include "audio/Sounds.h"
#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/content/Template.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "motion/MotionHandler.h"
#include "motion/motions/RelativeMotions.h"
#include "motion/motions/SimpleFlightMotions.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/tools/ParkedRing.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/drones/Drone.h"
#include "units/health/HealthHandler.h"
#include "units/pools/AircraftPool.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/LayerManager.h"

namespace Vask {

/// A drone follows its owner and gives its own health to damaged friends, until it has none left. Modifiers in the skill's
/// record, in this order: the drone's health, seconds between two heals, health points for each friend.
class BloodDroneSkill final : public PilotActiveSkill {
public:
    BloodDroneSkill() : PilotActiveSkill(ActiveSkillType::DEFENSIVE, SkillPriority::HIGH) { displayIcons = false; }

private:
    static constexpr std::string_view BLOODDRONE_DB_ID = "458fb323-8ee9-4553-85a3-2a69306a4fe0";
    static constexpr std::string_view SPAWN_FX_PREFAB_PATH = "Prefabs/FX/FX_Aircraft/FX_Boss_Twins_Recreation";
    static constexpr float HEALING_TIME_MAX = 1;

    // Makes the drone when the skill is first enabled, because the aircraft pool and the HUD do not exist earlier.
    void Setup() override {
        PilotActiveSkill::Setup();
        // A repeated call keeps the existing drone. A second one would hook TransferHealth to
        // another aircraft, and both would advance the same timer.
        if (drone) return;
        Wingman& owner = *skilledWingman;
        // The anchor is a child of the owner and moves along with it, so the drone only has to
        // follow the anchor. ApplyEffect sets its distance.
        droneAnchor = SceneObject::Make("BloodDroneAnchor", owner.object);
        Ref pool = AircraftPool::Instance();
        if (const AircraftData* record = pool->TranslateAircraftID(BLOODDRONE_DB_ID)) pool->GenerateNewPoolObject(*record, 1, true);
        drone = std::make_unique<Drone>(BLOODDRONE_DB_ID, DroneSetup{.host = &owner, .rendererReference = &owner, .faction = owner.faction,
                                                                     .altitude = owner.altitude, .shootingStyle = ShootingStyle::NONE});
        if (drone->aircraft) Equip(*drone->aircraft);
    }

    void Equip(Aircraft& aircraft) {
        aircraft.motionHandler->ImmediateBehaviourChange(std::make_shared<FollowTransform>(&aircraft, droneAnchor.Get()));
        aircraft.motionHandler->UnregisterAllRelativeMotionOfType(typeid(TiltMotion));
        aircraft.colliderHandler->SetColliderType(ColliderType::GROUND);
        aircraft.healthHandler->SetSpawnHP(Value(0), Value(0));
        aircraft.DoOnUpdate.Add(this, &BloodDroneSkill::TransferHealth);
        drone->spawnEffect = Mount(ResourceUtil::LoadResourcePrefab(SPAWN_FX_PREFAB_PATH, DLC::BASE_GAME), aircraft, 0.7f);
        droneBleedFx = Mount(SkillTemplate(0), aircraft, 1);
        Ref hud = GameController::Instance()->hudManager;
        // The health bar comes last, so that without a HUD only the bar is missing and the drone
        // still works.
        if (!hud || !hud->healthBoxTemplate || !hud->activeHUDRect) return;
        SceneObject* bar = engine::Instantiate(hud->healthBoxTemplate->Root(), hud->activeHUDRect->object);
        bar->name = "BloodDroneHealthBar";
        bar->Get<NPCAircraftInfoHUD>()->SetupDisplay(aircraft, {2, -2}, 0.75f, 3, nullptr);
    }

    // Returns null if the prefab gives no object, so the result must be checked before use. The
    // renderers of both effects go into one table, which lets them be sorted around the aircraft
    // together.
    engine::ParticleSystem* Mount(const SceneObject* prefab, Aircraft& aircraft, float scale) {
        SceneObject* made = MakeParked(prefab);
        if (!made) return nullptr;
        VaskUtil::SetParentReset(made, aircraft.object);
        made->SetLocalScale(scale);
        int top = 0, bottom = 0;
        effectRenderers.Add(LayerManager::SetupBaseRenderers(made, top, bottom));
        return made->Get<engine::ParticleSystem>();
    }

    Wingmen GetTargetForSkill() override { return {skilledWingman}; }

    void ApplyEffect(const Wingmen&) override {
        const Ref<Aircraft> aircraft = drone ? drone->aircraft : nullptr;
        if (!aircraft || !skilledWingman->altitude) return;
        Sounds::Play(SoundFxLabel::PilotSystemRepair);
        aircraft->object->SetParent(SkillObjectParent(), engine::KeepWorld);
        // With radii of 0.5 and 0.4, the anchor sits 1.2 below the owner's centre. It must be
        // placed before Activate, which gets the anchor's world position as the starting point.
        droneAnchor->SetLocalPosition({0, -(skilledWingman->baseRadius + aircraft->baseRadius + 0.3f), 0});
        drone->Activate(Vec2(droneAnchor->Position()));
        drone->DespawnOnPlayerDespawn();
        drone->LinkFateOnSingleDeath(skilledWingman.Get());
        LayerManager::SortRelativeOverAndUnder(effectRenderers, aircraft.Get());
        healingTimer = 0;
        isBleeding = false;
    }

    void TransferHealth(Aircraft* aircraft) {
        // These returns leave the timer as it is, so an interruption stretches the current phase
        // and does not restart it.
        if (aircraft->alreadyDeadOrGone || VaskTime::isPaused || SkipHandler::IsSkippingActive()) return;
        if (GameController::Instance()->currentGameState() != GameState::GAMEPLAY) return;
        // Both phases share one timer. With Value(1) = 3, the first heal comes after about 3
        // seconds, bleeding lasts for 1 second, and the next heal follows at about 7 seconds.
        if (healingTimer > (isBleeding ? HEALING_TIME_MAX : Value(1))) {
            healingTimer = 0;
            // The short circuit keeps Heal from running at the end of a bleeding phase. If Heal
            // finds nobody damaged, the flag stays false and another whole wait begins.
            isBleeding = !isBleeding && Heal(*aircraft);
        }
        healingTimer += aircraft->timeRef->deltaTime;
    }

    /// Heals all damaged friends. Returns false if there are none.
    bool Heal(Aircraft& donor) {
        const Wingmen friends = LivingFriends(true);
        int healed = 0;
        for (int i = 0; i < int(friends.size()); ++i) {
            Wingman& wingman = *friends[std::size_t(i)];
            if (wingman.healthHandler->hp >= wingman.healthHandler->currentMaxHp) continue;
            wingman.healthHandler->HealOverTime(Value(2), HEALING_TIME_MAX);
            // The index also counts friends that were skipped, so it is the friend's place in the
            // list and not the number of heals so far.
            effectAtPilot.Flash(i, wingman);
            ++healed;
        }
        if (healed == 0) return false;
        if (droneBleedFx) droneBleedFx->Restart();
        LayerManager::SortRelativeOverAndUnder(effectRenderers, &donor);
        // The drone pays the full amount for each friend, even for one that lacked less: two
        // friends at Value(2) = 20 cost it 40. The cost is not compared with the health it has
        // left, so a drone with 10 points still starts both heals.
        donor.healthHandler->DealDamage(Value(2) * float(healed), nullptr, false);
        return true;
    }

    std::unique_ptr<Drone> drone;
    Ref<SceneObject> droneAnchor;
    Ref<engine::ParticleSystem> droneBleedFx;
    RendererTable effectRenderers;
    float healingTimer = 0;
    bool isBleeding = false;        // true for a second after each heal, while the friends' health rises
};
SKILL(BLOOD_DRONE, BloodDroneSkill)

} // namespace Vask
