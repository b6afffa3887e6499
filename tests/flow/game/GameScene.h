/*
 * Gives tests of a running level a common start: Begin opens a battle and then fills the pointers
 * that the tests work with. They are null until Begin has run, and they do not own what they point
 * to.
 */
#pragma once

#include "database/levels/LevelData.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/results/IngameScreenManager.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "level/timeline/LevelExecutionManager.h"
#include "save/profile/UserProfile.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

/// A BattleTest with pointers to the GameController and to the managers that it works with. Player 1 touches the
/// screen, the others have pads.
class GameScene : public BattleTest {
protected:
    // The lives are set after the battle is open, since `game` is null before that. They replace
    // whatever the setup of the run had given, even with the default of 0.
    void Begin(int players, int extraLives = 0) {
        Begin(BattlePlan{.players = players});
        game->availablePlayerExtraLives = extraLives;
    }
    // Leaves the extra lives as the opened battle set them.
    void Begin(BattlePlan plan) {
        Open(std::move(plan));
        game = Game();
        // The instances are looked up after Open, which brings the scene that holds them.
        global = Vask::GlobalController::Instance().Get();
        user = Vask::UserProfile::Instance().Get();
        wingmen = Vask::WingmanManager::Instance().Get();
        camera = Vask::CameraSystem::Instance().Get();
        effects = Vask::ScreenEffects::Instance().Get();
    }

    Vask::GameController* game = nullptr;
    Vask::GlobalController* global = nullptr;
    Vask::UserProfile* user = nullptr;
    Vask::WingmanManager* wingmen = nullptr;
    Vask::CameraSystem* camera = nullptr;
    Vask::ScreenEffects* effects = nullptr;
};
