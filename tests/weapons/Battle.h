#pragma once

#include "core/update/UpdateManager.h"
#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "support/game/TestResources.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "save/profile/UserProfile.h"
#include "support/SceneTest.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/CollisionSystem.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

/// Something that shoots, can be shot, and stays where it is put.
class Gunship : public Vask::VaskModularUnit, public Vask::IHasWeaponHandler, public Vask::IHasMotion,
                public Vask::IHasHealthHandler, public Vask::IHasColliderHandler {
public:
    Vask::ColliderType GetColliderType() const override { return Vask::ColliderType::AIRCRAFT; }
    void CollisionDetected(Vask::Collider&, Vask::Collider&) override {}
    void OnDeath(int) override {}
    float Lost() const { return healthHandler->currentMaxHp - healthHandler->hp; }
};

/// An open battle area of 40 by 20 units about the origin.
class Battle : public SceneTest {
protected:
    Battle();
    ~Battle() override;

    /// With 1000 hit points and a radius of 0.5.
    Gunship* MakeUnit(Vask::FACTION faction, Vask::Vec2 position);
    /// The first of the unit's weapons, which fires as soon as it can.
    Vask::Weapon* Arm(Gunship& unit, std::vector<Vask::WeaponSlotData> slots = {}, Vask::SpawnUnitData::TargetingInfo target = {});
    Vask::WeaponSlotData SlotWith(const std::vector<Vask::WeaponData*>& weapons);

    /// A shot of this kind, as no weapon fires it.
    Vask::Projectile* Launch(const char* kind, Gunship& shooter, Vask::Vec2 position, float damage = 10, float speed = 6);
    Vask::Projectile* Take(const char* kind) { return pool->Get(engine::Hash(kind)); }
    std::vector<Vask::Projectile*> InFlight() const;

    Vask::GlobalController* global = Make<Vask::GlobalController>();
    Vask::UserProfile* user = Make<Vask::UserProfile>();
    Vask::UpdateManager* updates = Make<Vask::UpdateManager>();
    Vask::CollisionSystem* contacts = Make<Vask::CollisionSystem>();
    Vask::BattleArea* area = Make<Vask::BattleArea>();
    Vask::CameraSystem* camera = Make<Vask::CameraSystem>();
    Vask::GameController* game = nullptr;
    Vask::ProjectilePool* pool = nullptr;
    std::vector<std::unique_ptr<Vask::ProjectileData>> records;
    Vask::WeaponData gun;       // one bullet straight ahead, 10 points, and then 1 s of reload
};
