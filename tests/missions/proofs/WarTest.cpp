/*
 * Plays missions that ask for kills and checks which kills count, what the progress label says and
 * how many target labels are up. The first two tests fly levels of the game and hand Prove the
 * steps to a halfway point, to success and to failure. The others open small records made up for
 * the test, two of them with a short timeline, so that the targets and the kills required are
 * known.
 */
#include "missions/MissionProof.h"

#include "flow/game/GameController.h"
#include "hud/labels/LineDisplayLabel.h"
#include "story/text/Language.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/ground/GroundUnit.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"

using namespace Vask;

namespace {

class War : public MissionProof {
protected:
    // Asks isEnough again before each shot, since one kill may reach the goal while other enemies
    // of the same list are still in the area.
    void ShootDownAllUntil(const std::function<bool()>& isEnough) {
        StepUntil([&] {
            for (Aircraft* enemy : Enemies())
                if (enemy->enteredBattleArea && !isEnough()) ShootDown(enemy);
            return isEnough();
        }, 200);
    }
    // Counts labels that are active and show the target text; labels with other words don't
    // disturb the tests.
    static int Labels() {
        return int(std::ranges::count_if(engine::FindAllAnywhere<LineDisplayLabel>(engine::ActiveOnly),
                                         [](const auto* label) { return label->IsShowing(Language::Get("T_TARGET")); }));
    }
};

TEST_F(War, AnyEnemy) {
    Prove({.plan = {.level = "LEVEL_ALLIES_01_01"},
           .getHalfway = [&] { ShootDownAllUntil([] { return Missions().GetMissionValue() >= 5; }); },
           .solve = [&] { ShootDownAllUntil([] { return Outcome() != MissionState::Active; }); },
           .fail = FinishLevel});
}

TEST_F(War, GroundUnits) {
    const auto wreckTanksUntil = [&](int count) {
        StepUntil([&] {
            // Goes through a copy, as a kill may change the list of active units.
            for (const Ref<GroundUnit>& unit : std::vector(Game()->activeBattleParticipants->activeGroundUnits))
                if (unit && unit->enteredBattleArea && Missions().GetMissionValue() < count) ShootDown(unit.Get());
            return Missions().GetMissionValue() >= count;
        }, 150);
    };
    Prove({.plan = {.level = "LEVEL_ALLIES_04_02"},
           .getHalfway = [&] { StepUntil([] { return Labels() == 1; }), wreckTanksUntil(1); },
           .solve = [&] { wreckTanksUntil(int(Missions().missionProgressInfo.targetValue)); },
           .fail = FinishLevel});
}

TEST_F(War, OnlyOurKillsOfListedKindsCount) {
    Open({.difficulty = GameDifficulty::HARD,
          .record = "missionDataContainer: {MissionData_War: {targetIdList: [Gull], killsRequired: 1, killsRequiredHard: 2}, missionRewardXPHard: 7}"});
    EXPECT_EQ(Missions().missionRewardXP, 7);
    ShootDown(SpawnTarget("Dart", {0, 3}));
    Aircraft* gull = SpawnTarget("Gull", {2, 3});
    // Names a Dart as the one who did the damage, so this kill isn't ours and the count stays at
    // 0. The 2 on the label is the value for Hard, not the 1 of killsRequired.
    DamageInfo byEnemy;
    byEnemy.SetInfo(SpawnTarget("Dart", {4, 3}), gull, "Test", false);
    gull->healthHandler->KillIt(&byEnemy, true);
    EXPECT_EQ(Label(), "0/2");
    ShootDown(SpawnTarget("Gull", {-2, 3}));
    EXPECT_EQ(Label(), "1/2");
}

TEST_F(War, TargetsArePointedOutOneByOneUpToTheLimit) {
    Open({.timeline = "- {wave: [Dart, Mule], way: Barge, shape: \"0 1 1 1\", until: 0}",
          .record = "missionDataContainer: {MissionData_War: {targetIdList: [Mule], killsRequired: 3, maxTargetLabels: 2}}"});
    PlayerPlane()->healthHandler->godMode = true;
    int shown = 0, before = 0;
    for (int frame = 0; frame < 60 * 16; ++frame) {
        Step(1);
        ASSERT_LE(Labels(), 1);
        // Counts the frames in which a label comes up, not those in which it stays: exchange hands
        // back the number of the frame before and stores the new one.
        shown += Labels() > std::exchange(before, Labels());
    }
    EXPECT_EQ(shown, 2);
}

TEST_F(War, ALabelGoesWithItsTargetAndWithTheMission) {
    Open({.timeline = "- {wave: [Mule], way: Barge, shape: \"0 0 0\", until: 0}",
          .record = "missionDataContainer: {MissionData_War: {targetIdList: [Mule], killsRequired: 1}}"});
    PlayerPlane()->healthHandler->godMode = true;
    StepUntil([] { return Labels() == 1; });
    const std::vector<Aircraft*> mules = Enemies();
    // Killed without damage info, so nobody gets the kill: the mission stays open and the label
    // passes to another Mule.
    mules.front()->healthHandler->KillIt(nullptr, true);
    Step(2);
    EXPECT_EQ(Labels(), 0) << "whoever did it";
    StepUntil([] { return Labels() == 1; });
    ShootDown(mules.back());
    Step(2);
    EXPECT_EQ(Outcome(), MissionState::Succeeded);
    EXPECT_EQ(Labels(), 0) << "nobody is a target any more";
}

} // namespace
