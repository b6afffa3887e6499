/*
 * Two skills that bring something to their owner's side: a dropped power-up and a ghost aircraft.
 * The ghost is built in Setup and then only switched on and off: Update decides when, ApplyEffect
 * activates it at an anchor fixed to the owner, and the undo step stored in `changes` puts it
 * away. Its guns follow a shooting handler that can be exchanged for each flight, and Arm stocks
 * its shots beforehand.
 */
#include "core/types/GameConstants.h"
#include "core/types/SkillLabel.h"
#include "engine/base/OrderedMap.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "missions/drops/DropManager.h"
#include "motion/MotionHandler.h"
#include "motion/motions/RelativeMotions.h"
#include "motion/motions/SimpleFlightMotions.h"
#include "skills/pilot/PilotProcSkill.h"
#include "skills/procs/ProcTools.h"
#include "skills/tools/ParkedRing.h"
#include "units/contacts/ColliderHandler.h"
#include "units/drones/Drone.h"
#include "units/health/HealthHandler.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/layers/LayerManager.h"
#include "world/layers/ShaderManager.h"

namespace Vask {

/// When a hit takes at least half of the health that its owner still had, a weapon power-up may drop.
class AircraftSkillLegacy final : public PilotProcSkill {
    void PostInitialization() override { skilledWingman->healthHandler->OnDealDamage.Add(this, &AircraftSkillLegacy::CheckLegacy); }
    void CheckLegacy(float damage, HealthHandler*) {
        // The roll comes first, so it is made at every report of damage, and the size of the
        // damage matters only after the roll succeeds.
        if (RollChance() && IsAllButDown(*skilledWingman, damage)) Trigger(false);
    }
    void ApplyEffect(const Wingmen&) override { Start(DropLegacy(skilledWingman->object->Position(), skilledWingman->altitude)); }
    // Position and altitude are handed over as they were at the hit, because the owner may have
    // moved on by the end of the wait. Being static, the routine needs nothing from the skill.
    static Routine DropLegacy(Vec3 dropPosition, ALTITUDE* altitude) {
        co_await Seconds(0.1);
        GameController::Instance()->dropManager->SpawnPowerUp(Vec2(dropPosition), altitude, 1, true);
    }
};
SKILL(AIRCRAFT_LEGACY, AircraftSkillLegacy)

/// Now and then a ghost of the aircraft flies and fires beside it. Modifier in the skill's record: seconds between two tries,
/// each of which may fail by chance.
class AircraftSkillGhostCall final : public PilotProcSkill {
public:
    AircraftSkillGhostCall() { endsWithCurse = true; }

private:
    void PostInitialization() override {
        // The same interval that Update passes to IsDue replaces the default of 1.
        triggerTimer = Value(0);
        puff.Make(EffectTemplate(0));
    }
    void Setup() override {
        PilotProcSkill::Setup();
        // A ghost from an earlier Setup is kept, together with its stocked guns.
        if (!ghostDrone) MakeGhost();
    }
    void MakeGhost() {
        Wingman& owner = *skilledWingman;
        const int place = GameConstants::GetWingmanDefaultPosition(owner.wingmanName);
        ghostDroneAnchor = SceneObject::Make("GhostDroneAnchor", owner.object);
        // Places 1 and 2 put the ghost at x = 2, any other place at x = -2. As a child of the
        // owner, the anchor moves along with it.
        ghostDroneAnchor->SetLocalPosition({place == 1 || place == 2 ? 2 : -2, -2, 0});
        Ref pool = AircraftPool::Instance();
        // One more aircraft of the owner's type goes into the pool before the drone is built.
        if (const AircraftData* record = pool->TranslateAircraftID(owner.dbID)) pool->GenerateNewPoolObject(*record, 1, true);
        ghostDrone = std::make_unique<Drone>(owner.dbID, DroneSetup{.host = &owner, .rendererReference = &owner, .faction = owner.faction,
                                                                    .altitude = owner.altitude, .shootingStyle = ShootingStyle::LINKED2LEADER});
        // The drone may come without an aircraft. ApplyEffect checks for this again and then does
        // nothing.
        if (ghostDrone->aircraft) Enchant(*ghostDrone->aircraft);
    }
    void Enchant(Aircraft& ghost) {
        // The guns need the owner's upgrade path before Arm goes through their slots at the end.
        ghost.upgradePath = skilledWingman->upgradePath;
        ghost.weaponHandler->SetUpgradePath(ghost.upgradePath);
        ghost.motionHandler->ImmediateBehaviourChange(std::make_shared<FollowTransform>(&ghost, ghostDroneAnchor.Get()));
        ghost.motionHandler->UnregisterAllRelativeMotionOfType(typeid(TiltMotion));
        // Inactive renderers are included, so that parts shown later look ghostly too. Those
        // tagged KeepMaterial keep their own material.
        for (engine::SpriteRenderer* renderer : ghost.object->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive))
            if (renderer->object->tag != "KeepMaterial") renderer->material = GlobalController::Instance()->GhostSpriteDefaultHighlightMaterial;
        // Kept in a field as well as registered, because ApplyEffect may give it another master
        // later.
        ghostDroneShooting = std::make_shared<WingmanBaseShootingBehaviour>(skilledWingman->shootingHandler.Get());
        ghost.shootingHandler->RegisterBehaviour(ghostDroneShooting);
        ghost.colliderHandler->SetColliderType(ColliderType::GROUND);
        ghost.colliderHandler->DisableAllCollidersPermanently();
        ghostDrone->DieOnPlayerDespawn();
        for (const Ref<WeaponSlot>& slot : ghost.weaponHandler->weaponSlots) Arm(*slot);
    }
    // Makes shots in advance, for the pool, but only for weapon levels that the ghost reaches: its guns never rise above its
    // owner's level, and its turrets stay at the first level, which has no weapon.
    void Arm(const WeaponSlot& slot) const {
        const std::size_t levels = skilledWingman->isPlayer ? slot.weapons.size() : 1;
        // Counts by kind of shot, since several weapon levels may fire the same one. Levels that
        // ask for 20 and 30 shots of one kind lead to a stock of 30, not 50.
        engine::OrderedMap<ProjectileData*, int> stock;
        for (std::size_t level = 0; level < slot.weapons.size(); ++level) {
            const Ref<Weapon>& weapon = slot.weapons[level];
            if (!weapon) continue;
            // Stands before the next check, so that it also applies to turrets and to levels that
            // get no stock.
            weapon->ignoreEnemiesOnAltitudeForShooting = true;
            const auto& shot = weapon->weaponData->projectileWeaponData;
            if (slot.IsTurret() || level >= levels || !shot || !shot->projectileData) continue;
            // The ghost's shots are a kind of their own, named after the wingman. The weapon must
            // be pointed at that kind, or it would not draw on the stock made below.
            ProjectileData* kind = ProjectilePool::Instance()->KindFor(engine::ToText("the ghost of ", skilledWingman->wingmanName), *shot->projectileData);
            weapon->m_ProjectileName = kind->prefabName;
            int& most = stock[kind];
            most = std::max(most, shot->preloadAmount);
        }
        for (const auto& [projectile, count] : stock) ProjectilePool::Instance()->GenerateNewPoolObject(*projectile, count, true);
    }

    void Update() override {
        PilotProcSkill::Update();
        // No try is made while a ghost is already out or outside of gameplay.
        if (disabled || isActive || GameController::Instance()->currentGameState() != GameState::GAMEPLAY) return;
        // The chance is rolled only when a try is due, not in every frame.
        if (IsDue(triggerTimer, Value(0)) && RollChance() && !skilledWingman->isGhostified) Trigger(false);
    }
    void ApplyEffect(const Wingmen&) override {
        const Ref<Aircraft> ghost = ghostDrone ? ghostDrone->aircraft : nullptr;
        if (!ghost) return;
        Wingman& owner = *skilledWingman;
        // The ghost gets its new parent before Activate puts it at the anchor's present position.
        ghost->object->SetParent(SkillObjectParent(), engine::KeepWorld);
        ghostDrone->Activate(Vec2(ghostDroneAnchor->Position()));
        ghost->shaderManager->AddColorAction(666, 0.1f, true, 1, -1, true, false, {Color(0.1f, 0.1f, 1, 0.4f)});
        ghost->enteredBattleArea = true;
        // The owner's weapon level may have changed since the last flight, so the guns are matched
        // each time.
        MatchGuns(*ghost->weaponHandler, owner.weaponHandler->GetCurrentWeaponLevel());
        LayerManager::SortRelative(ghost.Get(), &owner, RelativeHeight::SAME, RelativeHeight::OVER, false);
        // A player's ghost fires with its owner, any other ghost with the leader. Without a
        // leader, the master set earlier stays.
        const Ref<Wingman> master = owner.isPlayer ? skilledWingman : Ref<Wingman>(WingmanManager::Instance()->leader);
        if (master) ghostDroneShooting->ChangeMasterShootingReference(master->shootingHandler.Get());
        puff.PlayAt(ghostDroneAnchor->Position(), owner);
        // Ending the effect deactivates the drone but does not destroy it, so the next trigger can
        // use it again. The undo step uses `puff` and the anchor, so both must still exist when it
        // runs.
        changes.OnUndo(Ref(ghostDrone.get()), [this](Drone& drone) {
            drone.Deactivate();
            puff.PlayAt(ghostDroneAnchor->Position(), *skilledWingman);
        });
    }
    // Raises or lowers the ghost's guns to `level`. Counts the steps, because guns without so many levels would never reach
    // `level`, and a loop that waits for it would not end.
    static void MatchGuns(WeaponHandler& guns, int level) {
        // At most one of the loops does anything. From level 2 to 5 the first makes three calls;
        // if the guns stop at 3, the second compares 3 with 5 and leaves them there.
        for (int step = guns.GetCurrentWeaponLevel(); step < level; ++step) guns.UpgradeWeapons();
        for (int step = guns.GetCurrentWeaponLevel(); step > level; --step) guns.DegradeWeapons();
    }

    // The skill owns the drone. It is null until Setup has run.
    std::unique_ptr<Drone> ghostDrone;
    Ref<SceneObject> ghostDroneAnchor;
    // Shared with the ghost's shooting handler.
    std::shared_ptr<WingmanBaseShootingBehaviour> ghostDroneShooting;
    PlacedEffect puff;
    float triggerTimer = 1;
};
SKILL(AIRCRAFT_GHOSTCALL, AircraftSkillGhostCall)

} // namespace Vask
