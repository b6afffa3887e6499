/*
 * Builds a small battle for weapon tests: plain projectile kinds in the pool, one gun with round
 * numbers, and units that stand still and shoot. The constructor opens the game, registers a
 * template and a record for each kind, and fills in the gun. A test then makes units, arms them
 * through slots or launches shots directly, and reads what is in the air from the pool.
 */
#include "weapons/Battle.h"

#include "engine/object/Fields.h"

using namespace Vask;

FIELDS(Gunship, VaskModularUnit)

Battle::Battle() {
    // Comes first, since the pointers below are taken from the game that it opens. They own
    // nothing.
    OpenWithoutPlayers();
    game = Game();
    global = GlobalController::Instance().Get();
    user = UserProfile::Instance().Get();
    pool = ProjectilePool::Instance().Get();

    const std::pair<const char*, const char*> shots[] = {
        {"Bullet", "components: [Projectile]"},
        {"Needle", "{components: [Projectile: {graphicalRepresentation: Look}], children: [{name: Smoke, components: [SpriteRenderer]}, {name: Look, components: [SpriteRenderer]}]}"},
        {"Spark", "{components: [Projectile: {impactFx: [Hit]}], children: [{name: Hit, components: [ParticleSystem: {startLifetime: 1}]}]}"},
        {"Mine", "components: [Projectile: {scaleUpDuringEmission: false}]"},
        {"Cluster", R"(
            components: [Projectile: {impactSpawn: [Left, Middle, Right], impactSpawnEmissionAngle: 90, timeToLiveMinMax: [0.5, 0.5]}]
            children: [{name: Left, components: [Projectile]}, {name: Middle, components: [Projectile]}, {name: Right, components: [Projectile]}])"},
        {"Fire", "components: [DamagingArea: {damagePerSecond: 50, startWithMaxSize: true, lifeTimeMin: 1, lifeTimeMax: 1}]"},
        {"Flak", "{components: [ChainedExplosion: {graphicalRepresentation: Mark}], children: [{name: Mark, components: [SpriteRenderer]}]}"},
        {"Saw", "components: [BoomerangDamagingArea: {isMobile: true, trajectory: [2, 4], lifeTimeMin: 9, lifeTimeMax: 9}]"},
    };
    for (const auto& [name, yaml] : shots) {
        // Each record has its own allocation, so pointers to it stay valid while the vector grows.
        auto& record = records.emplace_back(std::make_unique<ProjectileData>());
        record->prefabPath = std::string("Plain/") + name;
        record->colliderData.emplace().colliderSketches.emplace_back().mainColliderRadius = 0.25f;
        // Compares as strings, since name is a bare pointer. Only the Mine can be shot down by
        // damage, having 20 hit points.
        if (name == std::string("Mine")) record->hitPoints = 20;
        // The template has to be known before the pool makes its first object from that path.
        AddTemplate(record->prefabPath, yaml);
        pool->GenerateNewPoolObject(*record, 1, true);
    }

    gun.DBItemName = "Gun";
    gun.hasMuzzleFX = false;
    gun.timeToReload = 1;
    ProjectileWeaponData& shot = gun.projectileWeaponData.emplace();
    // Takes the first row of the table, the Bullet; a new row put before it would change what the
    // gun fires.
    shot.projectileData = records.front().get();
    shot.damageMin = shot.damageMax = 10;
    shot.flightSpeed = 6;
}

Gunship* Battle::MakeUnit(FACTION faction, Vec2 position) {
    auto* unit = Make<Gunship>();
    unit->object->SetPosition(Vec3(position, 0));
    unit->faction = faction;
    unit->altitude = &ALTITUDE::HIGH;
    unit->healthHandler->Initialize(unit, 1000, {}, {}, true);
    unit->colliderHandler->InitializeSimpleCollider(ColliderType::AIRCRAFT, 0.5f, unit, nullptr);
    unit->motionHandler->objectMoved = unit;
    // Outweighs blocks on shooting; a test that wants to decide by itself when to fire has to
    // clear it.
    unit->shootingHandler->alwaysAllowShooting = true;
    unit->shootingHandler->Initialize(1, -1, 0, 0, 0, 2, true);
    // Without any behaviour the handler never wants to fire.
    unit->shootingHandler->RegisterBehaviour(std::make_shared<BarrageShootingBehaviour>());
    return unit;
}

WeaponSlotData Battle::SlotWith(const std::vector<WeaponData*>& weapons) {
    WeaponSlotData slot;
    for (WeaponData* weapon : weapons) {
        (*WeaponData::preloaded)[weapon->DBItemID] = weapon;
        // The slot keeps only the id, and the weapon is found through the preloaded map. Two
        // weapons with the same id would therefore replace each other, and each must outlive the
        // units that use it.
        slot.weaponUpgradePath.emplace_back(weapon->DBItemID);
    }
    return slot;
}

Weapon* Battle::Arm(Gunship& unit, std::vector<WeaponSlotData> slots, SpawnUnitData::TargetingInfo target) {
    if (slots.empty()) slots = {SlotWith({&gun})};
    unit.weaponHandler->Initialize(slots, &unit, false, target, true);
    // The weapons of further slots have to be fetched from the weapon handler.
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
    // Copies the list, so a caller may return shots to the pool while looping over the result.
    for (const Ref<Projectile>& shot : pool->projectilesInUse()) shots.push_back(shot.Get());
    return shots;
}
