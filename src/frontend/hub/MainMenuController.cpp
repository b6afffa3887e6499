/*
 * Drives the main menu by switching between menus, each built in two halves. The first half calls
 * PreInitializeInternal, which holds input, and sends away what was shown; WhenTagsHaveLeft then
 * waits for the old column to leave before it calls the second half, which creates the new tags
 * and ends in PostInitializeInternal, where input is released. Tick handles the title, the
 * difficulty screen and the column, while LateTick opens the screens requested through flags. Both
 * wait until m_StartTime has run below zero.
 */
#include "frontend/hub/MainMenuController.h"

#include "audio/MainMenuSoundHandler.h"
#include "content/DlcChangeManager.h"
#include "content/DLCUtil.h"
#include "content/platform/ReengagementScreen.h"
#include "core/update/UpdateManager.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/CanvasGroup.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/GlobalFadeOverlay.h"
#include "flow/loading/LoadingScreen.h"
#include "flow/startup/StartupScene.h"
#include "frontend/hub/BackgroundChanger.h"
#include "frontend/hub/ConsistentCanvasManager.h"
#include "frontend/hub/MenuAircraftFormationElement.h"
#include "frontend/screens/campaign/CampaignSelectionManager.h"
#include "frontend/screens/campaign/DifficultyScreenManager.h"
#include "frontend/screens/campaign/DlcPromoScreenManager.h"
#include "frontend/screens/coop/MultiplayerScreenManager.h"
#include "frontend/screens/levels/LevelScreenManager.h"
#include "frontend/screens/levels/MenuSecretIsland.h"
#include "frontend/skins/CampaignMenuSwapManager.h"
#include "frontend/widgets/MenuInput.h"
#include "frontend/widgets/MenuTag.h"
#include "input/InputMaster.h"
#include "input/menus/MenuStack.h"
#include "input/pads/GamePadController.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"

namespace Vask {

FIELDS(MainMenuController, UpdateBaseMono, m_GlobalFadeGroup, m_AudioListener, m_SplashCanvas, m_SplashBackgroundGroup, m_ConsistentCanvas,
       m_DifficultyCanvas, m_CampaignCanvas, m_DlcPromoScreen, m_FormationPanel, m_SecretIsland, m_MenuTagPrefab, m_JoypadPrefab,
       m_MenuTagsInSplash, m_MenuTagsInHelp, m_MenuTagsInHighscoreMenu, m_MenuTagsInDifficultyMenu, m_MenuTagsInGameMenu,
       m_NavigationButtonsInSplash, m_NavigationButtonsInGameMenu, m_NavigationButtonsInHelp, m_DifficultyNavButtons,
       m_DistanceBetweenMenuTags, m_MenuTagSelectionTime)

static constexpr int levelMapTag = 0, coOpTag = 1;

static void ShowMenuMap(bool show) {
    if (Ref background = BackgroundChanger::Instance()) background->ShowMap(show);
}

static bool IsMenuCovered() {
    Ref screen = LoadingScreen::Instance();
    return screen && screen->IsLoadingScreenActive();
}

void MainMenuController::OnCreate() {
    Singleton::OnCreate();
    Ref global = GlobalController::Instance();
    // A second hub, or one without the global controller or the shared canvas, stops here before
    // it changes any global state.
    if (Instance() != this || !global || !m_ConsistentCanvas) return;
    StartupScene::sBackToSplash = false;
    global->startFromMainMenu = true;
    global->m_MenuLoadingStarted = false;
    global->ResetFontSize();
    // Must be known before OpenFirstMenu, which falls back to the ALLIES campaign without it.
    IsDlcInstalled = DLCUtil::IsDLCInstalled(DLC::AXIS_DLC);
    OpenFirstMenu();
    // Cleared last, because OpenFirstMenu reads it to choose between the title and the other
    // menus.
    global->StartWithSplashMenu = false;
}

void MainMenuController::OpenFirstMenu() {
    Ref global = GlobalController::Instance();
    SaveProfile* profile = Profile();
    if (profile && profile->currentCampaign) m_chosenCampaign = profile->currentCampaign->campaign;
    // The inner assignment changes the hub and the profile together, so that they do not name
    // different campaigns.
    if (!IsDlcInstalled && m_chosenCampaign == CampaignFaction::AXIS) TakeCampaignOfProfile(m_chosenCampaign = CampaignFaction::ALLIES);
    global->selectedFaction = m_chosenCampaign;
    if (Ref skins = CampaignMenuSwapManager::Instance()) skins->SwapCampaign(m_chosenCampaign);

    if (global->StartWithSplashMenu || global->BackToSplash) {
        // The whole menu stays invisible, and IsReadyForInput refuses input, until StartMainMenu
        // sets the alpha to 1.
        if (global->StartWithSplashMenu) m_GlobalFadeGroup->alpha = 0;
        return InitializeSplashMenu(true);
    }
    // When the menu opens after a level, it skips the title, which would wait for a press.
    m_PreSplash = m_ShowSplash = false;
    // This path skips LeaveSplash, which otherwise lets clicks through to the widgets.
    if (m_SplashBackgroundGroup) m_SplashBackgroundGroup->blocksRays = false;
    if (global->GoToCampaignSelection) return InitializeCampaignMenu();
    ChangeCampaign(m_chosenCampaign);
    (global->RemoveAdditionalPlayers ? m_ShowCoOpScreen : m_ShowLevelSelection) = true;
    // Only the game menu is built here. LateTick opens the co-op screen or the level map,
    // whichever flag was just set, once m_StartTime has run out.
    InitializeGameMenu();
}

void MainMenuController::OnTeardown() {
    // The pad and input events do not belong to the hub, so a handler left in them could be called
    // after the hub is gone.
    GamePadController::GamePadConnected->Remove(this, &MainMenuController::TryRegisterFirstDevice);
    GamePadController::GamePadDisconnected->Remove(this, &MainMenuController::DisconnectionRequests);
    InputMaster::InputTypeChanged.Remove(this, &MainMenuController::OnInputTypeChanged);
    // Fired while the player slots still exist, so a listener can still look them up.
    OnDestroyMe();
    m_PlayerInfo.clear();
    Singleton::OnTeardown();
}

// ---- the title

void MainMenuController::StartMainMenu() {
    m_GlobalFadeGroup->alpha = 1;
    ShowSplashMenu();
}

void MainMenuController::ShowSplashMenu() {
    // Clearing the flag in the same step shows the title only once. OpenFirstMenu and
    // StartMainMenu can both get here during one start, and the second call then only sends the
    // shared canvas out.
    if (std::exchange(m_ShowSplash, false)) {
        m_SplashCanvas->TransitionIn(true);
        m_PreSplash = true;
    }
    m_ConsistentCanvas->TransitionOut({});
}

void MainMenuController::LeaveSplash() {
    m_PreSplash = false;
    // Starts a new pause of one second, which IsReadyForInput counts down, so the press that left
    // the title cannot also act on the column.
    m_StartTime = 1;
    m_SplashCanvas->TransitionOut({});
    if (m_SplashBackgroundGroup) m_SplashBackgroundGroup->blocksRays = false;
    // PostInitializeInternal left the shared canvas out while the title was waiting, so it has to
    // come in here. The delay lets the title finish its transition first.
    m_ConsistentCanvas->TransitionInDelayed(m_SplashCanvas->m_TransitionTime);
    m_ConsistentCanvas->ShowNavigationPanelDelayed(m_SplashCanvas->m_TransitionTime);
    MainMenuSoundHandler::PlayButtonConfirm();
    if (Ref music = MainMenuSoundHandler::Instance()) music->StartMainMenuTheme();
}

// ---- setting a menu up

void MainMenuController::PreInitializeInternal(MenuType type) {
    // Held until PostInitializeInternal releases it. A new menu's set-up must therefore reach that
    // function, or the menus stay without input.
    settingUp = MenuStack::HoldInput();
    // Comes before any use of the shared canvas below, which InitializeOnce sets up.
    if (!m_IsPreInitialized) InitializeOnce();
    m_CurrentMenuType = type;
    m_ConsistentCanvas->ChangeBackButtonText(type != MenuType::SPLASH);
}

void MainMenuController::InitializeOnce() {
    // A promo screen that throws std::invalid_argument is only logged, and the rest of the menu is
    // still set up. Other exceptions pass through.
    try {
        if (m_DlcPromoScreen) m_DlcPromoScreen->Initialize(false, nullptr);
    } catch (const std::invalid_argument& problem) {
        engine::LogError(problem.what());
    }
    ShowPortraits();
    GlobalController::Instance()->SwitchGameState(GameState::MAIN_MENU);
    if (Ref updates = UpdateManager::Instance()) updates->Initialize();
    // The guard on m_IsPreInitialized in the caller keeps this from being added a second time.
    if (Ref profiles = UserProfileController::Instance()) profiles->MedalsReset.Add(m_ConsistentCanvas, &ConsistentCanvasManager::UpdateXpBar);
    CreatePlayerSlots();

    // A tag's screen gets the tag that opens it, and is then sent out so that it does not show
    // yet. The list m_MenuTagsInDifficultyMenu is not among these, so a screen attached to a tag
    // there would not be set up here.
    for (const TagList* list : {&m_MenuTagsInSplash, &m_MenuTagsInGameMenu, &m_MenuTagsInHelp, &m_MenuTagsInHighscoreMenu}) {
        for (const MenuTagReference& tag : *list) {
            if (!tag.m_AssociatedCanvasManager) continue;
            tag.m_AssociatedCanvasManager->Initialize(false, &tag);
            tag.m_AssociatedCanvasManager->TransitionOut({});
        }
    }
    if (m_DifficultyCanvas) m_DifficultyCanvas->Initialize(false, nullptr);
    if (m_CampaignCanvas) m_CampaignCanvas->Initialize(false, nullptr);
    m_SplashCanvas->Initialize(false, nullptr);
    m_ConsistentCanvas->Initialize(false, nullptr);
    m_IsPreInitialized = true;
}

// The first tag stands for the whole column: if it is leaving, the build waits for its event,
// otherwise it runs at once. Since there is only one pending step, a second request made during
// the wait replaces the first, and only the latest menu is built.
void MainMenuController::WhenTagsHaveLeft(Step build) {
    pendingSetUp = build;
    MenuTag* first = m_MenuStates.empty() ? nullptr : m_MenuStates.front().Get();
    if (first && first->IsLeaving()) first->OnTransitionOutEnd.AddUnique(this, &MainMenuController::ContinueSetUp);
    else ContinueSetUp();
}

void MainMenuController::ContinueSetUp() {
    // Taken off first, so that a later departure of this tag does not call back here.
    if (!m_MenuStates.empty()) m_MenuStates.front()->OnTransitionOutEnd.Remove(this, &MainMenuController::ContinueSetUp);
    // The step is cleared before it runs, so it may ask for another menu itself without that
    // request being wiped out afterwards.
    if (const Step build = std::exchange(pendingSetUp, nullptr)) (this->*build)();
}

void MainMenuController::PostInitializeInternal(bool withConsistentMenuTags) {
    Ref profiles = UserProfileController::Instance();
    if (profiles && Profile() && m_chosenCampaign == CampaignFaction::ALLIES) {
        const LevelSaveData* island = profiles->GetLevelSaveData(1, 5, CampaignFaction::ALLIES);
        // An island that is unlocked but still marked as new is not shown here.
        if (island && island->isUnlocked && !island->newUnlocked) ToggleSecretIsland(true, true);
    }
    m_CurSelectedTag = 0;
    if (!m_MenuStates.empty()) m_MenuStates.front()->m_FirstTag = true;
    // While the title waits for its press, the canvas stays out, and LeaveSplash brings it in.
    if (!m_PreSplash) m_ConsistentCanvas->TransitionIn(withConsistentMenuTags);
    m_FullyInitialized = true;
    settingUp.Release();
    // Fired even though the device may not have changed, because the canvas that has just come in
    // needs the prompts for the current one. It must follow TransitionIn, where that canvas
    // subscribes.
    LastInputChanged(InputMaster::LastInputType());
}

// LeaveDifficultyMenu passes false, to return to the tags without going through the title again.
void MainMenuController::InitializeSplashMenu(bool withSplash) {
    PreInitializeInternal(MenuType::SPLASH);
    BackgroundChanger::ShowSky(false);
    if (withSplash) ShowSplashMenu();
    m_ConsistentCanvas->ChangeNavigationButtons(&m_NavigationButtonsInSplash);
    WhenTagsHaveLeft(&MainMenuController::InitializeSplashMenu2);
    ShowMenuMap(false);
}

void MainMenuController::InitializeSplashMenu2() {
    CreateMenuTags(m_MenuTagsInSplash);
    m_ConsistentCanvas->InitializePlayerStats();
    m_ConsistentCanvas->HideProfilePanel();
    FormationFlyOut();
    PostInitializeInternal(true);
}

void MainMenuController::InitializeGameMenu() {
    PreInitializeInternal(MenuType::GAME);
    if (Ref skins = CampaignMenuSwapManager::Instance()) skins->SwapCampaign(m_chosenCampaign);
    // Cleared before the second half can run, because PostInitializeInternal brings the shared
    // canvas in only if m_PreSplash is false.
    m_ShowSplash = m_PreSplash = false;
    m_SplashCanvas->TransitionOut({});
    m_ConsistentCanvas->TransitionOut({});
    m_ConsistentCanvas->ChangeNavigationButtons(&m_NavigationButtonsInGameMenu);
    WhenTagsHaveLeft(&MainMenuController::InitializeGameMenu2);
    // A direction still held from the last menu would otherwise move the selection in the new
    // column at once.
    SwallowPress();
    ShowMenuMap(true);
}

void MainMenuController::InitializeGameMenu2() {
    CreateMenuTags(m_MenuTagsInGameMenu);
    m_ConsistentCanvas->InitializePlayerStats();
    m_ConsistentCanvas->ShowProfilePanel();
    PostInitializeInternal(true);
    Start(FormationFlyInFrameDelay());
}

Routine MainMenuController::FormationFlyInFrameDelay() {
    co_await NextFrame();
    // The formation is changed before it is told to fly in, so that the flight starts with the new
    // one.
    if (m_FormationPanel) m_FormationPanel->ChangeFormation();
    FormationFlyIn();
}

void MainMenuController::InitializeHelpMenu() {
    PreInitializeInternal(MenuType::HELP);
    BackgroundChanger::ShowSky(true);
    m_ConsistentCanvas->TransitionOut({});
    m_ConsistentCanvas->ChangeNavigationButtons(&m_NavigationButtonsInHelp);
    WhenTagsHaveLeft(&MainMenuController::InitializeHelpMenu2);
    ShowMenuMap(false);
}

void MainMenuController::InitializeHelpMenu2() {
    CreateMenuTags(m_MenuTagsInHelp);
    PostInitializeInternal(true);
}

// Sets no navigation buttons itself, unlike the other menus.
void MainMenuController::InitializeHighscoreMenu() {
    PreInitializeInternal(MenuType::HIGHSCORE);
    m_ConsistentCanvas->TransitionOut({});
    WhenTagsHaveLeft(&MainMenuController::InitializeHighscoreMenu2);
    ShowMenuMap(true);
}

void MainMenuController::InitializeHighscoreMenu2() {
    CreateMenuTags(m_MenuTagsInHighscoreMenu);
    PostInitializeInternal(true);
}

void MainMenuController::InitializeDifficultyMenu() {
    PreInitializeInternal(MenuType::DIFFICULTY);
    m_ConsistentCanvas->TransitionOut({});
    WhenTagsHaveLeft(&MainMenuController::InitializeDifficultyMenu2);
    ShowMenuMap(false);
}

void MainMenuController::InitializeDifficultyMenu2() {
    m_DifficultyCanvas->m_CameFromStartup = true;
    // The posters of the difficulties show aircraft of the chosen side.
    CampaignMenuSwapManager::Dress(*m_DifficultyCanvas->object, m_chosenCampaign);
    ShowWithoutTags(*m_DifficultyCanvas);
}

void MainMenuController::InitializeCampaignMenu() {
    PreInitializeInternal(MenuType::CAMPAIGN);
    m_ConsistentCanvas->TransitionOut({});
    WhenTagsHaveLeft(&MainMenuController::InitializeCampaignMenu2);
    BackgroundChanger::ShowSky(true);
}

void MainMenuController::InitializeCampaignMenu2() { ShowWithoutTags(*m_CampaignCanvas); }

// The second half shared by the difficulty and campaign menus, which also share one tag list and
// one set of buttons. The false at the end brings the shared canvas in without its tags.
void MainMenuController::ShowWithoutTags(CanvasManager& screen) {
    CreateMenuTags(m_MenuTagsInDifficultyMenu);
    screen.TransitionIn(true);
    m_ConsistentCanvas->ChangeNavigationButtons(&m_DifficultyNavButtons);
    m_ConsistentCanvas->InitializePlayerStats();
    m_ConsistentCanvas->HideProfilePanel();
    PostInitializeInternal(false);
}

void MainMenuController::LeaveDifficultyMenu() {
    MainMenuSoundHandler::PlayButtonBack();
    m_DifficultyCanvas->TransitionOut({});
    // This changes m_CurrentMenuType at once, so the next Tick no longer takes the branch of the
    // difficulty screen and cannot leave it twice.
    InitializeSplashMenu(false);
    Start(FollowTheTags());
}

// Gives the main menu the look of the chosen side once the difficulty screen has closed. The tags of the splash menu have that
// look already, because they took it when they were created.
Routine MainMenuController::FollowTheTags() {
    while (m_DifficultyCanvas->IsInTransition()) co_await NextFrame();
    if (Ref skins = CampaignMenuSwapManager::Instance()) skins->SwapCampaign(m_chosenCampaign);
}

// ---- the screen that advertises the other campaign

bool MainMenuController::IsPromoOpen() const { return m_DlcPromoScreen && m_DlcPromoScreen->IsUp(); }

void MainMenuController::OpenPromoScreen() {
    // Without a usable promo screen nothing changes, so the campaign screen stays open.
    if (!m_DlcPromoScreen || !m_DlcPromoScreen->IsUsable()) return;
    m_CampaignCanvas->TransitionOut({});
    m_DlcPromoScreen->TransitionIn(true);
    m_ConsistentCanvas->ChangeBackButtonText(false);        // hides the Back button, because that screen has its own
}

void MainMenuController::ClosePromoScreen() {
    // Refused while a screen still moves, so that a quick second press does not interrupt the
    // exchange of the two screens.
    if (!IsPromoOpen() || IsCanvasInTransition()) return;
    m_DlcPromoScreen->TransitionOut({});
    m_CampaignCanvas->TransitionIn(true);
    // Brings the Back button back if the keyboard was used last, and otherwise leaves it off.
    m_ConsistentCanvas->OnLastInputChanged(InputMaster::LastInputType());
}

// ---- every frame

void MainMenuController::NoteTransition(CanvasManager& screen, bool inTransition) {
    // Removes the screen's old entry as well as destroyed screens, so a start that is reported
    // twice still leaves one entry, and one report of the end clears it.
    std::erase_if(screensInTransition, [&](const Ref<CanvasManager>& other) { return !other || other == &screen; });
    if (inTransition) screensInTransition.push_back(&screen);
}

bool MainMenuController::IsCanvasInTransition() const {
    // Entries that are gone or switched off do not count. A screen disabled in the middle of its
    // transition would otherwise block the menu for as long as it stayed listed.
    return std::ranges::any_of(screensInTransition, [](const Ref<CanvasManager>& screen) { return screen && screen->IsOn(); });
}

bool MainMenuController::IsCovered() const {
    const MenuTag* open = GetOpenMenuTag();
    // With a tag open, its screen must be on top of the stack; with none open, the stack must be
    // empty. A stack that has changed also counts as covered, so that one press does not act on
    // two layers.
    return MenuStack::HasChanged() || !(open ? open->m_AssociatedCanvasManager->IsOnTop() : MenuStack::IsEmpty());
}

bool MainMenuController::IsInCampaignSelection() const { return m_CampaignCanvas && m_CampaignCanvas->IsUp(); }

bool MainMenuController::IsAtRest() const {
    return m_FullyInitialized && m_GlobalFadeGroup->alpha >= 0.99f && m_StartTime < 0 && !BlockBackButton() && !pendingSetUp && !selecting &&
           !m_ShowLevelSelection && !MenuStack::IsInputHeld() && !IsMenuCovered() &&
           !GlobalController::Instance()->globalFadeOverlay->IsFadedIn(true);
}

// Not a plain query: it also counts m_StartTime down, so it must be called just once a frame.
// Starting from 1 with frames of 0.3 seconds, the time goes 0.7, 0.4, 0.1, -0.2, and the fifth
// call is the first to return true. The countdown stands still while one of the conditions in the
// first check blocks.
bool MainMenuController::IsReadyForInput() {
    if (ReengagementScreen::IsOpen() || !m_FullyInitialized || m_GlobalFadeGroup->alpha < 0.99f || (m_PreSplash && m_SplashCanvas->IsInTransition())) return false;
    if (m_StartTime < 0) return true;
    m_StartTime -= engine::Time::deltaTime;
    return false;
}

void MainMenuController::Tick() {
    if (!IsReadyForInput()) return;
    const bool isAsked = DlcChangeManager::IsAsking();
    if (m_PreSplash) {
        LoadingScreen::BackToSplashIsActive = false;
        // The press that has just closed a notice must not leave the title, too.
        if (!isAsked && !MenuStack::HasJustChanged() && LookForFirstPress()) LeaveSplash();
        return;
    }
    // Comes before the checks below, because a pad can be unplugged on any screen, and while a notice is open.
    KeepFirstPlayer();
    // The hold on input that PreInitializeInternal takes is covered by this, so no Back press is
    // read in a half-built menu.
    if (isAsked || IsMenuCovered() || MenuStack::IsInputHeld()) return;
    if (IsInDifficultyScreen()) {
        if (MenuInput::ButtonDown(GamePadButton::kButtonB)) LeaveDifficultyMenu();
        return;
    }
    // The call is repeated in each frame until it returns true, and then no more.
    if (Ref contents = DlcChangeManager::Instance(); contents && !m_ContinousDlcCheckIsRunning)
        m_ContinousDlcCheckIsRunning = contents->CheckDlcChangesContinousInMainMenuAndGoBackToSplashIfReady();
    // Stops only the column's input. The check for contents above still runs during a fade.
    if (GlobalController::Instance()->globalFadeOverlay->IsFadedIn(true) || m_ConsistentCanvas->IsInTransition()) return;
    // The screens of the campaign menu handle the Back button themselves.
    if (m_CurrentMenuType != MenuType::CAMPAIGN) ReadColumnInput();
}

void MainMenuController::LateTick() {
    if (m_StartTime >= 0 || !(m_ShowCoOpScreen || m_ShowLevelSelection)) return;
    const bool isPossible = !m_PreSplash && m_FullyInitialized && Profile() && Profile()->mSelectedGameDifficulty() != GameDifficulty::NONE;
    // Players 2 to 4 are removed before the co-op screen opens here. If only the first pad is connected, the screen stays closed,
    // so that the other players keep their slots: their pads may only be asleep.
    const bool canJoin = std::ranges::any_of(ConnectedPads(), [](const Pad& pad) { return pad->Index() > 0; });
    // A request that cannot be met is dropped here for good, while the checks that follow only put
    // it off until a later frame.
    if (!isPossible || !canJoin || MultiplayerScreenManager::s_IsOpen) m_ShowCoOpScreen = false;
    if (!isPossible || LevelScreenManager::s_IsOpen) m_ShowLevelSelection = false;
    if (MenuStack::IsInputHeld() || IsCovered() || IsMenuCovered()) return;
    if (m_ShowCoOpScreen) {
        // This block repeats, one frame after another, until BringGameMenu returns true, because
        // OpenCoOpSettings clears m_ShowCoOpScreen only then.
        DeRegisterAllPlayer();
        OpenCoOpSettings();
        m_CleanUpAnchor = true;
    }
    // Input is checked again, because the co-op branch may just have begun to set up the game
    // menu.
    if (m_ShowLevelSelection && !MenuStack::IsInputHeld()) OpenLevelSelection();
}

// Closes the open screen, and changes to the game menu if another menu is shown. This takes several calls, one a frame. Returns
// true once the tags of the game menu can be opened.
bool MainMenuController::BringGameMenu() {
    // From the open screen of another menu, the first call closes that screen, a later one finds
    // nothing moving and starts the game menu, and one after that returns true.
    if (!IsInSelection()) CloseCurrentCanvas(true);
    // The second look at the selection catches a screen that has not let go of the focus yet.
    if (!IsInSelection() || IsCanvasInTransition()) return false;
    if (m_CurrentMenuType == MenuType::GAME) return true;
    InitializeGameMenu();
    BackgroundChanger::ShowSky(false);
    // False even though the set-up has begun, because the new tags may still be waiting for the
    // old ones to leave.
    return false;
}

void MainMenuController::OpenCoOpSettings() {
    if (!BringGameMenu()) return;
    // Reached only once the game menu is there, so an interrupted attempt keeps the request to
    // remove the other players.
    GlobalController::Instance()->RemoveAdditionalPlayers = false;
    m_ShowCoOpScreen = false;
    // An index into the column, so the order of m_MenuTagsInGameMenu must match: 0 is the level
    // map and 1 the co-op screen.
    m_SpecificTagToOpen = coOpTag;
    SelectSpecificTag();
}

void MainMenuController::OpenLevelSelection() {
    // On false, the flag stays as it is and LateTick tries again. A caller from elsewhere that has
    // not set m_ShowLevelSelection gets a single step and no repetition.
    if (!BringGameMenu()) return;
    m_ShowLevelSelection = false;
    m_SpecificTagToOpen = levelMapTag;
    SelectSpecificTag();
}

} // namespace Vask
