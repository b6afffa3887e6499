/*
 * Plays small made-up levels and checks what the timeline starts, in which order and when. The
 * probe events write to one shared string: the name when an event begins, the name after "-" when
 * it finishes and after "!" when it gives back what it held. "ab-a-b" therefore says that b began
 * before a had ended. The fixture makes blocks from probes and plane formations, Load takes them,
 * Play starts them, and the tests compare the string and the number of enemies after a given count
 * of frames or seconds.
 */
#include "engine/object/Fields.h"
#include "level/LevelScene.h"
#include "level/timeline/LevelEvent.h"

using namespace Vask;

namespace Vask {

/// An event for tests. Event_Probe::story tells when it begins, ends and gives back what it held.
struct EventData_Probe : EventData {
    std::string name;
    float workTime = 0;                 // seconds until it reports its end
    bool fails = false;
};

class Event_Probe : public LevelEventOf<EventData_Probe> {
public:
    static inline engine::Static<std::string> story;

protected:
    // The name is written before the throw, so a failing probe still leaves a trace of having
    // begun. Its work is never started then, and no "-" follows.
    void Begin() override {
        *story += record->name;
        if (record->fails) throw std::runtime_error("it had to happen");
        Start(Work());
    }
    void FinishEvent() override {
        *story += "-" + record->name;
        LevelEvent::FinishEvent();
    }
    // The expected stories have this mark after a failure and after a skip, but not after an
    // ordinary end.
    void GiveBack() override { *story += "!" + record->name; }

private:
    Routine Work() {
        co_await Wait(record->workTime);
        OnEventFinished(0);
    }
};

FIELDS(EventData_Probe, EventData, name, workTime, fails)
FIELDS(Event_Probe, LevelEvent)

} // namespace Vask

namespace {

class TimelineTest : public LevelScene {
protected:
    /// Switches to a game state in which the timeline goes on, and steps until its first element has run.
    void Play() {
        game->SwitchGameState(GameState::GAMEPLAY);
        Begin();
    }
    // The delay runs after this element and holds back the next one. The work time is how long the
    // probe itself goes on, and the two may overlap.
    static LevelBlockElement Probe(std::string name, float delay = 0, float workTime = 0) {
        EventData_Probe record;
        record.name = std::move(name);
        record.workTime = workTime;
        return Event(std::move(record), delay);
    }
    static LevelBlockData::LevelBlockCondition If(BlockPrerequisites type) {
        LevelBlockData::LevelBlockCondition condition;
        condition.conditionType = type;
        return condition;
    }
    const std::string& Story() const { return *Event_Probe::story; }
};

} // namespace

TEST_F(TimelineTest, ElementsComeInOrderAndBlocksWaitForWhatTheyStarted) {
    // The delays add up like this: the planes come 0.5 s after b, and c comes 1 s after the planes
    // and works for 2 s. The block is over when c has ended and both planes are gone.
    Load({Block({Probe("a"), Probe("b", 0.5f), Planes(2, 1), Probe("c", 0, 2)}), Block({Probe("d")})});
    game->currentLevelData->blocks[0].delayToNext = 0.5f;
    Play();
    Step(5);
    EXPECT_EQ(Story(), "ab-a-b") << "there is no delay between a and b";
    EXPECT_EQ(EnemyCount(), 0u);
    StepSeconds(0.5f);
    EXPECT_EQ(EnemyCount(), 2u);
    StepSeconds(1);
    EXPECT_EQ(Story(), "ab-a-bc");
    StepSeconds(3);
    EXPECT_EQ(Story(), "ab-a-bc-c") << "enemies are left";
    KillEnemies();
    Step(10);
    EXPECT_EQ(Story(), "ab-a-bc-c") << "the next block waits for half a second";
    StepSeconds(1);
    EXPECT_EQ(Story(), "ab-a-bc-cd-d");
}

TEST_F(TimelineTest, TheNextFormationComesEarlyWhenFewAreLeft) {
    // With a delay of 100 seconds the second formation cannot come by time in this test. It can
    // only come through the queue, once no more than one aircraft of the first is left.
    LevelBlockElement first = Planes(3, 100);
    first.queue = true;
    first.queueMaxAircrafts = 1;
    Load({Block({first, Planes(1)})});
    Play();
    StepSeconds(1);
    ASSERT_EQ(EnemyCount(), 3u);
    // With 3 and then 2 enemies the queue still waits. The second kill leaves 1, which lets the
    // next formation of 1 in, so 2 are counted at the end.
    for (int i : {0, 1}) {
        EXPECT_EQ(EnemyCount(), std::size_t(3 - i));
        Kill(Enemies().front());
        Step(3);
    }
    EXPECT_EQ(EnemyCount(), 2u) << "one of each formation";
}

TEST_F(TimelineTest, BlocksArePassedOverWithTheirFormations) {
    using enum BlockPrerequisites;
    const auto block = [](std::string name, int planes, std::vector<LevelBlockData::LevelBlockCondition> conditions) {
        LevelBlockData made = Block({Probe(std::move(name)), Planes(planes)}, std::move(conditions));
        // Without this a block would wait for its enemies to be killed, and nobody kills them
        // here.
        made.delayCondition = DelayCondition::None;
        return made;
    };
    auto easy = If(Difficulty), notHard = If(NotDifficulty), hard = If(Difficulty), flag = If(FlagSet);
    // The level is played on HARD, so hard holds and notHard does not. The condition easy keeps
    // its default difficulty and does not hold either.
    notHard.notGamedifficulty = hard.gamedifficulty = GameDifficulty::HARD;
    flag.flagIndex = 7;
    flag.flagBool = true;
    Load({block("a", 1, {flag}),                           // played though its flag is not set, as it is the first block
          block("b", 2, {easy}), block("c", 2, {notHard}), block("d", 3, {flag}),
          block("e", 1, {hard}), block("f", 3, {If(ConditionTriggered)}), block("g", 2, {})},
         {.difficulty = GameDifficulty::HARD});
    struct : engine::Living {
        int elements = 0, spawns = 0;
        void HearElement() { ++elements; }
        void HearSpawn() { ++spawns; }
    } bar;
    timeline->OnElementChangedEvent.Add(&bar, &decltype(bar)::HearElement);
    timeline->OnSpawnChangedEvent.Add(&bar, &decltype(bar)::HearSpawn);
    Play();
    Step(5);
    // Blocks a, e and g are played, with 1 + 1 + 2 planes.
    EXPECT_EQ(Story(), "aeg-a-e-g");
    EXPECT_EQ(EnemyCount(), 4u) << "each block brings its own formation";
    // Seven blocks have one formation each. b and c drop out because of the difficulty, which
    // leaves five. d and f still count, though their conditions do not hold during play.
    EXPECT_EQ(timeline->GetMaxTotalElementValue(true), 5) << "what is not played on this difficulty does not count";
    EXPECT_EQ(bar.elements, timeline->GetMaxTotalElementValue(false));
    // Only three formations have come, but those passed over in d and f are announced as well.
    // Thus what is heard adds up to the totals above.
    EXPECT_EQ(bar.spawns, 5);
}

TEST_F(TimelineTest, ItStandsWhileSomebodyHoldsIt) {
    Load({Block({Probe("a", 0.1f), Probe("b", 0.1f), Probe("c")})});
    // Releasing a timeline that nobody holds must not be saved up: the hold that follows still has
    // to work.
    timeline->BlockExecution(false);
    timeline->BlockExecution(true);
    Begin();
    Step(30);
    EXPECT_EQ(Story(), "a-a") << "the first element brings the game into a state in which levels go on";
    game->SwitchGameState(GameState::GAMEPLAY);
    Step(30);
    EXPECT_EQ(Story(), "a-a");
    timeline->BlockExecution(false);
    Step(2);
    EXPECT_EQ(Story(), "a-ab");
    // The delay after b would be over within these frames, so only the paused state keeps c away.
    game->SwitchGameState(GameState::PAUSED);
    Step(30);
    EXPECT_EQ(Story().find('c'), std::string::npos);
}

TEST_F(TimelineTest, AFailingElementDoesNotEndTheLevel) {
    EventData_Probe failing;
    failing.name = "a";
    failing.fails = true;
    // Next to the failing probe stand a plain record, an empty element and an empty block. The
    // single error counted below is that of the probe, so these are passed over without an error.
    Load({Block({Event(failing), Event(EventData()), {}, Probe("b")}), Block({}), Block({Probe("c")})});
    Play();
    Step(10);
    EXPECT_EQ(Story(), "a!ab-bc-c") << "a failed event does not hold the timeline";
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 1);
    ExpectError("it had to happen");
}

TEST_F(TimelineTest, ASkipGoesOnWhereTheFightingEnds) {
    // The skip from a lands on b, behind the last formation before the level's end is prepared.
    // The 3 + 3 + 1 planes on the way never come, while the 2 of the last block do.
    Load({Block({Probe("a", 100, 100), Planes(3), Planes(3)}), Block({Planes(1), Probe("b"), Event(EventData_PreLevelEnd())}),
          Block({Probe("c"), Planes(2)})});
    Play();
    Step(10);
    timeline->SkipLevel();
    Step(2);
    EXPECT_EQ(Story(), "a!ab") << "what was running has given back what it held";
    EXPECT_EQ(timeline->GetCurrentBlockIndex(), 1);
    StepUntil([&] { return Story().ends_with("-c"); });        // the timeline first waits for the mission's result to be shown
    EXPECT_EQ(Story(), "a!ab-bc-c");
    EXPECT_EQ(EnemyCount(), 2u) << "formations that were skipped are left out, the later ones come";

    timeline->SkipLevel();
    Step(2);
    EXPECT_EQ(Story(), "a!ab-bc-c") << "there is no later place to skip to";
}

TEST_F(TimelineTest, ABlockIsRepeatedFromItsFirstElement) {
    Load({Block({Probe("a", 0.5f), Probe("b", 0.5f), Probe("c")})});
    Play();
    // b came at 0.5 s and c is due at 1 s, so the repeat falls into the delay after b. c must not
    // slip in from the pass that was broken off, and it appears once in the story below.
    StepSeconds(0.7f);
    ASSERT_EQ(Story(), "a-ab-b");
    timeline->ForceRepeatLastBlock(0);
    StepSeconds(2);
    EXPECT_EQ(Story(), "a-ab-ba-ab-bc-c");
}
