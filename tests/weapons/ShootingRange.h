#pragma once

#include "support/game/BattleTest.h"

#include "flow/game/GameController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/Shooter.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/WingmanManager.h"

/// The real weapons on stands, and targets with so much health that they survive everything.
class ShootingRange : public BattleTest {
protected:
    static constexpr float plenty = 1e6f;       // health

    static Vask::ProjectilePool& Pool() { return *Vask::ProjectilePool::Instance(); }

    /// Puts up a weapon that fires by itself. The players' weapons point up, the enemy's down.
    Vask::Shooter* Stand(std::string_view weapon, engine::Vec2 place, Vask::FACTION side = Vask::FACTION::PLAYER) {
        auto& record = Record<Vask::WeaponData>(weapon);
        Pool().InitializeGroundWeapons(std::vector<engine::Ref<Vask::WeaponData>>(6, &record));
        auto* shooter = engine::SceneObject::Make("Stand")->Add<Vask::Shooter>();
        shooter->object->SetPosition(engine::Vec3(place, 0));
        shooter->object->SetAngles({0, 0, side == Vask::FACTION::PLAYER ? 0 : 180});
        shooter->ownFaction = side;
        shooter->weaponDataId = record.DBItemID;
        shooter->Initialize();
        shooter->formationTarget = Vask::WingmanManager::Instance()->GetFirstPlayerTarget();
        shooter->object->SetLocalScale(0.7f);
        return shooter;
    }
    /// Puts up a weapon that fires only when the test tells it to. Each hit does this damage; flames, fumes and beams that end at
    /// their target take a second for it.
    Vask::Weapon* Gun(std::string_view weapon, engine::Vec2 place, float damage, Vask::FACTION side = Vask::FACTION::PLAYER) {
        Vask::Shooter* shooter = Stand(weapon, place, side);
        shooter->shootingHandler->activationTimer = -1;
        shooter->weapon->SetActive(false);
        Vask::WeaponData& record = *shooter->weapon->weaponData;
        record.projectileWeaponData->damageMin = record.projectileWeaponData->damageMax = damage;
        record.debuffData = {};
        return shooter->weapon.Get();
    }
    template<class T = Vask::Projectile>
    static T* Fire(Vask::Weapon* gun) { return dynamic_cast<T*>(gun->ForcedSingleProjectileSpawn(0)); }

    Vask::Aircraft* Dummy(engine::Vec2 place) { return Toughen(SpawnTarget("Dart", place)); }
    static Vask::Aircraft* Toughen(Vask::Aircraft* aircraft) {
        aircraft->healthHandler->SetHP(plenty, plenty);
        return aircraft;
    }
    static float Lost(const Vask::Aircraft* aircraft) { return plenty - aircraft->GetCurrentHealth(); }
    /// Moves the player to this place, and returns where the aircraft is two seconds later.
    engine::Vec2 PlayerAt(engine::Vec2 place) {
        Toughen(PlayerPlane());
        Steer(place);
        StepSeconds(2);
        return engine::Vec2(PlayerPlane()->object->Position());
    }
    void StepUntilAllAreBack(Caller caller = Caller::current()) {
        StepUntil([] { return Pool().projectilesInUse().empty(); }, 40, caller);
    }
};
