/*
 * Lays a mine near the player's aircraft in a full battle and checks what sets it off and what the
 * run statistics say of its death. CountingMine counts its OnDeath calls before handing them on,
 * so a test can tell one death from several.
 */
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "save/statistics/RunStatisticsManager.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "units/health/HealthHandler.h"
#include "world/camera/BattleArea.h"

using namespace Vask;

namespace {

struct CountingMine : SimpleCollidingObject {
    int deaths = 0;
    // Ramming is ruled out, so the mine's death in the first test has to come from its own contact
    // with the aircraft.
    bool CanBeRammed() const override { return false; }
    void OnDeath(int forcedDeathType) override {
        ++deaths;
        SimpleCollidingObject::OnDeath(forcedDeathType);
    }
};
FIELDS(CountingMine, SimpleCollidingObject)

class MinesInBattleTest : public BattleTest {
protected:
    // The mine is placed relative to the player after Spawn and gets no movement, so the distance
    // stays as given while the player holds still.
    CountingMine* Lay(Vec2 fromPlayer) {
        auto* mine = Make("Mine")->Add<CountingMine>();
        mine->Setup({.altitude = PlayerPlane()->altitude, .faction = FACTION::AXIS, .baseHealth = 1000, .collisionDamage = 10,
                     .colliderRadius = 0.2f, .colliderType = ColliderType::AIRCRAFT, .explosionRadius = 2});
        mine->Spawn(PlayerPlane()->altitude, nullptr);
        mine->SetMovementVector(Vec3(0));
        mine->object->SetPosition(PlayerPlane()->object->Position() + Vec3(fromPlayer, 0));
        return mine;
    }
};

TEST_F(MinesInBattleTest, OnlyTheAircraftItselfSetsOneOff) {
    Open();
    const float health = PlayerPlane()->GetCurrentHealth();
    CountingMine* mine = Lay({0.62f, 0});       // touches the sensor of the aircraft's DodgeAbility, but not the aircraft
    EXPECT_EQ(mine->object->Parent(), BattleArea::Instance()->object->Find("FixedReferenece"));
    // The comparison above would also hold if both sides were null, so this makes sure that there
    // is a parent.
    EXPECT_TRUE(mine->object->Parent());
    Step(10);
    EXPECT_FALSE(mine->IsDead());
    EXPECT_EQ(PlayerPlane()->GetCurrentHealth(), health);

    mine->object->SetPosition(PlayerPlane()->object->Position());
    Step(10);
    EXPECT_TRUE(mine->IsDead());
    // The mine goes on touching the aircraft over several of the ten steps, yet it may die just
    // once.
    EXPECT_EQ(mine->deaths, 1) << "each kind dies in its own way";
    EXPECT_LT(PlayerPlane()->GetCurrentHealth(), health);
}

TEST_F(MinesInBattleTest, TheStatisticsKnowItByNameAndTellOfStrangers) {
    Open();
    RunStatisticsManager& statistics = *Game()->runStatisticsManager;
    CountingMine* mine = Lay({5, 0});
    DamageInfo blow;
    blow.SetInfo(PlayerPlane(), mine, "Blow", false);
    statistics.SomethingDied(&blow);
    statistics.ShowStats();
    // The object is called "Mine", and the statistics print it as "Mi".
    EXPECT_TRUE(log.Has(engine::LogLevel::Info, "Killed: 1 x Mi -"));

    auto* stranger = Make<VaskModularUnit>();
    // The stranger is both killer and victim, so one call brings up both messages: an unknown
    // killer is merely noted, an unknown victim is an error.
    blow.SetInfo(stranger, stranger, "Blow", false);
    statistics.SomethingDied(&blow);
    EXPECT_TRUE(log.Has(engine::LogLevel::Info, "Predator is Unknown"));
    ExpectError("Victim is Unknown");
}

} // namespace
