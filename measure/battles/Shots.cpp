// Measures whole frames, contacts included, with 1,500 shots in flight, of which 1,000 a second hit a target and are fired again.

#include "../GameContent.h"

#include "core/update/UpdateManager.h"
#include "engine/app/Frame.h"
#include "engine/base/Hash.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/CollisionSystem.h"
#include "units/health/HealthHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

#include <benchmark/benchmark.h>

using namespace Vask;
using engine::Data;

namespace {

constexpr int targets = 20;
// With 1.5 s of flight, 1,000 shots a second keep 1,500 in the air.
constexpr int shotsPerSecond = 1000;
constexpr float distance = 9, speed = 6;        // 1.5 s of flight

// Serves as target and as shooter: a unit with health and a collider that does nothing when it is
// touched or dies.
class Balloon : public VaskModularUnit, public IHasWeaponHandler, public IHasHealthHandler, public IHasColliderHandler {
public:
    ColliderType GetColliderType() const override { return ColliderType::AIRCRAFT; }
    void CollisionDetected(Collider&, Collider&) override {}
    void OnDeath(int) override {}
};
FIELDS(Balloon, VaskModularUnit)

Balloon* MakeBalloon(FACTION faction, Vec2 position) {
    auto* balloon = SceneObject::Make("Balloon")->Add<Balloon>();
    balloon->object->SetPosition(Vec3(position, 0));
    balloon->faction = faction;
    balloon->altitude = &ALTITUDE::HIGH;
    // Shots do a base damage of 1, so a billion health lets the targets last.
    balloon->healthHandler->Initialize(balloon, 1'000'000'000, {}, {}, true);
    balloon->colliderHandler->InitializeSimpleCollider(ColliderType::AIRCRAFT, 0.5f, balloon, nullptr);
    return balloon;
}

void Shots(benchmark::State& state) {
    engine::Frame::Reset();
    const Data::Map component{{"Projectile", Data::EmptyMap()}};
    OpenTemplate("Projectiles/Bullet", Data::Map{{"components", Data::List{component}}});
    // The null pointer is never read: it only tells the lambda which class T to add.
    const auto make = []<class T>(T*) { return SceneObject::Make("Manager")->Add<T>(); };
    make((GlobalController*)nullptr)->InternalCurrentGameState = GameState::GAMEPLAY;
    make((CollisionSystem*)nullptr)->Initialize();
    make((UpdateManager*)nullptr)->Initialize();
    const engine::Bounds view(Vec3(0), Vec3(40, 20, 1));
    auto* area = make((BattleArea*)nullptr);
    area->battleAreaBounds = area->battleAreaExtendedBounds = view;
    make((CameraSystem*)nullptr)->gameCameraBounds = view;
    auto* pool = SceneObject::Make("ProjectilePool")->Add<ProjectilePool>();
    ProjectileData bullet;
    bullet.prefabPath = "Projectiles/Bullet";
    bullet.colliderData.emplace().colliderSketches.emplace_back().mainColliderRadius = 0.1f;
    // 6 * 300 = 1,800 shots are more than the 1,500 in flight, so the pool has a reserve.
    for (int i = 0; i < 6; ++i) {
        pool->GenerateNewPoolObject(bullet, 300, true);
        for (int taken = 0; taken < 300; ++taken) pool->Get(ProjectilePool::HashOf(bullet));
    }
    // Held in a variable of its own, because returning a shot changes which ones are in use while
    // the loop runs.
    const auto generated = pool->projectilesInUse();
    for (const Ref<Projectile>& shot : generated) shot->ReturnToPool();

    Balloon* shooter = MakeBalloon(FACTION::PLAYER, {0, -9});
    // `targets / 2` is 10, so the targets stand 1 apart from x = -10 to 9, at a height of 4.5.
    for (int i = 0; i < targets; ++i) MakeBalloon(FACTION::AXIS, {float(i) - targets / 2, distance / 2});
    engine::Random random(1);
    const auto step = [&](int frame) {
        // Integer division spreads the shots evenly without losing any: frame 0 fires 16 - 0 = 16,
        // frame 1 fires 33 - 16 = 17 and frame 2 fires 50 - 33 = 17, which makes 1,000 in 60
        // frames.
        for (int i = (frame + 1) * shotsPerSecond / 60 - frame * shotsPerSecond / 60; i > 0; --i) {
            Projectile* shot = pool->Get(ProjectilePool::HashOf(bullet));
            // Starts below one of the targets, at a height of -5.1. That is 9.6 from the target's
            // middle; the radii of 0.1 and 0.5 take off 0.6, which leaves exactly `distance` to
            // fly.
            shot->object->SetPosition({float(random.Int(0, targets) - targets / 2), -distance / 2 - 0.6f, 0});
            shot->Initialize({.baseDamage = 1, .speed = speed, .shooter = shooter});
        }
        engine::Frame::Step();
    };
    // 300 frames, or 5 s, exceed three times the flight, so as many shots hit as are fired before
    // timing begins. `frame` counts on into the timed loop and keeps the rhythm of 16, 17, 17.
    int frame = 0;
    while (frame < 300) step(frame++);
    for (auto _ : state) step(frame++);
    engine::Frame::Reset();
}

BENCHMARK(Shots)->Name("1,500 shots in flight, without drawing");

} // namespace
