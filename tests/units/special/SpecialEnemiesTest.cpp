/*
 * Flies the enemies that have behaviour of their own, with their real records, and checks what a
 * player would see of it: health, colliders, launched aircraft, achievements. A test opens a sky,
 * spawns its enemy by name, lets the game run for a time or until a condition holds, and compares.
 * Several tests run twice over a flag, opening a new sky for each run, so that the second run
 * shows the same scene with a different end. The times are game time, so the bounds on them are
 * part of what is tested.
 */
#include "support/game/BattleTest.h"

#include "database/GlobalData.h"
#include "database/units/AircraftData.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/formations/FormationManager.h"
#include "save/statistics/Achievement.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/StatisticsIDHelper.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/Attractor.h"
#include "units/contacts/ColliderHandler.h"
#include "units/ground/GhostGameObject.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/special/GhostPlane.h"
#include "units/special/Jumper.h"
#include "units/special/Shepherd.h"
#include "units/special/SpawningAircraft.h"
#include "units/special/StealthAircraft.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/shots/Projectile.h"

#include <set>

using namespace Vask;

namespace {

class SpecialEnemies : public BattleTest {
protected:
    void OpenSky(BattlePlan plan = {}) {
        Open(std::move(plan));
        // The player has to outlast scenes that run for more than a minute under enemy fire.
        PlayerPlane()->healthHandler->godMode = true;
    }
    // Compares the exact type, so a subclass does not match its base: Flying<Aircraft>() finds the
    // darts of a carrier, but not the carrier, which is a SpawningAircraft. Whatever is dead or
    // gone is left out, even if its object still exists.
    template<class T>
    std::vector<Aircraft*> Flying() const {
        std::vector<Aircraft*> found = Enemies();
        std::erase_if(found, [](Aircraft* enemy) { return typeid(*enemy) != typeid(T) || enemy->alreadyDeadOrGone; });
        return found;
    }
    // Passes no DamageInfo, so nobody is named as the one who did the damage. Use ShootDown where
    // it matters that the player did it.
    static void Hit(Aircraft* aircraft, float damage) { aircraft->healthHandler->DealDamage(damage, nullptr, true); }
    // Deals exactly the health that is left, with a record that names the player's plane and its
    // first collider as the source, as a real hit would.
    void ShootDown(Aircraft* victim) {
        DamageInfo record;
        record.SetInfo(PlayerPlane(), victim, PlayerPlane()->colliderHandler->Colliders.front().get());
        victim->healthHandler->DealDamage(victim->GetCurrentHealth(), &record, false);
    }
    static int Progress(std::string_view name) {
        return AchievementManager::Instance()->GetAchievementByIdentifier(engine::ToText("com.norvi.vask2.", name))->Progress;
    }
    // Looks at the first weapon of each slot only, and counts the slots where it is active.
    static int ArmedSlots(const Aircraft& aircraft) {
        return int(std::ranges::count_if(aircraft.weaponHandler->weaponSlots, [](const auto& slot) { return slot->WeaponAt(0)->isActive(); }));
    }
};

} // namespace

TEST_F(SpecialEnemies, EachFallsToThePlayersGunsAndLeavesTheSky) {
    OpenSky({.side = CampaignFaction::AXIS});
    const Ref helper = StatisticsIDHelper::Load();
    HoldFire();
    for (const std::string kind : {"Dart", "Gull", "Ray", "Bomber", "Wasp", "Torch", "Airship", "Rotor", "Lance", "Shade", "Hive", "Disc",
                                   "Mule", "Spore", "Blink", "Burr", "Wraith", "Shepherd"}) {
        std::vector<std::string> liveries{kind};
        // Only some kinds have a second livery; the others are flown once.
        if (FindByEndOfPath(kind + "_Allies", typeid(AircraftData))) liveries.push_back(kind + "_Allies");
        for (const std::string& name : liveries) {
            SCOPED_TRACE(name);
            // Goes from the name to the record's id, to its hash and back to the name, which fails
            // if a kind is missing from the helper or two share a hash.
            EXPECT_EQ(helper->GetNameByID(helper->GetHashIDbyDbID(Record<AircraftData>(name).DBItemID)), name);
            Aircraft* enemy = Spawn(name, {0, 2.5f}, "modifiers: {healthModifier: 0.2}");
            StepUntil([&] {
                // Aims at the first weak spot that still lives and has to be destroyed, and at the
                // middle of the aircraft once there is none. It is looked up anew each time,
                // because the enemy moves and its spots die one by one.
                const auto standing = std::ranges::find_if(enemy->weakSpots, [](const auto& spot) { return !spot->isOptional && !spot->isDead; });
                Steer({(standing == enemy->weakSpots.end() ? enemy->object : (*standing)->object)->Position().x, -3});
                return enemy->IsDead;
            });
            // Being dead is not enough: the object must also be switched off within 8 seconds.
            StepUntil([&] { return !enemy->object->IsActive(); }, 8);
            // Clears what the enemy may have brought along, such as the aircraft of the Hive,
            // before the next one comes.
            KillEnemies();
        }
    }
}

TEST_F(SpecialEnemies, ShepherdGrowsAStepAHitByTheHealthThatItHadBefore) {
    OpenSky({.side = CampaignFaction::AXIS});
    auto* crow = static_cast<Shepherd*>(SpawnTarget("Shepherd", {4, 2}));
    const auto& colliders = crow->colliderHandler->Colliders;
    // The level follows the health before the hit. The first hit goes from full health to 0.3 and
    // changes nothing yet; the second finds 0.3 and gives level 1 with three armed slots; the
    // third finds 0.29 and gives level 2 with five. The fourth finds 0.28, but the level stays at
    // 2.
    const struct { float healthLeft; int level, armed; } hits[] = {{0.3f, 0, 1}, {0.29f, 1, 3}, {0.28f, 2, 5}, {0.27f, 2, 5}};
    float body = 0;
    for (int former = -1; const auto& hit : hits) {
        // The damage is what lies between the present health and the wanted share: 0.7 of the
        // maximum for the first hit, 0.01 for each later one.
        Hit(crow, crow->GetCurrentHealth() - hit.healthLeft * crow->healthHandler->currentMaxHp);
        Step(2);
        EXPECT_EQ(crow->growthLevel, hit.level);
        EXPECT_EQ(ArmedSlots(*crow), hit.armed);
        ASSERT_EQ(colliders.size(), 2u);
        EXPECT_EQ(colliders[0]->colliderType, ColliderType::AIRCRAFT);
        EXPECT_EQ(colliders[1]->colliderType, ColliderType::PROJECTILE);
        EXPECT_TRUE(colliders[1]->registeredAtColissionSystem);
        EXPECT_EQ(colliders[1]->currentScaleFactor, colliders[0]->currentScaleFactor);
        // The radius must grow exactly when the level changes. The start values 0 and -1 make the
        // first round count as a change; in the last round the level stays 2, so the radius must
        // not grow.
        EXPECT_EQ(colliders[1]->mainColliderRadius > std::exchange(body, colliders[1]->mainColliderRadius), hit.level != std::exchange(former, hit.level));
    }

    // The callback below is a plain function pointer and cannot capture, so the set has to be
    // static. It is emptied because a static outlives a single run of the test.
    static std::set<std::string> fired;
    fired.clear();
    crow->shootingHandler->forceBlockShooting = false;
    crow->shootingHandler->projectileModifications.Add(+[](Projectile* shot) { fired.insert(shot->weaponData->DBItemName); });
    StepSeconds(1.6f);
    EXPECT_TRUE(fired.contains("ShepherdWheel") && fired.contains("ShepherdCurse")) << "before a strong squad has shot it down";
}

TEST_F(SpecialEnemies, ShepherdFeedsOnGhostsThatAreShotDownAndTakesTheRestWithIt) {
    for (const bool feeds : {true, false}) {
        SCOPED_TRACE(feeds);
        OpenSky({.side = CampaignFaction::AXIS});
        Steer({-8, -4});
        Aircraft* crow = SpawnTarget("Shepherd", {4, 2});
        // Makes room below the maximum, so that health gained later can be seen.
        Hit(crow, 200);
        const float wounded = crow->GetCurrentHealth();
        EXPECT_NEAR(StepUntil([&] { return !Flying<GhostPlane>().empty(); }), 3, 0.3);
        Aircraft* ghost = Flying<GhostPlane>().front();
        StepSeconds(1.5f);
        // The ghost is shot down in both runs. Without feeding, the shepherd is killed before the
        // ghost's health has reached it, which takes more than a second.
        ShootDown(ghost);
        if (feeds) {
            EXPECT_GT(StepUntil([&] { return crow->GetCurrentHealth() > wounded; }), 1);
            EXPECT_EQ(crow->GetCurrentHealth(), wounded + 15);
            StepSeconds(80);                    // the shepherd has called all its formations of ghosts, and begins anew
            StepUntil([&] { return !Flying<GhostPlane>().empty() && Flying<GhostPlane>().back()->shootingHandler->fireState; }, 8);
        }
        // Some ghosts must still be flying, or their disappearance after the kill would prove
        // nothing.
        ASSERT_FALSE(Flying<GhostPlane>().empty());
        // This second shepherd goes back to the pool without being killed, which must not count
        // for the achievement.
        SpawnTarget("Shepherd", {-4, 2})->BackToPool(true);
        EXPECT_EQ(Progress("willowofdeath"), 0) << "it has flown away";
        Kill(crow);
        EXPECT_TRUE(Flying<GhostPlane>().empty());
        // The first ghosts came after about 3 seconds, so 8 are enough to show that a dead
        // shepherd calls no more.
        StepSeconds(8);
        EXPECT_TRUE(Flying<GhostPlane>().empty());
        // A shepherd that has fed gives no progress, one that was killed before it could feed
        // gives 1.
        EXPECT_EQ(Progress("willowofdeath"), feeds ? 0 : 1);
    }
}

TEST_F(SpecialEnemies, ShepherdWithoutKnownPresetsCallsNobody) {
    // The presets are emptied in the prepare step of the battle plan, before the shepherd is
    // spawned. It must then go without ghosts rather than fail.
    OpenSky({.side = CampaignFaction::AXIS, .prepare = [] { Record<GlobalData>("Global").spawnUnitPresets.clear(); }});
    SpawnTarget("Shepherd", {4, 2});
    StepSeconds(8);
    EXPECT_TRUE(Flying<GhostPlane>().empty());
}

TEST_F(SpecialEnemies, JumperIsOutOfReachUntilItLandsOrDies) {
    for (const bool dies : {false, true}) {
        SCOPED_TRACE(dies);
        OpenSky({.side = CampaignFaction::AXIS});
        Aircraft* crow = SpawnFormation("aircraftDataIDs: [Blink], flightVariantID: Leap, jumpPause: 1")->GetAircrafts().front();
        const float size = crow->object->LocalScale().x;
        // Becoming immortal marks the take-off; the times below count from here.
        StepUntil([&] { return crow->healthHandler->isImmortal(); });
        const float from = crow->object->Position().x;
        StepSeconds(0.5f);
        // In the middle of the jump the aircraft has shrunk to almost nothing and cannot be
        // touched.
        EXPECT_LT(crow->object->LocalScale().x, 0.01f);
        EXPECT_FALSE(crow->IsFreeTo(Freedom::BE_TOUCHED));
        Vec3 landed;
        if (dies) {
            // Forced damage kills even while the jumper is immortal, which ordinary hits cannot
            // do.
            crow->healthHandler->ForcedDamage(crow->GetCurrentHealth(), false);
            StepSeconds(2);
            EXPECT_FALSE(crow->healthHandler->isImmortal());
            EXPECT_FALSE(crow->shootingHandler->fireState);
        } else {
            // With the half second above, the whole jump takes about 2 seconds.
            EXPECT_NEAR(StepUntil([&] { return !crow->healthHandler->isImmortal(); }), 1.5, 0.1);
            landed = crow->object->Position();
            EXPECT_GT(landed.x, from + 5);
            // Still within the pause of 1 second, so it has hardly moved since the landing.
            StepSeconds(0.8f);
            EXPECT_NEAR(crow->object->Position().y, landed.y, 0.3);
        }
        // Only the survivor can be touched again; a jumper that died in the air stays out of
        // reach, though it too regains its size.
        EXPECT_EQ(crow->IsFreeTo(Freedom::BE_TOUCHED), !dies);
        EXPECT_EQ(Progress("birdwhisperer"), dies ? 1 : 0);
        EXPECT_NEAR(crow->object->LocalScale().x, size, 0.1f * size);
        if (dies) continue;
        StepSeconds(0.7f);              // 1.5 s after the landing: the jumper has rested for 1 s, and flies on
        EXPECT_LT(crow->object->Position().y, landed.y - 0.5f);
    }
}

TEST_F(SpecialEnemies, StealthAircraftIsHitOnlyWhileItShows) {
    for (const char* delay : {"4", "600"}) {            // one that fires, one that never does
        SCOPED_TRACE(delay);
        OpenSky();
        // The extra health lets the aircraft survive two rounds of steady fire.
        auto* shade = static_cast<StealthAircraft*>(Spawn("Shade", {0, 2}, engine::ToText("modifiers: {healthModifier: 50, startShootDelayModifier: ", delay, "}")));
        HoldFire();
        // The player fires all the time. A round starts hidden, where no health may be lost, and
        // ends when the aircraft hides again, having lost some. The second round shows that the
        // cycle repeats.
        for (int round = 0; round < 2; ++round) {
            const float health = shade->GetCurrentHealth();
            StepSeconds(1);
            ASSERT_TRUE(shade->IsHidden());
            EXPECT_EQ(shade->GetCurrentHealth(), health);
            StepUntil([&] { return !shade->IsHidden(); }, 6);
            StepUntil([&] { return shade->IsHidden(); }, 4);
            EXPECT_LT(shade->GetCurrentHealth(), health);
        }
    }
}

TEST_F(SpecialEnemies, CarrierLaunchesItsSupplyUnlessItDies) {
    for (const bool dies : {false, true}) {
        SCOPED_TRACE(dies);
        OpenSky();
        auto* hive = static_cast<SpawningAircraft*>(SpawnTarget("Hive", {5, 3}));
        std::set<Aircraft*> launched;
        // 25 seconds at 60 steps a second.
        for (int frame = 0; frame < 25 * 60; ++frame) {
            Step();
            for (Aircraft* dart : Flying<Aircraft>()) launched.insert(dart);
            // Kills the carrier once, right after the second launch. The number must then stay at
            // 2, while an undisturbed carrier launches its full supply.
            if (dies && launched.size() == 2 && !hive->IsDead) Kill(hive);
        }
        EXPECT_EQ(int(launched.size()), dies ? 2 : hive->spawnPoolCount);
        // The launched aircraft have given up chasing the player, and have flown away, so that the level can go on.
        EXPECT_TRUE(Flying<Aircraft>().empty());
    }
}

TEST_F(SpecialEnemies, BurrHoldsItsThornsUntilAPlayerComesNear) {
    OpenSky({.side = CampaignFaction::AXIS});
    Aircraft* burr = Spawn("Burr", {4, 2});
    StepSeconds(5);
    // The player does not fire in this test, so any projectile would be a thorn.
    EXPECT_EQ(engine::FindAnywhere<Projectile>(), nullptr);
    // Moves to 1.5 below the burr, which should set it off: it dies itself and leaves at least 10
    // thorns in the air.
    Steer({4, 0.5f});
    StepUntil([&] { return burr->IsDead; }, 4);
    EXPECT_GE(engine::FindAllAnywhere<Projectile>(engine::ActiveOnly).size(), 10u);
}

TEST_F(SpecialEnemies, AirshipFallsWithItsLastGondolaAndBurnsForSeconds) {
    OpenSky();
    Aircraft* airship = SpawnTarget("Airship", {3, 2});
    Step(2);
    for (const auto& gondola : airship->weakSpots) {
        // Checked before each kill, so the airship must outlive the loss of every gondola but the
        // last.
        EXPECT_FALSE(airship->IsDead);
        gondola->healthHandler->KillIt(nullptr, false);
    }
    ASSERT_TRUE(airship->IsDead);
    StepSeconds(2.5f);
    EXPECT_TRUE(airship->object->Find("Look/Wreck")->IsActive());
    // The wreck may drift, but has to stay near the place where the airship was hit.
    EXPECT_LT(glm::distance(Vec2(airship->object->Position()), Vec2(3, 2)), 5.5f);
    StepUntil([&] { return !airship->object->IsActive(); }, 4);
}

TEST_F(SpecialEnemies, AttractorsLeaveOneAnotherAloneAndWidenOnce) {
    OpenSky({.players = 2});
    Attractor& attractor = *PlayerPlane()->attractor;
    const Collider& circle = *attractor.colliderHandler->Colliders.front();
    // Puts both players on one spot, so that their attractors overlap for half a second.
    PlayerPlane(1)->object->SetPosition(PlayerPlane()->object->Position());
    StepSeconds(0.5f);
    EXPECT_TRUE(circle.registeredAtColissionSystem);
    // Each state is set twice: a repeated true must leave the radius at 48 and not widen it again,
    // and a repeated false must leave it at 3.
    for (const auto& [attractAll, radius] : {std::pair(true, 48.0f), {true, 48}, {false, 3}, {false, 3}}) {
        attractor.ToggleAttractorRadius(attractAll);
        Step(2);
        EXPECT_FLOAT_EQ(circle.currentMainColliderRadius, radius);
    }
}

TEST_F(SpecialEnemies, MirrorShowsWhatItsSourceDoesAndTakesItsMuzzles) {
    OpenSky();
    Aircraft* source = Spawn("Bomber", {3, 2});
    Weapon& weapon = *source->weaponHandler->weaponSlots[1]->WeaponAt(0);
    auto* mirror = SceneObject::Make("Mirror")->Add<GhostGameObject>();
    mirror->object->SetPosition({-4, 1, 0});
    for (const bool ghostbuster : {false, true}) {
        const Ref<SceneObject> former = mirror->ghost.gameObject;
        mirror->AssignObjectToCopy(source->object, ghostbuster);
        StepSeconds(2);
        SceneObject& copy = *mirror->ghost.gameObject;
        // A new assignment has to destroy the copy from the round before. In the first round there
        // was none, and this holds anyway.
        EXPECT_FALSE(former);
        EXPECT_EQ(copy.Position(), Vec3(-4, 1, 0));
        // The copy carries no weapons, not even inactive ones; it only looks like the source.
        EXPECT_EQ(copy.GetInChildren<Weapon>(engine::WithInactive), nullptr);
        // With ghostbuster the visible part of the source's weapon moves over to the copy,
        // otherwise it stays where it was. Either way the weapon keeps its renderer.
        EXPECT_EQ(weapon.visualWeaponTransform->IsChildOf(copy), !ghostbuster);
        EXPECT_TRUE(weapon.visualRenderer);

        SceneObject& part = *source->object->Find("Look/Propeller2");
        // Turns and hides a part of the source only; the copy has to follow both within one step.
        part.SetLocalAngles({0, 0, 40});
        part.SetActive(false);
        Step();
        EXPECT_FALSE(copy.Find("Look/Propeller2")->IsActive());
        EXPECT_EQ(copy.Find("Look/Propeller2")->LocalAngles().z, 40);
        // The next round needs a visible propeller again, or hiding it would show nothing.
        part.SetActive(true);
    }
}
