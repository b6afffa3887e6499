/*
 * Checks the parts of an aircraft that can be destroyed on their own. A weak spot has its own
 * health and collider, passes its loss on to the aircraft and to the weapon slots tied to it, and
 * reports through events that the listener counts. Most tests take their spots from MakeBomber, in
 * the order gun, engine, wing; hits and contacts are called directly, so no frames need to pass.
 */
#include "units/Sky.h"

#include "bosses/common/Switcher.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/shots/Projectile.h"
#include "world/camera/ALTITUDE.h"

using namespace Vask;

namespace {

class WeakSpotTest : public Sky {
protected:
    // Counts the calls, so a test can tell an event that came twice from one that came once.
    struct Listener : engine::Living {
        int wrecks = 0, reports = 0, shots = 0;
        void OnWreck() { ++wrecks; }
        void OnDestroyed(bool, DamageInfo*) { ++reports; }
        void OnShot(Projectile*, Vec2) { ++shots; }
    } listener;

    /// Makes an aircraft with three weak spots: a gun, an engine and a wing. It dies once it has lost the first two.
    Aircraft* MakeBomber() {
        AircraftData data;
        data.collisionDamage = 30;
        data.weaponSlotDatas.resize(1);
        for (const char* part : {"Gun", "Engine", "Wing"}) {
            WeakSpotData& spot = data.weakSpotData.emplace_back();
            spot.localPath = part;
            spot.isOptional = spot.localPath == "Wing";
        }
        // Ties the gun to slot 0, so that losing the gun switches that weapon off.
        data.weakSpotData[0].weaponSlotIndexes = {0};
        auto* bomber = Make<Aircraft>();
        // The parts must exist before Initialize, which finds them by their localPath.
        for (const WeakSpotData& spot : data.weakSpotData) Make(spot.localPath.c_str(), bomber->object);
        AircraftSetup setup{.faction = FACTION::AXIS, .aircraftData = data};
        setup.modifiers.healthModifier = 0.333f;
        bomber->Initialize(setup);
        return bomber;
    }
    static void Shoot(WeakSpot& spot) { spot.healthHandler->DealDamage(1000, nullptr, false); }
};

} // namespace

TEST_F(WeakSpotTest, TheLastOneThatCountsTakesTheAircraftWithIt) {
    Aircraft* bomber = MakeBomber();
    ASSERT_EQ(bomber->weakSpots.size(), 3u);
    WeakSpot& gun = *bomber->weakSpots[0];
    WeakSpot& engine = *bomber->weakSpots[1];
    EXPECT_EQ(gun.GetCurrentHealth(), 33);
    // The aircraft itself can't be hurt while it has weak spots; it falls through their loss
    // alone.
    EXPECT_TRUE(bomber->healthHandler->isImmortal());
    SceneObject* slot = bomber->weaponHandler->weaponSlots[0]->object;

    Shoot(gun);
    EXPECT_TRUE(gun.isDead);
    EXPECT_FALSE(gun.colliderHandler->Colliders[0]->collisionEnabled);
    EXPECT_FALSE(slot->IsActive());
    // The wing is optional: with the gun and the wing gone the aircraft still flies, and it is the
    // engine that ends it.
    Shoot(*bomber->weakSpots[2]);
    EXPECT_FALSE(bomber->IsDead);
    Shoot(engine);
    EXPECT_TRUE(bomber->IsDead);

    bomber->ResetWeakSpots();
    EXPECT_FALSE(gun.isDead);
    // Asks for the slot's own switch, which does not depend on whether the objects above it are
    // active after the death.
    EXPECT_TRUE(slot->IsActiveSelf());
    EXPECT_EQ(gun.GetCurrentHealth(), 33);
}

TEST_F(WeakSpotTest, StartsSwitchedOffAndLeavesOneWreck) {
    auto* carrier = Make<Aircraft>();
    SceneObject* part = Make("Part", carrier->object);
    auto* switcher = Make("Wreck", part)->Add<Switcher>();
    switcher->switchItems.resize(1);
    switcher->onSwitchStart.Add(&listener, &Listener::OnWreck);
    WeakSpotData data;
    EXPECT_EQ(WeakSpot::CreateWeakSpot(data, carrier, 1), nullptr) << "it names no part";
    ExpectError("has no part");
    data.localPath = "Part";
    // A new spot counts as dead and has its collider off until ToggleWeakSpot wakes it.
    WeakSpot* spot = WeakSpot::CreateWeakSpot(data, carrier, 1);
    ASSERT_TRUE(spot);
    spot->onWeakSpotDestroyed.Add(&listener, &Listener::OnDestroyed);
    EXPECT_TRUE(spot->isDead);
    EXPECT_FALSE(spot->colliderHandler->Colliders[0]->collisionEnabled);
    spot->ToggleWeakSpot(true, true);
    EXPECT_TRUE(spot->colliderHandler->Colliders[0]->collisionEnabled);
    spot->DestroyWeakSpot(0);
    // The second call reports again but must not start the wreck again.
    spot->DestroyWeakSpot(0);
    EXPECT_EQ(listener.wrecks, 1);
    EXPECT_EQ(listener.reports, 2);
}

TEST_F(WeakSpotTest, HurtsWhatTouchesItAndNoticesShotsAtItsAltitude) {
    Aircraft* bomber = MakeBomber();
    WeakSpot& wing = *bomber->weakSpots[2];
    AircraftData record;
    record.colliderData.AddCollider({});
    auto* ally = Make<Aircraft>();
    ally->Initialize(AircraftSetup{.faction = FACTION::ALLIES, .aircraftData = record});
    Collider& own = *wing.colliderHandler->Colliders[0];
    wing.CollisionDetected(own, *ally->colliderHandler->Colliders[0]);
    // The 30 is the bomber's collisionDamage. Without an altitude the ally is not touched, so the
    // second contact leaves it at 70.
    EXPECT_EQ(ally->GetCurrentHealth(), 70);
    ally->altitude = nullptr;
    wing.CollisionDetected(own, *ally->colliderHandler->Colliders[0]);
    EXPECT_EQ(ally->GetCurrentHealth(), 70);

    wing.OnProjectileImpact.Add(&listener, &Listener::OnShot);
    auto* shot = Make<Projectile>();
    // The cast picks the Initialize of the base class, which takes no arguments.
    static_cast<VaskModularUnit*>(shot)->Initialize();
    shot->colliderHandler->InitializeSimpleCollider(ColliderType::PROJECTILE, 0.1f, shot, nullptr);
    wing.CollisionDetected(own, *shot->colliderHandler->Colliders[0]);
    EXPECT_EQ(listener.shots, 0);
    // Until now the shot's altitude was not the wing's, and the contact went unnoticed.
    shot->altitude = wing.altitude;
    wing.CollisionDetected(own, *shot->colliderHandler->Colliders[0]);
    EXPECT_EQ(listener.shots, 1);
}

TEST_F(WeakSpotTest, AFrozenOneBreaksWithACriticalHit) {
    WeakSpot& wing = *MakeBomber()->weakSpots[2];
    DamageInfo hit;
    hit.m_IsCritical = true;
    hit.m_Victim = &wing;
    wing.ApplyFreeze();
    // Immortality outweighs even a critical hit on a frozen spot. The freeze is not used up by it,
    // so the same hit breaks the wing once immortality is off.
    wing.healthHandler->SetImmortal(true);
    wing.healthHandler->DealDamage(1, &hit, true);
    EXPECT_FALSE(wing.isDead);
    wing.healthHandler->SetImmortal(false);
    wing.healthHandler->DealDamage(1, &hit, true);
    EXPECT_TRUE(wing.isDead);
}
