// Measures how long it takes to find all colliders that touch, after all of them have moved.

#include "PlainContacts.h"

#include "engine/base/Random.h"

#include <benchmark/benchmark.h>

#include <box2d/box2d.h>

using namespace Vask;

namespace {

/// Finds the shots of one side that touch aircraft of the other with Box2D, which keeps the aircraft in a tree of rectangles.
class Box2DContacts {
public:
    void Add(Collider& collider, FACTION faction) {
        if (faction == FACTION::PLAYER) return shots.push_back(&collider);
        if (added == aircraft.size()) aircraft.push_back(tree.CreateProxy(BoxOf(collider), &collider));
        tree.MoveProxy(aircraft[added++], BoxOf(collider), {0, 0});
    }

    const std::vector<PlainContacts::Contact>& Find() {
        contacts.clear();
        for (Collider* shot : shots) {
            asking = shot;
            tree.Query(this, BoxOf(*shot));
        }
        shots.clear();
        added = 0;
        return contacts;
    }

    bool QueryCallback(int found) {         // Box2D calls this for each aircraft whose rectangle touches the shot's
        auto* other = static_cast<Collider*>(tree.GetUserData(found));
        const Vec2 way = asking->currentMainCollider - other->currentMainCollider;
        const float reach = asking->currentMainColliderRadius + other->currentMainColliderRadius;
        if (way.x * way.x + way.y * way.y <= reach * reach) contacts.emplace_back(asking, other);
        return true;
    }

private:
    static b2AABB BoxOf(const Collider& collider) {
        const Vec2 middle = collider.currentMainCollider;
        const float radius = collider.currentMainColliderRadius;
        return {{middle.x - radius, middle.y - radius}, {middle.x + radius, middle.y + radius}};
    }

    b2DynamicTree tree;
    std::vector<int> aircraft;
    std::size_t added = 0;          // aircraft, since the last search
    std::vector<Collider*> shots;
    Collider* asking = nullptr;
    std::vector<PlainContacts::Contact> contacts;
};

/// Shots of one side and aircraft of the other, scattered over the battle area.
void Contacts(benchmark::State& state, auto search, int shotCount, int aircraftCount) {
    std::vector<std::unique_ptr<Collider>> shots, aircraft;
    engine::Random random(1);
    const auto add = [&](auto& list, ColliderType type, int count, float radius) {
        for (int i = 0; i < count; ++i)
            list.push_back(std::make_unique<Collider>(type, true, Vec2(random.Float(-14, 14), random.Float(-8, 8)), radius));
    };
    add(shots, ColliderType::PROJECTILE, shotCount, 0.1f);
    add(aircraft, ColliderType::AIRCRAFT, aircraftCount, 0.4f);

    const auto fly = [&](auto& list, float speed, FACTION faction) {
        for (const auto& collider : list) {
            float& height = collider->currentMainCollider.y;
            height += speed / 60;
            if (height > 8) height -= 16;
            search.Add(*collider, faction);
        }
    };
    for (auto _ : state) {
        fly(shots, 10, FACTION::PLAYER);
        fly(aircraft, 2, FACTION::AXIS);
        benchmark::DoNotOptimize(search.Find().size());
    }
}

BENCHMARK_CAPTURE(Contacts, many, ContactFinder(), 2000, 2000)->Name("contacts of 2,000 shots and 2,000 aircraft");
BENCHMARK_CAPTURE(Contacts, many, Box2DContacts(), 2000, 2000)->Name("contacts of 2,000 shots and 2,000 aircraft: Box2D");
BENCHMARK_CAPTURE(Contacts, many, PlainContacts(), 2000, 2000)->Name("contacts of 2,000 shots and 2,000 aircraft: all pairs");
BENCHMARK_CAPTURE(Contacts, few, ContactFinder(), 500, 30)->Name("contacts of 500 shots and 30 aircraft");
BENCHMARK_CAPTURE(Contacts, few, Box2DContacts(), 500, 30)->Name("contacts of 500 shots and 30 aircraft: Box2D");
BENCHMARK_CAPTURE(Contacts, few, PlainContacts(), 500, 30)->Name("contacts of 500 shots and 30 aircraft: all pairs");

} // namespace
