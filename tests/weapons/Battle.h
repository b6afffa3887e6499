#pragma once

#include "engine/base/Hash.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "motion/MotionHandler.h"
#include "save/profile/UserProfile.h"
#include "support/game/BattleTest.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/IDamageStatistics.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "world/camera/ALTITUDE.h"

/// Something that shoots, can be shot, and stays where it is put.
class Gunship : public Vask::VaskModularUnit, public Vask::IHasWeaponHandler, public Vask::IHasMotion,
                public Vask::IHasHealthHandler, public Vask::IHasColliderHandler, public Vask::IDamageStatistics {
public:
    int hashID() const override { return engine::Hash(GetName()); }
    std::string GetName() const override { return "Gunship"; }
    Vask::ColliderType GetColliderType() const override { return Vask::ColliderType::AIRCRAFT; }
    void CollisionDetected(Vask::Collider&, Vask::Collider&) override {}
    void OnDeath(int) override {}
    float Lost() const { return healthHandler->currentMaxHp - healthHandler->hp; }
};

/// A BattleTest without players, with plain shots of some kinds and a gun whose numbers are round.
class Battle : public BattleTest {
protected:
    Battle();

    /// Returns a unit with 1000 hit points and a radius of 0.5.
    Gunship* MakeUnit(Vask::FACTION faction, Vask::Vec2 position);
    /// Arms the unit with `gun`, or with `slots` if there are any. Returns its first weapon, which fires as soon as it can.
    Vask::Weapon* Arm(Gunship& unit, std::vector<Vask::WeaponSlotData> slots = {}, Vask::SpawnUnitData::TargetingInfo target = {});
    Vask::WeaponSlotData SlotWith(const std::vector<Vask::WeaponData*>& weapons);

    /// Puts a shot of this kind into the air, without a weapon.
    Vask::Projectile* Launch(const char* kind, Gunship& shooter, Vask::Vec2 position, float damage = 10, float speed = 6);
    Vask::Projectile* Take(const char* kind) { return pool->Get(engine::Hash(kind)); }
    std::vector<Vask::Projectile*> InFlight() const;

    Vask::GlobalController* global = nullptr;
    Vask::UserProfile* user = nullptr;
    Vask::GameController* game = nullptr;
    Vask::ProjectilePool* pool = nullptr;
    std::vector<std::unique_ptr<Vask::ProjectileData>> records;
    Vask::WeaponData gun;       // fires one bullet straight ahead, which does 10 damage, and reloads for 1 s
};
