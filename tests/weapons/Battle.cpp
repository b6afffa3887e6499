#include "weapons/Battle.h"

#include "engine/object/Fields.h"

using namespace Vask;
using engine::Data;

FIELDS(Gunship, VaskModularUnit)

static TestResource Shot(const char* name, const char* type, Data::Map fields, Data::List children = {}) {
    Data::Map component{{type, Data(std::move(fields))}};
    return {engine::ToText("Projectiles/", name, ".prefab"), "Template",
            Data::Map{{"name", name}, {"components", Data::List{Data(std::move(component))}}, {"children", std::move(children)}}};
}

static Data Part(const char* name, const char* type, Data::Map fields = {}) {
    Data::Map component{{type, Data(std::move(fields))}};
    return Data::Map{{"name", name}, {"components", Data::List{Data(std::move(component))}}};
}

Battle::Battle() {
    OpenResources({
        Shot("Bullet", "Projectile", {}),
        Shot("Mine", "Projectile", {{"scaleUpDuringEmission", false}}),
        Shot("Cluster", "Projectile",
             {{"impactSpawn", Data::List{"Left", "Middle", "Right"}}, {"impactSpawnEmissionAngle", 90}, {"timeToLiveMinMax", Data::List{0.5, 0.5}}},
             {Part("Left", "Projectile"), Part("Middle", "Projectile"), Part("Right", "Projectile")}),
        Shot("SHOT_Explosion", "Explosion", {}),
        Shot("Fire", "DamagingArea",
             {{"damagePerSecond", 50}, {"startWithMaxSize", true}, {"lifeTimeMin", 1}, {"lifeTimeMax", 1}}),
        Shot("Flak", "ChainedExplosion", {}),
        Shot("Saw", "BoomerangDamagingArea", {{"isMobile", true}, {"trajectory", Data::List{2, 4}}, {"lifeTimeMin", 9}, {"lifeTimeMax", 9}}),
    });
    SceneObject* controller = Make("GameController");
    controller->SetActive(false);
    game = controller->Add<GameController>();
    game->activeBattleParticipants = Make<ActiveBattleParticipants>();
    game->levelExecutionManager = Make<LevelExecutionManager>();
    game->levelExecutionManager->hasStarted = true;
    controller->SetActive(true);
    updates->Initialize();
    contacts->Initialize();
    global->SwitchGameState(GameState::GAMEPLAY);

    const engine::Bounds view(Vec3(0), Vec3(40, 20, 1));
    area->battleAreaBounds = area->battleAreaExtendedBounds = camera->gameCameraBounds = view;
    pool = Make("ProjectilePool")->Add<ProjectilePool>();
    pool->Initialize();
    for (const char* name : {"Bullet", "Mine", "Cluster", "SHOT_Explosion", "Fire", "Flak", "Saw"}) {
        auto& record = records.emplace_back(std::make_unique<ProjectileData>());
        record->prefabPath = std::string("Projectiles/") + name;
        record->colliderData.emplace().colliderSketches.emplace_back().mainColliderRadius = 0.25f;
        if (name == std::string("Mine")) record->hitPoints = 20;
        pool->GenerateNewPoolObject(*record, 1, true);
    }

    gun.DBItemName = "Gun";
    gun.hasMuzzleFX = false;
    gun.timeToReload = 1;
    ProjectileWeaponData& shot = gun.projectileWeaponData.emplace();
    shot.projectileData = records.front().get();
    shot.damageMin = shot.damageMax = 10;
    shot.flightSpeed = 6;
}

Battle::~Battle() { engine::RemovePath(engine::DataFolder()); }

Gunship* Battle::MakeUnit(FACTION faction, Vec2 position) {
    auto* unit = Make<Gunship>();
    unit->object->SetPosition(Vec3(position, 0));
    unit->faction = faction;
    unit->altitude = &ALTITUDE::HIGH;
    unit->healthHandler->Initialize(unit, 1000, {}, {}, true);
    unit->colliderHandler->InitializeSimpleCollider(ColliderType::AIRCRAFT, 0.5f, unit, nullptr);
    unit->motionHandler->objectMoved = unit;
    unit->shootingHandler->alwaysAllowShooting = true;
    unit->shootingHandler->Initialize(1, -1, 0, 0, 0, 2, true);
    unit->shootingHandler->RegisterBehaviour(std::make_shared<BarrageShootingBehaviour>());
    return unit;
}

WeaponSlotData Battle::SlotWith(const std::vector<WeaponData*>& weapons) {
    WeaponSlotData slot;
    for (WeaponData* weapon : weapons) {
        (*WeaponData::preloaded)[weapon->DBItemID] = weapon;
        slot.weaponUpgradePath.emplace_back(weapon->DBItemID);
    }
    return slot;
}

Weapon* Battle::Arm(Gunship& unit, std::vector<WeaponSlotData> slots, SpawnUnitData::TargetingInfo target) {
    if (slots.empty()) slots = {SlotWith({&gun})};
    unit.weaponHandler->Initialize(slots, &unit, false, target, true);
    return unit.weaponHandler->weaponSlots.front()->ActiveWeapon();
}

Projectile* Battle::Launch(const char* kind, Gunship& shooter, Vec2 position, float damage, float speed) {
    Projectile* shot = Take(kind);
    shot->object->SetPosition(Vec3(position, 0));
    shot->Initialize({.baseDamage = damage, .speed = speed, .shooter = &shooter});
    return shot;
}

std::vector<Projectile*> Battle::InFlight() const {
    std::vector<Projectile*> shots;
    for (const Ref<Projectile>& shot : pool->projectilesInUse()) shots.push_back(shot.Get());
    return shots;
}
