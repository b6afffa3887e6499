#pragma once

#include "core/update/UpdateManager.h"
#include "database/levels/LevelData.h"
#include "engine/base/Files.h"
#include "support/game/TestResources.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/options/Popup_Options.h"
#include "frontend/popups/BackToMenuPopup.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/results/IngameScreenManager.h"
#include "input/InputMaster.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "level/timeline/LevelExecutionManager.h"
#include "save/profile/UserProfile.h"
#include "support/SceneTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

/// A level that was started from the menu, as far as its level controller goes. Player 1 touches, the others have pads.
class GameScene : public SceneTest {
protected:
    GameScene() {
        OpenResources({});
        user->selectedProfile = std::make_shared<Vask::SaveProfile>();
        user->selectedProfile->currentCampaign = std::make_shared<Vask::CampaignSaveData>();
        global->startFromMainMenu = global->m_MapIsLoaded = true;
    }
    ~GameScene() override { engine::RemovePath(engine::DataFolder()); }

    /// The level controller, with its fields set before its creation.
    Vask::GameController* MakeGame() {
        engine::SceneObject* object = Make("GameController");
        object->SetActive(false);
        auto* made = object->Add<Vask::GameController>();
        made->activeBattleParticipants = Make<Vask::ActiveBattleParticipants>();
        made->levelExecutionManager = Make<Vask::LevelExecutionManager>();
        made->popupManager = Make<Vask::PopupManager>();
        made->popupManager->popup_PauseMenu = Make<Vask::Popup_PauseMenu>();
        made->popupManager->popup_Options = Make<Vask::Popup_Options>();
        made->popupManager->popup_BackToMenu = Make<Vask::BackToMenuPopup>();
        object->SetActive(true);
        return made;
    }

    /// Up to the moment in which the players may fly.
    void Begin(int players, int extraLives = 0) {
        using namespace Vask;
        constexpr WINGMAN_NAME pilots[] = {WINGMAN_NAME::DORRAN_QUILL, WINGMAN_NAME::HARLAN_ASHVALE, WINGMAN_NAME::IVRA_TELFORD,
                                           WINGMAN_NAME::TAMSIN_LARKIN};
        for (int i = 0; i < players; ++i)
            global->AddPlayer(std::make_shared<PlayerInput>(i == 0 ? PlayerInput::AnyUnusedPad : i), i + 1, pilots[i], "", nullptr);
        user->playerLives = extraLives;
        game = MakeGame();
        game->Start(game->InitializeAsync(&level));
        for (int frame = 0; frame < 100 && !game->isInitialized; ++frame) Step();
        ASSERT_TRUE(game->isInitialized);
        global->SwitchGameState(GameState::GAMEPLAY);
        for (const auto& aircraft : game->activeBattleParticipants->activePlayers) aircraft->object->SetActive(true);
        Step();
    }
    Vask::PlayerAircraft* Aircraft(int player) const { return global->players[std::size_t(player)]->aircraft.Get(); }

    Vask::GlobalController* global = Make<Vask::GlobalController>();
    Vask::UserProfile* user = Make<Vask::UserProfile>();
    Vask::InputMaster* input = Make<Vask::InputMaster>();
    Vask::UpdateManager* updates = Make<Vask::UpdateManager>();
    Vask::WingmanManager* wingmen = Make<Vask::WingmanManager>();
    Vask::CameraSystem* camera = Make<Vask::CameraSystem>();
    Vask::ScreenEffects* effects = Make<Vask::ScreenEffects>();
    Vask::LevelData level;
    Vask::GameController* game = nullptr;
};
