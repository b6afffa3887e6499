/*
 * Lets a random player press for a while and then checks that a calm player can still reach a
 * flight from wherever that ended. Each round plays 100 to 1200 random frames, then Fly makes one
 * sensible press at a time until IsFlying holds, and LeadTo brings the game into one of five
 * situations from which the next round starts. Only the random frames count towards the length of
 * the test.
 */
#include "support/game/RandomPlayer.h"

#include "core/time/VaskTime.h"
#include "engine/base/Application.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/screens/levels/LevelScreenManager.h"
#include "frontend/screens/levels/MenuLevelButton.h"
#include "frontend/screens/levels/MenuLevelSelector.h"
#include "input/menus/MenuStack.h"
#include "save/profile/SaveProfile.h"
#include "support/game/PausedLevel.h"
#include "units/aircraft/PlayerAircraft.h"

using namespace Vask;
using engine::Key;

namespace {

class RandomPlayerTest : public PausedLevel {
protected:
    void OpenFirstMenu() {
        OpenMenu({.screen = "Title", .prepare = [](SaveProfile& profile) {
            profile.campaignSaveData[0]->prologPlayed = true;
            profile.selectedDifficultyAlly = GameDifficulty::EASY;
        }});
    }

    bool IsFlying() const {
        return (State() == GameState::GAMEPLAY || State() == GameState::CUTSCENE) && !VaskTime::isPaused && !LoadingScreen::Instance()->IsLoadingScreenActive();
    }

    // Describes the situation for the message of Fly, with the flags that can keep a press from
    // having an effect.
    std::string Place() const {
        std::string place = engine::ToText(State(), MenuStack::IsInputHeld() ? ", input is held" : "", VaskTime::isPaused ? ", paused" : "");
        if (State() == GameState::MAIN_MENU) place += engine::ToText(", ", Hub().m_CurrentMenuType, " ", OpenScreens(), Hub().IsCovered() ? ", covered" : "", Hub().IsAtRest() ? "" : ", not at rest");
        return place;
    }

    /// Makes the next press of a player who only wants to get into a level and fly.
    void PressCalmly() {
        const GameState state = State();
        if (state == GameState::MAIN_MENU && !LoadingScreen::Instance()->IsLoadingScreenActive()) return PressCalmlyInMenu();
        Touch(engine::Vec2(1));         // closes a loading screen, a storybook or the ranking of the squad
        if (!Game() || state == GameState::GAMEPLAY || state == GameState::CUTSCENE) return;
        // In the pause menu Escape leads back into the flight. On the end screen the selection
        // goes up to the first entry, which is then confirmed.
        if (!Menu().m_ShowEndScreen || !Column().IsInSelection()) Press(Key::Escape);
        else Press(Column().CurSelected() == 0 ? Key::Return : Key::UpArrow);
    }

    void PressCalmlyInMenu() {
        const MainMenuController& hub = Hub();
        const std::string open = OpenScreens();
        const bool isInColumn = open.empty() && hub.m_CurrentMenuType != MenuType::HELP && !hub.IsInHighscoreScreen();
        if (open == "LevelMap") return PressCalmlyOnMap();
        // The order of the cases matters: the title ignores the keys and needs a touch, and only a
        // column without an open screen can be walked with the arrows.
        if (hub.m_PreSplash) Touch(engine::Vec2(1));
        else if (hub.IsInDifficultyScreen() || open == "Campaign") Press(Key::Return);
        else if (isInColumn) Press(hub.m_CurSelectedTag == 0 ? Key::Return : Key::UpArrow);
        else Press(Key::Escape);
    }

    // Starts the selected level. If it is locked, selects the level before it, or the previous chapter if it is the first level.
    void PressCalmlyOnMap() {
        const LevelScreenManager& map = Screen<LevelScreenManager>("LevelMap");
        const MenuLevelButton* level = map.Selector() ? map.Selector()->CurSelectedButton() : nullptr;
        // A locked level 3 leads to a step left onto level 2, a locked level 1 to the previous
        // chapter. With nothing selected the chapter changes too.
        if (level && level->SaveData()->isUnlocked) Press(Key::Return);
        else Press(level && level->Level().LevelNumber > 1 ? Key::LeftArrow : Key::Q);
    }

    void Fly() {
        RandomPlayer::Rest();
        for (int presses = 0; !IsFlying(); ++presses) {
            // Each press gets 30 frames, so this gives up after about 6000. It throws because a
            // fatal assertion would only leave this helper and let the test go on.
            if (presses > 200) throw std::runtime_error("locked in " + Place());
            PressCalmly();
            Step(30);
        }
    }

    // Expects a running level, as Fly has just left it. The cases leave the level, pause it, end
    // it, lose it or switch to a story.
    void LeadTo(int place) {
        switch (place) {
        case 0: return Leave();
        case 1: return Press(Key::Escape);
        case 2: return RunEvent("EventData_LevelEnd: {}");
        case 3:
            // Without extra lives the loss of the aircraft is final.
            Game()->availablePlayerExtraLives = 0;
            return Kill(PlayerPlane());
        default: GlobalController::Instance()->LoadStorybookScene("Storybook_Scenarios/Allies_1");
        }
    }
};

} // namespace

// For a long run, set the environment variable MONKEY_FRAMES to 100000.
TEST_F(RandomPlayerTest, WhateverSomebodyPressesACalmPlayerStillFlies) {
    const char* wanted = std::getenv("MONKEY_FRAMES");
    RandomPlayer player(3);
    OpenFirstMenu();
    // A round that has begun is played to its end, so the total may exceed the wanted number of
    // frames.
    for (int round = 0, left = wanted ? std::atoi(wanted) : 4000; left > 0; ++round) {
        SCOPED_TRACE(round);
        for (int frames = player.chance.Int(100, 1200); frames > 0 && !engine::Application::QuitRequested(); --frames, --left) {
            player.Play();
            Step();
        }
        if (engine::Application::QuitRequested()) OpenFirstMenu();
        Fly();
        LeadTo(round % 5);
    }
}
