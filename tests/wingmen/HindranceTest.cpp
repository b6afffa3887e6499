/*
 * Starts a pilot's hindrance by an event in a running battle, ends it by a second event, by time,
 * by the end of the level or during a death, and checks that the aircraft is then as it was and
 * that the score fits. The parameterised tests take the rows of Sufferers() through the same
 * course; the plain ones look at what particular kinds do. OpenFor must run before Switch, IsShown
 * or a check, since it sets the type, plane and hindrance they share. Begin also stores the
 * pilot's condition from before the event, and ExpectAllAsBefore compares the later one with it.
 */
#include "wingmen/SquadTest.h"

#include "core/time/VaskTime.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "input/vibration/VibrationManager.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/hindrances/BloodLustHindrance.h"
#include "wingmen/hindrances/HallucinatingHindrance.h"
#include "wingmen/hindrances/Hallucination.h"
#include "wingmen/hindrances/PoisonedHindrance.h"
#include "world/camera/BattleArea.h"
#include "world/screen/ScreenEffects.h"

using namespace Vask;
using engine::ToText;

namespace {

// The fields describe the battle opened last. OpenFor sets them anew, so a test may open several
// battles in a row, as the loops over kinds do.
class HindranceTest : public SquadTest {
protected:
    /// Opens a battle of the whole squad. Players fly all pilots up to the one with this hindrance, or only the first pilot.
    void OpenFor(HINDRANCE_TYPE kind, bool isFlownByPlayer, std::string timeline = {}) {
        type = kind;
        // The number of a kind modulo 4 is its pilot's place in the campaign. Kind 5 gives 5 % 4 +
        // 1 = 2 players and 4 - 2 = 2 wingmen, on the AXIS side because 5 is not below 4.
        const int players = isFlownByPlayer ? int(kind) % 4 + 1 : 1;
        Open({.side = int(kind) < 4 ? CampaignFaction::ALLIES : CampaignFaction::AXIS, .players = players, .wingmen = 4 - players, .timeline = timeline});
        // Tests that kill a player need lives for the return. Tests about the end of a run set
        // their own number after this call.
        Game()->availablePlayerExtraLives = 9;
        // The cast works only while HINDRANCE_TYPE and WINGMAN_NAME list hindrances and their
        // pilots in the same order.
        plane = PlaneOf(WINGMAN_NAME(kind));
        hindrance = plane->hindrance.Get();
        // Fails for a kind whose number is 0 or 4 if a wingman is asked for, because the first
        // pilot is flown by a player in either case. A failure leaves only this function, and the
        // calling test goes on.
        ASSERT_EQ(plane->isPlayer, isFlownByPlayer);
    }

    // The same event starts a hindrance and ends a running one, so callers must know which state
    // they are in. The text in `more` has to begin with a comma, because it follows the type
    // directly, as in "{type: POISONED, onlyVisual: true}". Two frames pass so that the result can
    // be checked at once.
    void Switch(std::string_view more = {}) {
        RunEvent(ToText("EventData_WingmanHindrance: {type: ", type, more, "}"));
        Step(2);
    }

    // The name is looked for on the particle system and on everything above it, because the part
    // that emits may be a child of the named effect. A system that is active but has stopped
    // emitting does not count.
    bool IsShown() const {
        for (const auto* system : plane->object->GetAllInChildren<engine::ParticleSystem>(engine::ActiveOnly))
            for (const SceneObject* above = system->object; above; above = above->Parent())
                if (system->IsEmitting() && above->name.Text().starts_with("FX_Aircraft_Hindrance")) return true;
        return false;
    }

    /// Returns the words that blink within the next three seconds.
    std::string Warning() {
        const auto& words = ScreenEffects::Instance()->warningMessage;
        // One look could meet a dark moment of the blinking. The frames spent here are battle
        // time, up to 180 of them, and callers that measure time must allow for them.
        for (int i = 0; i < 180; ++i, Step())
            if (words->object->GetInParents<engine::CanvasGroup>(engine::WithInactive)->alpha > 0) return words->text;
        return "";
    }

    // For an event that may only end a hindrance. It ends one that runs in earnest, with the full
    // reward despite onlyVisual, and must not start one that is off.
    static constexpr std::string_view forcedEnd = ", onlyVisual: true, forcedEnd: true";
    Vec2 Place(const Component* unit) const { return Vec2(unit->object->Position()); }

    HINDRANCE_TYPE type{};
    Wingman* plane = nullptr;
    Hindrance* hindrance = nullptr;
};

// ---- every kind, however it ends

struct Sufferer {
    HINDRANCE_TYPE type;
    bool isPlayer;
    const char* warning;        // a word of the warning; null if there is none
    int reward;                 // points for a hindrance that is switched off after three seconds, with a tolerance of 10 %
    // True if the hindrance stops by itself once its duration has passed; the others run on until
    // an event ends them.
    bool endsInTime;
};

// The table is built at the first call, so it does not depend on the order in which static objects
// are initialised.
const std::vector<Sufferer>& Sufferers() {
    using enum HINDRANCE_TYPE;
    // The first pilot of a campaign is always a player's.
    static const std::vector<Sufferer> all = {
        {POISONED, true, "slowly", 0, true},
        {ENRAGED, false, "away", 5000, false}, {ENRAGED, true, "away", 5000, false},
        {ACROPHOBIA, false, nullptr, 5000, false}, {ACROPHOBIA, true, nullptr, 5000, false},
        {NARCOLEPSY, false, "Protect", 5000, true}, {NARCOLEPSY, true, "Protect", 5000, true},
        {HALLUCINATING, true, "0/9", 4000, false},
        {NIGHTBLIND, false, nullptr, 5000, true}, {NIGHTBLIND, true, nullptr, 5000, true},
        {BLOOD_LUST, false, "close", 4750, false}, {BLOOD_LUST, true, "close", 4750, false},
        {SCHIZOPHRENIA, false, "Gerold", 4750, true}, {SCHIZOPHRENIA, true, "Gerold", 4750, true},
    };
    return all;
}

class EveryHindranceTest : public HindranceTest, public testing::WithParamInterface<Sufferer> {
protected:
    // Each call opens a new battle, so one test can try several endings. The condition must be
    // taken before Switch, or it would describe the hindered aircraft.
    void Begin(std::string_view how = {}) {
        OpenFor(GetParam().type, GetParam().isPlayer);
        before = Condition(*plane);
        Switch(how);
        ASSERT_TRUE(IsShown());
    }

    // Gives values and effects three seconds to return. Warning() takes three more when nothing
    // blinks, so the condition is compared about six seconds after the end.
    void ExpectAllAsBefore() {
        StepSeconds(3);
        EXPECT_FALSE(hindrance->GetHindranceIsSomehowTriggered());
        EXPECT_FALSE(IsShown());
        EXPECT_EQ(Warning(), "");
        EXPECT_EQ(Condition(*plane), before);
        EXPECT_TRUE(BattleArea::Instance()->IsInsideBattleArea(plane->object->Position()));
        for (const Hallucination* left : engine::FindAllAnywhere<Hallucination>(engine::ActiveOnly)) EXPECT_TRUE(left->IsDead());
    }

    // Text of Condition() from the latest Begin, taken before its event.
    std::string before;
};

TEST_P(EveryHindranceTest, ASecondEventEndsItWithItsReward) {
    Begin();
    const int start = int(engine::Time::frameCount);
    // A hindrance that changed nothing would pass the later comparison without proving anything,
    // so a difference is required first.
    EXPECT_NE(Condition(*plane), before);
    if (GetParam().warning) { EXPECT_NE(Warning().find(GetParam().warning), std::string::npos); }
    // The rewards in the table hold for three seconds, and Warning() has used up an unknown part
    // of them. If the word was found after 50 frames, 180 - 50 = 130 remain; the number cannot
    // fall below 0, because Warning() gives up after 180.
    Step(180 + start - int(engine::Time::frameCount));
    // Players' hindrances end by the plain event and wingmen's by the forced end, so both ways
    // have to pay.
    Switch(GetParam().isPlayer ? "" : forcedEnd);
    ExpectAllAsBefore();
    // A reward of 4750 allows scores from 4275 to 5225. A reward of 0 has a tolerance of 0, so the
    // score must then be exactly 0.
    EXPECT_NEAR(Score(), GetParam().reward, GetParam().reward / 10);
    Switch();
    EXPECT_FALSE(hindrance->active) << "once a level";
}

TEST_P(EveryHindranceTest, TimeEndsSomeAndTheLevelAll) {
    Begin();
    // Shortened only after the start, so that the time is up within the next 2.5 seconds. Kinds
    // that do not end in time must outlast it.
    hindrance->duration = 2;
    StepSeconds(2.5f);
    EXPECT_EQ(hindrance->active, !GetParam().endsInTime);
    if (GetParam().endsInTime) ExpectAllAsBefore();

    Begin();
    StepSeconds(2);
    RunEvent("EventData_PreLevelEnd: {}");
    Step(2);
    EXPECT_EQ(hindrance->active, type == HINDRANCE_TYPE::ACROPHOBIA) << "who has fled stays away";
    // The level ends in two stages. The first event has ended every kind but ACROPHOBIA, and the
    // second has to bring that pilot back to the players' side as well.
    RunEvent("EventData_LevelEnd: {}");
    StepUntil([&] { return !hindrance->active; }, 5);
    StepSeconds(1);
    EXPECT_EQ(plane->faction, FACTION::PLAYER);
    EXPECT_FALSE(IsShown());

    Begin();
    StepSeconds(2);
    BeginAgain();
    // The pilot is looked up again, because `plane` still holds the pointer from before
    // BeginAgain.
    EXPECT_EQ(Condition(*PlaneOf(WINGMAN_NAME(type))), before);
}

TEST_P(EveryHindranceTest, OnlyShownItLeavesNothingBehindAndPaysNothing) {
    Begin(", onlyVisual: true");
    StepSeconds(2);
    // Begin has seen the effect, yet the flag stays false: it stands for hindrances in earnest
    // only.
    EXPECT_FALSE(hindrance->active);
    Switch(", onlyVisual: true");
    ExpectAllAsBefore();
    EXPECT_EQ(Score(), 0);

    // While a hindrance is only shown, another event can still start it in earnest.
    Switch(", onlyVisual: true");
    Switch();
    StepSeconds(2);
    // Ends what the event before it began. The score is not compared here, since a hindrance in
    // earnest may pay.
    Switch();
    ExpectAllAsBefore();
}

TEST_P(EveryHindranceTest, ItOutlastsADeathAndMayEndDuringOne) {
    Begin();
    StepSeconds(2);
    Kill(plane);
    StepSeconds(0.5f);
    // The hindrance goes on while its pilot is dead, and some kinds change the health. None of
    // them may give health to the dead, neither here nor when the hindrance ends during the death
    // below.
    EXPECT_EQ(plane->GetCurrentHealth(), 0);
    BringBack(*plane);
    ASSERT_TRUE(hindrance->active);
    EXPECT_TRUE(IsShown());
    EXPECT_NE(Condition(*plane), before);
    Switch();
    ExpectAllAsBefore();

    Begin();
    StepSeconds(2);
    Kill(plane);
    Switch();
    EXPECT_EQ(plane->GetCurrentHealth(), 0);
    BringBack(*plane);
    ExpectAllAsBefore();
}

// Test names must be unique. The kind alone would not do, since six of the eight kinds have two
// rows, hence names such as ENRAGED_Wingman.
INSTANTIATE_TEST_SUITE_P(, EveryHindranceTest, testing::ValuesIn(Sufferers()),
                         [](const auto& row) { return ToText(row.param.type, row.param.isPlayer ? "_Player" : "_Wingman"); });

TEST_F(HindranceTest, NothingBeginsLateForWhoWasDeadAtItsTurn) {
    for (const bool isPlayer : {false, true}) {
        OpenFor(HINDRANCE_TYPE::ACROPHOBIA, isPlayer);
        // The pilot is dead when the event comes. The event is then used up, not kept for later:
        // after the return, neither a forced end nor a plain event may start the hindrance.
        Kill(plane);
        Switch();
        BringBack(*plane);
        for (const std::string_view more : {forcedEnd, std::string_view()}) {
            Switch(more);
            EXPECT_FALSE(hindrance->GetHindranceIsSomehowTriggered());
        }
    }
}

// ---- what particular hindrances do

TEST_F(HindranceTest, PoisonStaysWithHasteAndGoesWithCalm) {
    // The hindrance comes from the timeline here instead of from Switch. With waitForFinish the
    // timeline lasts until the poison is gone, which lets FinishTimeline measure it.
    OpenFor(HINDRANCE_TYPE::POISONED, true, "- {elements: [], delayToNext: 0.5}\n- {elements: [EventData_WingmanHindrance: {type: POISONED, waitForFinish: true}], delayCondition: AllEventsDequeued}");
    const std::string before = Condition(*plane);
    const float health = plane->healthHandler->currentMaxHp;
    StepUntil([&] { return hindrance->active; });
    for (int i = 0; i < 10; ++i) {
        Steer({i % 2 ? 5 : -5, -2});
        StepSeconds(0.5f);
    }
    // Five seconds of swerving have kept the poison going. Only from here on, with the controls at
    // rest, can it pass and let the timeline finish.
    StopSteering();
    EXPECT_NEAR(plane->healthHandler->currentMaxHp, health / 2, 0.01f);
    EXPECT_NEAR(FinishTimeline(), 10.5f, 1);
    StepSeconds(2);
    EXPECT_NEAR(Score(), 3750, 100);
    EXPECT_EQ(Condition(*plane), before);
    EXPECT_NEAR(plane->GetCurrentHealth(), health, 0.01f);
}

TEST_F(HindranceTest, ThePoisonedHeartIsNotFeltBeyondTheEndOfARun) {
    OpenFor(HINDRANCE_TYPE::POISONED, true);
    Switch();
    const auto isFelt = [] { return VibrationManager::GetValue(0).LeftValue.LowAmplitude > 0; };
    for (int i = 0; i < 8; ++i) {
        Steer({i % 2 ? 5 : -5, -2});
        StepSeconds(0.5f);
    }
    EXPECT_LT(StepUntil(isFelt, 2), 2);
    VaskTime::SetPause(true);
    Game()->onGameOver();
    // The heartbeat is felt as single pulses, so its absence is watched for 90 frames, one and a
    // half seconds, and not at one moment.
    for (int i = 0; i < 90; ++i, Step()) ASSERT_FALSE(isFelt());
    VaskTime::SetPause(false);
    EXPECT_LT(StepUntil(isFelt, 3), 3) << "the run was continued";
}

TEST_F(HindranceTest, RageAndTheOtherSelfHurtWhoIsInTheWay) {
    for (HINDRANCE_TYPE kind : {HINDRANCE_TYPE::ENRAGED, HINDRANCE_TYPE::SCHIZOPHRENIA}) {
        SCOPED_TRACE(ToText(kind));
        OpenFor(kind, false);
        Switch();
        StepSeconds(2);
        // Without its base motion the pilot stays where it is put, and the player is steered
        // towards the same x.
        plane->motionHandler->SetUseBaseMotion(false);
        plane->object->SetPosition({4, -4, 0});
        Steer({4, 0});
        HoldFire();
        StepUntil([&] { return PlayerPlane()->healthHandler->GetCurrentHealthPercentage() < 1; }, 5);
        // The player fires all the while, too, but the pilot must not be hurt by it.
        EXPECT_EQ(plane->healthHandler->GetCurrentHealthPercentage(), 1);
        Switch();
        StepSeconds(1);
        EXPECT_GT(Score(), 0);
        EXPECT_LT(Score(), 5000);
    }
}

// The raging pilot must keep away from pilots who hold their places, because a collision takes all their health.
TEST_F(HindranceTest, RageFliesPastWhoKeepsStill) {
    OpenFor(HINDRANCE_TYPE::ENRAGED, false);
    const std::vector<Wingman*> squad = WingmanManager::Instance()->GetGoodGuys(false, true);
    // Keeps the squad complete for the 1200 frames, or twenty seconds, of the loop, so that the
    // distance to each pilot keeps its meaning.
    for (Wingman* wingman : squad) wingman->healthHandler->godMode = true;
    Steer({0, -1});
    StepSeconds(2);
    Switch();
    for (int i = 0; i < 60 * 20; ++i, Step())
        for (Wingman* wingman : squad) ASSERT_TRUE(wingman == plane || glm::distance(Place(plane), Place(wingman)) > 1) << ToText(wingman->wingmanName);
}

TEST_F(HindranceTest, NobodyShootsHimself) {
    for (HINDRANCE_TYPE kind : {HINDRANCE_TYPE::ENRAGED, HINDRANCE_TYPE::SCHIZOPHRENIA}) {
        SCOPED_TRACE(ToText(kind));
        OpenFor(kind, true);
        HoldFire();
        Switch();
        StepSeconds(2);
        // A shot that ends within two units of its own shooter has struck him as it left the gun.
        // The comparison with >= counts the states after IMPACT as well and relies on the order of
        // ProjectileState.
        const auto strikesAtHisGuns = [&] {
            return std::ranges::any_of(ProjectilePool::Instance()->projectilesInUse(), [&](const auto& shot) {
                return shot->shooter == plane && shot->state >= ProjectileState::IMPACT && glm::distance(Place(shot.Get()), Place(plane)) < 2;
            });
        };
        for (int i = 0; i < 180; ++i, Step()) ASSERT_FALSE(strikesAtHisGuns());
    }
}

TEST_F(HindranceTest, TheOtherSelfSteersTheWrongWay) {
    OpenFor(HINDRANCE_TYPE::SCHIZOPHRENIA, true);
    Switch();
    // One axis at a time is reversed: steering towards {3, 3} first goes wrong in x, then in y,
    // then in x again. The six seconds at the end of each round leave time for the change.
    // Starting from the centre makes the sign of the position enough to tell the direction.
    for (Vec2 wrong : {Vec2(-1, 1), Vec2(1, -1), Vec2(-1, 1)}) {
        for (const Wingman* player : WingmanManager::Instance()->GetActivePlayerAircrafts()) player->object->SetPosition({0, 0, 0});
        Steer({3, 3});
        StepSeconds(0.3f);
        EXPECT_EQ(glm::sign(Place(plane)), wrong);
        StopSteering();
        StepSeconds(6);
    }

    OpenFor(HINDRANCE_TYPE::SCHIZOPHRENIA, false);
    const Vec2 place = Place(plane) - Place(PlayerPlane());
    Switch();
    Steer({4, Place(PlayerPlane()).y});
    StepSeconds(2);
    // The leader goes from 0 to x = 4, so the pilot moves by -1.5 * 4 = -6 from its place. This
    // counts on the leader starting at x = 0, since `place` is an offset from it.
    EXPECT_NEAR(Place(plane).x, place.x - 6, 0.5f) << "half as far again as the leader, the other way";
    Switch();
    StepSeconds(2);
    EXPECT_LT(glm::distance(Place(plane) - Place(PlayerPlane()), place), 0.5f);
}

TEST_F(HindranceTest, WhoIsAfraidLeavesAndTheLastPlayerMustNot) {
    OpenFor(HINDRANCE_TYPE::ACROPHOBIA, false);
    Switch();
    StepUntil([&] { return !BattleArea::Instance()->IsInsideBattleArea(plane->object->Position()); }, 10);
    Kill(PlaneOf(WINGMAN_NAME::TAMSIN_LARKIN));
    // A pilot who has fled takes no part in the climb, and has to be brought to the players'
    // altitude when the hindrance ends.
    RunEvent("EventData_LayerChange: {targetAltitudeEnum: HIGH, eventDuration: 1}");
    StepSeconds(3);
    EXPECT_NE(plane->altitude, PlayerPlane()->altitude);
    Switch();
    StepSeconds(2);
    EXPECT_EQ(plane->altitude, PlayerPlane()->altitude);
    EXPECT_EQ(Score(), 3333);

    OpenFor(HINDRANCE_TYPE::ACROPHOBIA, true);
    Game()->availablePlayerExtraLives = 0;
    Switch();
    Kill(PlayerPlane(0));
    StepSeconds(3);
    EXPECT_EQ(State(), GameState::GAMEPLAY);
    // The player who fled still lives but does not count. With the others dead and no extra life,
    // the run is over.
    Kill(PlayerPlane(1));
    StepUntil(GameState::GAME_OVER_SCREEN, 10);

    OpenFor(HINDRANCE_TYPE::ACROPHOBIA, true);
    Game()->availablePlayerExtraLives = 2;
    // No other player is in the battle when the hindrance begins, but two extra lives are enough
    // for both to return.
    for (int player : {0, 1}) Kill(PlayerPlane(player));
    Switch();
    StepSeconds(5);
    EXPECT_EQ(State(), GameState::GAMEPLAY) << "the others only wait for their next life";
    EXPECT_FALSE(PlayerPlane()->alreadyDeadOrGone);
}

TEST_F(HindranceTest, ASleeperWalksWhereTheLevelSaysAndIsPaidForByHealth) {
    OpenFor(HINDRANCE_TYPE::NARCOLEPSY, false);
    const float health = plane->GetCurrentHealth();
    Switch();
    EXPECT_EQ(plane->GetCurrentHealth(), 2 * health);
    StepSeconds(10);
    RunEvent("EventData_NarcolepsyChangeArea: {leftBorderFactor: 0.2, rightBorderFactor: 0.4, instant: true}");
    StepSeconds(8);
    const engine::Bounds area = BattleArea::Instance()->battleAreaBounds;
    for (int i = 0; i < 10; ++i, StepSeconds(1)) {
        // The factors count in widths of the area from x = 0, so 0.2 and 0.4 have their middle at
        // 0.3. The tolerance of 0.12 lets the sleeper stray by 0.02 of the width past either
        // border.
        EXPECT_NEAR(Place(plane).x / area.Size().x, 0.3f, 0.12f);
        EXPECT_LT(Place(plane).y, area.Min().y + 2.5f);
    }
    // Half the former health is a quarter of the doubled one, so three quarters of the 5000 points
    // are left: 3750.
    plane->healthHandler->ForcedDamage(health / 2, true);
    Switch();
    StepSeconds(1);
    EXPECT_EQ(Score(), 3750);
}

TEST_F(HindranceTest, CaughtLettersGiveTheGunsBack) {
    OpenFor(HINDRANCE_TYPE::HALLUCINATING, true);
    const std::string before = Condition(*plane);
    Switch();
    // Steers in each frame to the first letter that is there, so that the next one becomes the
    // goal as soon as one is caught.
    StepUntil([&] {
        for (const auto& letter : plane->hindrance.As<HallucinatingHindrance>()->hallucinationObjects) {
            if (!letter->IsThere()) continue;
            Steer(Place(letter.Get()));
            break;
        }
        return !hindrance->active;
    }, 15);
    StepSeconds(2);
    EXPECT_EQ(Score(), 4000);
    EXPECT_EQ(plane->healthHandler->GetCurrentHealthPercentage(), 1);
    EXPECT_EQ(Condition(*plane), before);
}

TEST_F(HindranceTest, BloodLustIsCalmedByCompanyOrKillsEverybody) {
    OpenFor(HINDRANCE_TYPE::BLOOD_LUST, false);
    const std::string before = Condition(*plane);
    Switch();
    // The pilot moves, so the player is steered to its present place again in each frame to keep
    // it company.
    StepUntil([&] {
        Steer(Place(plane));
        return !hindrance->active;
    }, 15);
    StepSeconds(2);
    EXPECT_GT(Score(), 3700);
    EXPECT_EQ(Condition(*plane), before);

    OpenFor(HINDRANCE_TYPE::BLOOD_LUST, false);
    Switch();
    // Held far from the others, the pilot finds no company that could calm it, and the twenty
    // seconds run out.
    plane->motionHandler->SetUseBaseMotion(false);
    plane->object->SetPosition({-7, 3, 0});
    const Aircraft* enemy = SpawnTarget("Bomber", {6, 3});
    const float health = enemy->GetCurrentHealth();
    EXPECT_NEAR(StepUntil([&] { return plane->alreadyDeadOrGone; }), 20, 0.5f);
    StepSeconds(0.4f);
    EXPECT_TRUE(WingmanManager::Instance()->GetGoodGuys(false, false).empty());
    // The outburst that kills the whole squad only takes 400 points of health from an enemy, and
    // it pays nothing.
    EXPECT_EQ(enemy->GetCurrentHealth(), health - 400);
    EXPECT_EQ(Score(), 0);
}

} // namespace
