/*
 * Lets each aircraft in the database live twice and demands that the second life match the first.
 * Live starts a life from a fixed random seed and place, then writes the state out as text at the
 * start and again two seconds later. The test compares the two texts, so a value left over from
 * the first life shows up as a differing line. ShotCount hangs on the aircraft's
 * projectileModifications and adds whether it fired.
 */
#include "database/units/AircraftData.h"
#include "engine/base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "world/camera/ALTITUDE.h"


using namespace Vask;

namespace {

// Cuts a value to two decimals, so that tiny float differences don't make two lives look unequal:
// 0.126 becomes 0.13 and is written as "0.13000". The cut at seven characters only drops digits
// after those for values below 10000.
std::string Rounded(float value) { return std::to_string(engine::RoundHalfEven(value * 100) / 100).substr(0, 7); }

/// Describes everything by which a player could tell one life from another.
std::string Describe(const Aircraft& aircraft, bool withTimers) {
    std::string text;
    const auto note = [&text](std::string_view name, const auto&... values) {
        text += engine::ToText(name, ':');
        ((text += engine::ToText(' ', values)), ...);
        text += '\n';
    };
    const auto describe = [&note](std::string_view name, const auto& unit) {
        const HealthHandler& health = *unit.healthHandler;
        note(name, engine::NameOf(unit.faction), Rounded(unit.altitude->scaleFactor), Rounded(health.hp), Rounded(health.currentMaxHp), health.isImmortal());
        for (const auto& collider : unit.colliderHandler->Colliders)
            note("touch", collider->collisionEnabled, Rounded(collider->mainColliderRadius), int(collider->colliderType));
    };
    describe("unit", aircraft);
    // Weak spots have a health, altitude and colliders of their own, so the same lambda serves
    // them and the aircraft.
    for (const auto& spot : aircraft.weakSpots) describe("spot", *spot);

    const auto sprites = aircraft.object->GetAllInChildren<engine::SpriteRenderer>(engine::ActiveOnly);
    // Reading front() requires at least one active sprite renderer on the aircraft.
    note("look", std::ranges::count_if(sprites, &engine::SpriteRenderer::IsOn), Rounded(sprites.front()->color.a), Rounded(aircraft.object->LocalScale().x));
    const MotionHandler& motion = *aircraft.motionHandler;
    note("motion", Rounded(motion.GetSpeed()), motion.useBaseMotion(), motion.useRelativeMotion, motion.hover, motion.motionHasEnded,
         Rounded(motion.realPosition.x), Rounded(motion.realPosition.y));
    const ShootingHandler& guns = *aircraft.shootingHandler;
    note("guns", guns.IsShootingBlocked(), guns.isBlockedFromExternal(), Rounded(guns.damageModifier), Rounded(guns.shootingRateModifier));
    for (const auto& slot : aircraft.weaponHandler->weaponSlots) {
        const Weapon* weapon = slot->WeaponAt(0);
        if (!weapon) continue;
        note("weapon", weapon->IsOn(), weapon->isActive(), Rounded(weapon->weaponReloadTime));
        // The timers go into the text for the start of a life but not into the one taken two
        // seconds later.
        if (withTimers) note("timers", Rounded(weapon->weaponReloadTimer), Rounded(weapon->initialShootingDelayTimer), weapon->shotsFiredPerBurst);
    }
    return text;
}

struct ShotCount : engine::Living {
    void Note(Projectile*) { ++shots; }
    int shots = 0;
};

class LivesTest : public BattleTest {
protected:
    /// Describes how the aircraft's life begins, and how it is two seconds later.
    std::string Live(Aircraft& aircraft) {
        // Both lives must draw the same random numbers, or they would differ without any state
        // having been carried over.
        engine::Random::Play().Seed(7);
        count.shots = 0;
        aircraft.BeginLife({.altitude = PlayerPlane()->altitude, .place = Vec3(0, 2, 0), .heading = 180});
        const std::string first = Describe(aircraft, true);
        StepSeconds(2);
        // Notes whether there was a shot, not how many, so a differing number of shots alone does
        // not fail the comparison.
        return first + Describe(aircraft, false) + (count.shots > 0 ? "has fired" : "");
    }

    ShotCount count;
};

TEST_F(LivesTest, EveryAircraftBeginsItsSecondLifeLikeItsFirst) {
    Open();
    Steer({-9, -5});
    PlayerPlane()->healthHandler->godMode = true;
    AircraftPool& pool = *AircraftPool::Instance();
    int records = 0;
    for (const AircraftData* record : Database::FindItems<AircraftData>()) {
        SCOPED_TRACE(record->DBItemName);
        for (Aircraft* aircraft : pool.GenerateAircraftForPrivateUse(record->DBItemID, 1, nullptr)) {
            ++records;
            aircraft->Initialize({.faction = FACTION::AXIS, .aircraftData = *record});
            aircraft->NoDropNoScore();          // otherwise the game would stop to explain what it drops
            aircraft->shootingHandler->RegisterBehaviour(std::make_shared<BarrageShootingBehaviour>());
            aircraft->motionHandler->RemoveAllRelativeMotions();        // because the swaying goes on from life to life
            aircraft->shootingHandler->projectileModifications.Add(&count, &ShotCount::Note);
            const std::string first = Live(*aircraft);
            Kill(aircraft);
            // The second life begins 20 steps after the kill, without waiting for the object to
            // become inactive as the end of the loop does.
            Step(20);
            EXPECT_EQ(Live(*aircraft), first);
            Kill(aircraft);
            StepUntil([&] { return !aircraft->object->IsActive(); });
        }
    }
    // Without this, an empty database or a pool that yields nothing would let the test pass with
    // no comparison made.
    EXPECT_GT(records, 50);
}

} // namespace
