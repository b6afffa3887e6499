#include "frontend/demo/DemoMainMenuController.h"

#include "core/update/UpdateManager.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/CanvasGroup.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "flow/startup/StartupScene.h"
#include "frontend/demo/DemoPromoManager.h"
#include "frontend/demo/DemoScreens.h"
#include "frontend/widgets/MenuElement.h"
#include "input/InputMaster.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/pads/GamePadController.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/SaveProfile.h"

namespace Vask {

FIELDS(DemoMainMenuController, UpdateBaseMono, demoLevelGuid, aircraftGuid, splashManager, menuManager, difficultyManager, promoManager,
       backgroundManager, fadeGroup, audioListener)

void DemoMainMenuController::OnCreate() {
    Singleton::OnCreate();
    Ref global = GlobalController::Instance();
    if (Instance() != this || !global || !splashManager) return;
    fadeGroup->alpha = 0;
    StartupScene::sBackToSplash = false;
    global->startFromMainMenu = true;
    global->m_MenuLoadingStarted = false;
    comesFromLevel = !std::exchange(global->StartWithSplashMenu, false);
    if (Ref updates = UpdateManager::Instance()) updates->Initialize();
    InitializeScreens();
    global->SwitchGameState(GameState::MAIN_MENU);      // after the set-up: otherwise closed screens show their button prompts
}

void DemoMainMenuController::OnTeardown() {
    playerInfo.reset();
    Singleton::OnTeardown();
}

void DemoMainMenuController::InitializeScreens() {
    if (std::exchange(screensInitialized, true)) return;
    backgroundManager->Initialize(false, nullptr);
    backgroundManager->TransitionOut({});
    playerInfo = std::make_unique<PlayerInfo>(nullptr, 1);
    splashManager->Initialize(playerInfo.get(), false, nullptr);
    splashManager->TransitionOut({});
    for (CanvasManager* screen : {static_cast<CanvasManager*>(menuManager.Get()), static_cast<CanvasManager*>(difficultyManager.Get()),
                                  static_cast<CanvasManager*>(promoManager.Get())}) {
        try {
            screen->Initialize(false, nullptr);
        } catch (const std::invalid_argument& problem) {
            engine::LogError(problem.what());       // only logged, because the demo can be played without the promotion
        }
        screen->TransitionOut({});
    }
}

// Opens the menu after a level. When the game starts, StartupScene does so.
void DemoMainMenuController::Tick() {
    Ref loading = LoadingScreen::Instance();
    if (!MenuStarted && comesFromLevel && loading && !loading->IsLoadingScreenActive()) StartMainMenu();
    if (playerInfo) ReplaceLostPad();
}

// Gives the player another pad if theirs is lost, because without one the menu takes no input.
void DemoMainMenuController::ReplaceLostPad() {
    const GamePadController& pads = *InputMaster::Instance()->gamePadController;
    const PlayerInfo::Pad own = playerInfo->Device();
    if (!own || pads.GetGamePad(own->Index()) == own) return;
    for (const PlayerInfo::Pad& pad : pads.GetUnusedGamePads()) return playerInfo->ChangeDevice(pad);
}

void DemoMainMenuController::StartMainMenu() {
    fadeGroup->alpha = 1;
    if (GlobalController::Instance()->openPromoScreen && promoManager->IsUsable()) ShowPromo();
    else splashManager->TransitionIn(true);
    MenuStarted = true;

    // Prepares the profile for the demo: no skills are learned, and there are as many coins as the player level has earned.
    SaveProfile& profile = *CurrentProfile();
    for (WingmanSaveData& pilot : profile.wingmanSaveData)
        for (SkillSaveData& skill : pilot.wingmanSkillsSaveData) skill.skillUnlocked = false;
    constexpr int allCoins = 99;
    if (!profile.campaignSaveData.empty()) {
        CampaignSaveData& campaign = *profile.campaignSaveData.front();
        for (LevelSaveData& level : campaign.levelSaveData) level.hiddenUpgradeCoinsFound = allCoins;
        // When the save was loaded, the coins that players find hidden in levels were added, too. The demo does not give them.
        campaign.upgradeCoins = campaign.playerLevel + 2;
    }
    // Keeps the lesson on player levels from appearing, because it points to the skills, which the demo lacks.
    if (std::ranges::count(profile.shownTutorialBoxes, TutorialType::STELMAR_LEVEL) == 0)
        profile.shownTutorialBoxes.push_back(TutorialType::STELMAR_LEVEL);
}

// ---- from screen to screen

void DemoMainMenuController::ShowPromo() {
    backgroundManager->TransitionIn(true);
    Ref global = GlobalController::Instance();
    const auto& first = global->players[0];
    playerInfo = std::make_unique<PlayerInfo>(first ? first->gamepadDevice : nullptr, 1);
    playerInfo->SetCharacter(WINGMAN_NAME::DORRAN_QUILL);
    splashManager->playerInfo = playerInfo.get();
    global->ResetRegisteredPlayers();
    promoManager->TransitionIn(true);
}

void DemoMainMenuController::SplashScreenFinished() {
    OpenNextScreen(DemoMenuState::MENU, splashManager.Get());
    backgroundManager->TransitionIn(true);
}

CanvasManager* DemoMainMenuController::ScreenOf(DemoMenuState state) const {
    switch (state) {
        case DemoMenuState::SPLASH: return splashManager.Get();
        case DemoMenuState::MENU: return menuManager.Get();
        case DemoMenuState::DIFFICULTY: return difficultyManager.Get();
        case DemoMenuState::PROMO: return promoManager->IsUsable() ? promoManager.Get() : nullptr;
    }
    return nullptr;
}

void DemoMainMenuController::OpenNextScreen(DemoMenuState state, CanvasManager* currentlyOpen) {
    if (CanvasManager* target = ScreenOf(state)) Start(OpenNextScreenAfterTransition(currentlyOpen, target));
}

Routine DemoMainMenuController::OpenNextScreenAfterTransition(Ref<CanvasManager> current, Ref<CanvasManager> target) {
    current->TransitionOut({});
    while (current->FirstElement() && current->FirstElement()->m_TransitionActive) co_await NextFrame();
    target->TransitionIn(true);
}

// ---- into the level

std::vector<int> DemoMainMenuController::GetDifficultyLiveCount() { return GlobalController::Instance()->demoDifficultyLives; }

void DemoMainMenuController::StartDemoLevel() {
    GeneratePlayerInput();
    Ref global = GlobalController::Instance();
    global->openPromoScreen = true;                 // for the menu that opens after the level
    global->levelToLoadGuid = demoLevelGuid;
    LoadingScreen::Instance()->Initialize({}, false);
}

void DemoMainMenuController::GeneratePlayerInput() {
    if (std::exchange(levelStarted, true)) return;
    Ref global = GlobalController::Instance();
    global->ResetRegisteredPlayers();
    std::shared_ptr<PlayerInput> input = playerInfo->GeneratePlayerInput();
    if (!input) input = std::make_shared<PlayerInput>(-1);
    global->AddPlayer(input, playerInfo->m_PlayerNumber, playerInfo->m_Character, aircraftGuid, playerInfo->Device());
    playerInfo->ClearAllEvents();
}

} // namespace Vask
