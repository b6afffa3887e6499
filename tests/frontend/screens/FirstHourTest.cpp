/*
 * Drives the menus and levels with simulated touches, keys and pads, and checks that medals,
 * coins, unlocks and aircraft survive in the save. The fixture's helpers form one path: take off
 * from the map, force the mission to succeed, leave through the menu popup, then visit other
 * screens. To see what a restart would find, a forked copy of the process closes the game, or the
 * file already on disk is read as it stands. The saved and the live profile are then reduced to
 * the same tuple and compared. The helpers depend on the screen that is open, so their order in a
 * test matters.
 */
#include "core/types/SkillLabel.h"
#include "database/levels/LevelData.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "flow/game/GlobalController.h"
#include "frontend/popups/YesNoButtons.h"
#include "frontend/screens/aircraft/MenuAircraftButton.h"
#include "frontend/screens/cloud/CloudSaveScreenManager.h"
#include "frontend/screens/cloud/CloudSaveViews.h"
#include "frontend/screens/skills/MenuSkillButton.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuClickButton.h"
#include "input/Player.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "save/profile/SaveText.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"
#include "save/statistics/RunStatisticsManager.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSkill.h"
#include "skills/pilot/PilotSystem.h"
#include "support/game/PausedLevel.h"

#include <sys/wait.h>
#include <unistd.h>

using namespace Vask;
using enum WINGMAN_NAME;

namespace {

/// A new player goes through the real screens. Only the fighting is cut short.
class FirstHour : public PausedLevel {
protected:
    static CampaignSaveData& Career() { return *Profile().campaignSaveData[0]; }
    // Reads the first current pilot, so a level has to be entered before this is called.
    static int SkillsInTheAir() { return int(PilotSystem::Instance()->GetCurrentPilots().front()->GetSkills().size()); }

    void TakeOff() {
        Click(Widget("LevelMap/Briefing/Start"));
        EnterLevel();
        StepUntil(GameState::GAMEPLAY, 90);
    }
    void FinishWith(int medals) {
        // The assignment on the right runs first, so the level's count and the career total get
        // the same medals. With 400, the level holds 400 and the career grows by 400.
        Career().collectedMedals += Game()->collectedLevelMedals = medals;
        // The mission has to be marked before the end event runs, so that the event meets a
        // mission that has succeeded.
        Game()->missionManager->currentMission->state = MissionState::Succeeded;
        RunEvent("EventData_LevelEnd: {}");
    }
    void WinWith(int medals) {
        FinishWith(medals);
        // Touches a corner on every 60th frame instead of waiting passively, until the popup menu
        // is up. Tests that want to watch the results at their own pace call FinishWith instead.
        StepUntil([&] {
            if (engine::Time::frameCount % 60 == 0) Touch({1900, 10});
            return Menu().popupIsActive;
        }, 60);
        Rest();
    }
    void BackToTheMap() {
        Choose(PauseTagType::BACK_TO_MENU);
        // The question comes up only in some cases, so its button is tapped only while a level
        // still exists and the popup is active. The checks stand in this order because the popup
        // is looked up last.
        if (State() != GameState::MAIN_MENU && Game() && Popups().popup_BackToMenu->popupIsActive) Tap(*Popups().popup_BackToMenu->object->Find("Box/Buttons/Yes"));
        StepUntil([&] { return MainMenuController::Instance() && Hub().IsAtRest() && OpenScreens() == "LevelMap"; }, 60);
    }
    /// Learns the skill, and returns its price.
    int Learn(SkillScreenManager& screen, SkillLabel skill) {
        // The same node is tapped twice before it has to be UPGRADED. Callers keep the returned
        // price, because the coin checks subtract it.
        const MenuSkillButton& node = *screen.GetMenuSkillButton(skill, 1);
        for (int tap = 0; tap < 2; ++tap) Use(Device::Finger, *node.object);
        EXPECT_EQ(node.ButtonSkillState(), SkillState::UPGRADED);
        return node.SkillInfo->skillCosts;
    }
    void GoTo(std::string_view tag) {
        // Tags are clicked with no screen open, so an open screen is left first. With none open,
        // the step back is skipped.
        if (!OpenScreens().empty()) Click(BackButton());
        Click(TagOf(tag));
    }
    void UseCloud(const char* slot) {
        // Steps back until the splash menu is reached, from where the cloud tag is clicked. The
        // limit of four ends the loop even if the splash menu never comes.
        for (int back = 0; back < 4 && Hub().m_CurrentMenuType != MenuType::SPLASH; ++back) Push(Device::Keys, Control::Back);
        Click(TagOf("CloudSave"));
        Click(Widget(std::string("CloudSave/Panel/") + slot + "/Button"));
        Click(*Screen<CloudSaveScreenManager>("CloudSave").popup->buttons->m_ConfirmButton->object);
    }
};

/// Returns the save that the next start would find if the game were killed now, or its window closed.
std::shared_ptr<SaveProfile> NextStart(bool isKilled) {
    const std::string folder = engine::DataFolder() + (isKilled ? "" : "/closed");
    // The child gets its own copy of the memory, so quitting there changes neither the running
    // game nor its profile. It writes to its own folder, which keeps the test's save file as it
    // was. A kill runs no quit code, so nothing is forked.
    const pid_t closing = isKilled ? -1 : ::fork();
    if (closing == 0) {
        engine::SetDataFolder(folder);
        engine::Application::Quit();
        engine::Application::RunQuitCallbacks();
        ::_exit(0);
    }
    // The child has to end before its file is read, or the save might be absent or half written.
    if (!isKilled) ::waitpid(closing, nullptr, 0);
    std::string reason;
    return FromSaveText(engine::ReadFile(folder + "/ryvex_savegame_0.ryvex").value_or(""), reason);
}

// Gathers the values that must not get lost into one comparable tuple. Achievements enter as the
// number that have any progress, so growth in one that was already begun goes unnoticed.
auto Standing(const SaveProfile& profile) {
    const CampaignSaveData& career = *profile.campaignSaveData[0];
    return std::tuple(career.collectedMedals, career.playerLevel, career.upgradeCoins, career.levelSaveData[1].highScore, career.levelSaveData[1].curHighestDifficulty,
                      career.levelSaveData[2].isUnlocked, profile.wingmanSaveData[0].wingmanAircraftID, profile.statistics.TotalMedalCount,
                      std::ranges::count_if(profile.achievements, [](const auto& one) { return one.Progress > 0; }));
}

TEST_F(FirstHour, WhoeverClosesTheGameDuringTheLastWordsWinsAsMuchAsWhoeverStays) {
    Open({.level = "LEVEL_ALLIES_01_01", .timeline = R"(
        - elements: [{wave: Dart, way: Dive, until: 0}]
        - elements: [{EventData_ShowHUD: {}, delay: 3}]
        - elements: [EventData_LevelEnd: ])"});
    Game()->missionManager->currentMission->state = MissionState::Succeeded;
    // Gives the run a score, so that the win also has a high score to carry into the save.
    Game()->runStatisticsManager->IncreaseValue(RunStatisticsValues::Score, 900);
    StepUntil([this] { return !Enemies().empty(); });
    // While an enemy lives, closing must not grant the win, even though the mission is already
    // marked as succeeded.
    EXPECT_EQ(Standing(*NextStart(false)), Standing(Profile())) << "an enemy is left";
    KillEnemies();
    StepUntil([this] { return Game()->levelExecutionManager->IsFightOver(); });
    const std::shared_ptr<SaveProfile> closed = NextStart(false);
    // The child has credited the win, but the running game has not yet. The two become equal at
    // the results screen.
    EXPECT_NE(Standing(*closed), Standing(Profile()));
    StepUntil(GameState::RESULTS_SCREEN);
    EXPECT_EQ(Standing(*closed), Standing(Profile()));
}

TEST_F(FirstHour, WheneverTheGameIsClosedOrKilledNothingIsLost) {
    OpenMenu({.screen = "LevelMap"});
    const int startCoins = Career().upgradeCoins, startLevel = Career().playerLevel;
    int spent = 0, moments = 0;
    const auto look = [&] {
        // The killed case reads only what is on disk, so a change has to be written within these
        // four frames.
        Step(4);
        for (const bool isKilled : {true, false}) {
            const std::shared_ptr<SaveProfile> next = NextStart(isKilled);
            ASSERT_TRUE(next);
            EXPECT_EQ(Standing(*next), Standing(Profile())) << (isKilled ? "killed" : "closed") << " at moment " << moments;
            // Each player level gained brings one coin. Starting with 0 coins at level 1, a save
            // at level 3 with 1 coin spent must hold 0 + 3 - 1 - 1 = 1.
            EXPECT_EQ(next->campaignSaveData[0]->upgradeCoins, startCoins + next->campaignSaveData[0]->playerLevel - startLevel - spent);
        }
        ++moments;
    };

    TakeOff();
    FinishWith(400);
    StepUntil([] { return Career().levelSaveData[2].isUnlocked; });
    // Samples the results about every 1.5 seconds until the menu appears. The count checked below
    // proves that the loop really looked at several stages.
    for (; !Menu().popupIsActive; StepSeconds(1.5f)) look();
    EXPECT_GT(moments, 8);
    EXPECT_GT(Career().playerLevel, startLevel);
    Rest();
    BackToTheMap();
    look();
    GoTo("Skills");
    spent = Learn(Screen<SkillScreenManager>("Skills"), SkillLabel::DAMAGE_BOOST);
    look();
    GoTo("Hangar");
    Click(*Widget("Hangar/Panel/Grid/Buttons").Child(2));
    look();
}

TEST_F(FirstHour, CoinsAndUnlocksAddUp) {
    OpenMenu({.screen = "LevelMap", .prepare = [](SaveProfile& profile) { profile.shownTutorialBoxes = {TutorialType::POWER_UP, TutorialType::STELMAR_LEVEL}; }});
    const int startCoins = Career().upgradeCoins, startLevel = Career().playerLevel;
    // Works from the current level at each call, so it stays right after later wins.
    const auto earned = [&] { return startCoins + Career().playerLevel - startLevel; };

    // A level, with one skill learned in its pause and another at its end.
    TakeOff();
    const int skillsAtFirst = SkillsInTheAir();
    Pause();
    Choose(PauseTagType::SKILL_SCREEN);
    int spent = Learn(*Column().m_SkillManager.Get(), SkillLabel::DAMAGE_BOOST);
    // The first step back leaves the skills, the second leaves the pause.
    Use(Device::Keys, Control::Back);
    Use(Device::Keys, Control::Back);
    ASSERT_EQ(State(), GameState::GAMEPLAY);
    WinWith(180);
    EXPECT_GT(Career().playerLevel, startLevel);
    Choose(PauseTagType::SKILL_SCREEN);
    spent += Learn(*Column().m_SkillManager.Get(), SkillLabel::HEALTH_BOOST);
    Use(Device::Keys, Control::Back);
    BackToTheMap();
    EXPECT_EQ(Career().upgradeCoins, earned() - spent);

    // The player forgets the skills, learns one of them again, and takes another aircraft. A second player joins with a pad.
    GoTo("Skills");
    Use(Device::Finger, Widget("Skills/Panel/Reset"));
    Use(Device::Finger, Widget("Skills/Question/Box/Buttons/Yes"));
    Rest();
    EXPECT_EQ(Career().upgradeCoins, earned());
    // Assigned, not added: the reset has refunded both earlier skills, so this price is the only
    // one left to subtract.
    spent = Learn(Screen<SkillScreenManager>("Skills"), SkillLabel::HEALTH_BOOST);
    GoTo("Hangar");
    const engine::SceneObject& cell = *Widget("Hangar/Panel/Grid/Buttons").Child(2);
    const std::string aircraft = cell.Get<MenuAircraftButton>()->m_AircraftID;
    Click(cell);
    Click(BackButton());
    UseCloud("Local");
    const auto standing = [] {
        return std::tuple(Career().upgradeCoins, Career().playerLevel, Career().collectedMedals,
                          UserProfileController::Instance()->GetLevelLockState(1, 3, CampaignFaction::ALLIES),
                          UserProfileController::Instance()->GetAircraftIDByWingman(DORRAN_QUILL));
    };
    // Taken right after the upload, as the state that the download at the end has to bring back.
    const auto uploaded = standing();
    Push(Device::Keys, Control::Back);
    Click(TagOf("T_TAG_PLAY"));
    Push(Device::Keys, Control::Confirm);
    MovePad(engine::PadControl::A, 0, 1);
    GoTo("CoOp");
    Push(Device::Pad, Control::Confirm, 1);
    GoTo("LevelMap");

    // The level has this skill, this aircraft and the second player.
    TakeOff();
    Ref global = GlobalController::Instance();
    EXPECT_EQ(Game()->currentLevelData->DBItemName, "LEVEL_ALLIES_01_02");
    EXPECT_EQ(global->RegisteredPlayerCount, 2);
    EXPECT_EQ(global->players[0]->aircraftGUID, aircraft);
    // Two skills were learned before, but the reset leaves just the one learned since, hence plus
    // one.
    EXPECT_EQ(SkillsInTheAir(), skillsAtFirst + 1);
    WinWith(300);
    BackToTheMap();
    EXPECT_EQ(Hub().GetPlayerInfoForPlayer(2)->m_Character, HARLAN_ASHVALE) << "the friend stays";
    EXPECT_EQ(Career().upgradeCoins, earned() - spent);
    // The second win must have changed something, or the comparison after the download would prove
    // nothing.
    EXPECT_NE(standing(), uploaded);

    // The player gets the uploaded save back from the cloud, and the game starts anew with it.
    Ref hub = MainMenuController::Instance();
    UseCloud("Remote");
    StepUntil([&] {
        Press(engine::Key::Return);
        return !hub && MainMenuController::Instance() && MainMenuController::Profile();
    }, 60);
    EXPECT_EQ(standing(), uploaded);
}

} // namespace
