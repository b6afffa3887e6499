/*
 * Follows a SimpleCollidingObject through its life against one aircraft: laid, touching, bursting
 * or shot, and spawned again. Lay sets a mine up, checks that it waits dead under its spawner, and
 * then spawns and places it. The tests step frame by frame and read the victim's health and the
 * mine's radius.
 */
#include "units/Sky.h"

#include "core/time/VaskTime.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "world/camera/ALTITUDE.h"

using namespace Vask;

class MineTest : public Sky {
protected:
    MineTest() {
        AircraftData record;
        record.colliderData.AddCollider({});
        record.radius = 0.5f;
        victim = Make<Aircraft>();
        victim->Initialize(AircraftSetup{.faction = FACTION::AXIS, .aircraftData = record});
        victim->SetGotActivated(true);
    }
    /// Makes a mine and puts it into play at this position.
    SimpleCollidingObject* Lay(Vec3 position, SimpleObjectSetup setup) {
        auto* mine = Make<SimpleCollidingObject>();
        setup.spawner = spawner;
        setup.altitude = victim->altitude;
        setup.collisionDamage = 10;
        mine->Setup(setup);
        EXPECT_TRUE(mine->IsDead());
        EXPECT_EQ(mine->object->Parent(), spawner);
        mine->Spawn(victim->altitude, nullptr);
        mine->object->SetPosition(position);
        mine->SetMovementVector(Vec3(0));
        return mine;
    }
    float Radius(const SimpleCollidingObject* mine) const { return mine->colliderHandler->Colliders[0]->currentMainColliderRadius; }

    // Member initialisers run before the constructor's body, so the spawner exists before the
    // victim is made.
    SceneObject* spawner = Make("Spawner");
    Aircraft* victim = nullptr;
};

TEST_F(MineTest, HurtsInEveryFrameOfAContact) {
    auto* mine = Lay({0.5f, 0, 0}, {.baseHealth = 1000});
    Step(3);
    // A contact costs 10 in each frame, so three frames take 100 down to 70. A mine without an
    // explosion radius is not used up by it.
    EXPECT_EQ(victim->GetCurrentHealth(), 70);
    mine->object->SetPosition({5, 0, 0});
    Step(3);
    EXPECT_EQ(victim->GetCurrentHealth(), 70);
    mine->object->SetPosition({50, 0, 0});
    Step();
    EXPECT_TRUE(mine->IsDead()) << "it has left the view";
    EXPECT_EQ(mine->object->Parent(), spawner);
}

TEST_F(MineTest, BurstsAtTheFirstContactAndHurtsAFrameLater) {
    auto* mine = Lay({0.9f, 0, 0}, {.baseHealth = 1000, .colliderRadius = 0.5f, .explosionRadius = 2});
    Step();
    EXPECT_EQ(victim->GetCurrentHealth(), 100);
    // The first contact does no harm; it only widens the collider from 0.5 to the explosion
    // radius. The damage follows in the next frame that isn't paused.
    EXPECT_FLOAT_EQ(Radius(mine), 2);
    VaskTime::SetPause(true);
    Step(3);
    EXPECT_EQ(victim->GetCurrentHealth(), 100);
    VaskTime::SetPause(false);
    Step();
    EXPECT_EQ(victim->GetCurrentHealth(), 90);
    Step();
    // The burst hurts once: health stays at 90 although the victim is still within the radius.
    EXPECT_EQ(victim->GetCurrentHealth(), 90);
    EXPECT_TRUE(mine->IsDead());
    mine->Spawn(victim->altitude, nullptr);
    mine->object->SetPosition({5, 0, 0});
    Step();
    // Spawning again has to undo the widening, or the mine would start its next life with the
    // radius of its explosion.
    EXPECT_FLOAT_EQ(Radius(mine), 0.5f);
}

TEST_F(MineTest, GrowsAndDiesWhenItIsShot) {
    auto* mine = Lay({5, 0, 0}, {.baseHealth = 20, .upscaleDuration = 0.3f});
    VaskTime::SetPause(true);
    Step();
    EXPECT_LT(mine->object->LocalScale().x, 0.1f) << "in a pause that begins at once, the object is still small";
    VaskTime::SetPause(false);
    Step();
    EXPECT_LT(mine->object->LocalScale().x, 0.1f);
    // The damage equals the base health, which is enough to kill. The spawn after it must fill the
    // health up to 20 again.
    mine->healthHandler->DealDamage(20, nullptr, false);
    EXPECT_TRUE(mine->IsDead());
    mine->Spawn(victim->altitude, nullptr);
    EXPECT_EQ(mine->GetCurrentHealth(), 20);
    // These steps outlast the 0.3 seconds of growth, so the object ends at the scale of its
    // altitude.
    Step(30);
    EXPECT_FLOAT_EQ(mine->object->LocalScale().x, float(victim->altitude->scaleFactor));
}
