/*
 * Runs the menu of a paused level and of a level's end, up to leaving the level. A tag's action
 * first passes BeginAction, which refuses presses at the wrong moment; then it resumes, opens
 * something over or beside the menu, or loads what comes next. In a paused level, restarting and
 * leaving first ask through another popup, whose answer Tick polls. Two flags hold this together:
 * isClosing tells a real closing from being covered by another popup, and isLeavingLevel shuts out
 * presses once a load is under way.
 */
#include "frontend/popups/Popup_PauseMenu.h"

#include "audio/MainMenuSoundHandler.h"
#include "audio/SnippetsHandler.h"
#include "core/time/VaskStopwatchManager.h"
#include "core/time/VaskTime.h"
#include "core/time/Waits.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/levels/LevelData.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/options/Popup_Options.h"
#include "frontend/popups/BackToMenuPopup.h"
#include "frontend/popups/PauseManager.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/results/IngameScreenManager.h"
#include "frontend/screens/campaign/DifficultyScreenManager.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/widgets/ControlTextsHandler.h"
#include "frontend/widgets/MenuTag.h"
#include "hud/HUDManager.h"
#include "input/InputMaster.h"
#include "level/events/stage/Event_LevelEnd.h"
#include "level/timeline/LevelExecutionManager.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"
#include "save/statistics/GlobalStatisticsManager.h"

namespace Vask {

FIELDS(Popup_PauseMenu, Popup, m_PauseHeader, m_DarkeningCanvas)

static PopupManager& LevelPopups() { return *GameController::Instance()->popupManager; }

void Popup_PauseMenu::Initalize() {
    Popup::Initalize();
    // Stays null until this setup has run, which is why HasScreenInFront checks it.
    m_PauseManager = object->Get<PauseManager>();
    m_PauseManager->Initialize(this, false);
}

// ---- opening and closing

void Popup_PauseMenu::OnBeginOpen() {
    // Reset at each opening, also when the menu returns from under another popup.
    isClosing = false;
    m_PauseHeader->SetActive(!m_ShowEndScreen);
    if (m_ShowEndScreen) {
        // From here on HidePopup and Close do nothing, so the menu stays up beneath the options or
        // other popups. The early return also skips the pause, which only the menu of a running
        // level sets.
        PreventClosedown = true;
        return m_PauseManager->OpenLevelEndMenu(m_NextLevelData || HasStorybook());
    }
    VaskTime::SetPause(true);
    m_PauseManager->OpenPause();
    if (InputMaster::LastInputType() != InputType::KEYBOARD) ShowPrompts(true);
}

void Popup_PauseMenu::OnFullyOpened() { m_PauseManager->TakeFocus(); }

void Popup_PauseMenu::Close() {
    // The exchange makes a second call during the closing return at once, and also stops
    // TakesPresses from accepting further presses.
    if (PreventClosedown || std::exchange(isClosing, true)) return;
    m_PauseManager->TransitionOut({});
    if (controlButtonsShown) ShowPrompts(false);
    MenuTag* first = m_PauseManager->TagAt(0);
    // The first tag stands for the whole column: if it is moving out, its end event continues the
    // closing. If it is not, that event would not come, so the closing goes on directly.
    if (first && first->IsLeaving()) first->OnTransitionOutEnd.AddUnique(this, &Popup_PauseMenu::CloseRealy);
    else CloseRealy();
}

void Popup_PauseMenu::CloseRealy() {
    // Unsubscribes, or the next time the first tag moves out, the menu would close again.
    if (MenuTag* first = m_PauseManager->TagAt(0)) first->OnTransitionOutEnd.Remove(this, &Popup_PauseMenu::CloseRealy);
    m_PauseManager->HideTags();
    LevelPopups().ClosePopup(this, ShowType::FADE, 0.2f);
}

void Popup_PauseMenu::OnFullyClosed() {
    m_StorybookPath.clear();
    Popup::OnFullyClosed();
    // Being covered by the question popup also ends here, but with isClosing false, so the game
    // stays paused behind the question.
    if (isClosing) VaskTime::SetPause(false);
}

void Popup_PauseMenu::ShowPrompts(bool show) {
    controlButtonsShown = show;
    Ref prompts = GameController::Instance()->hudManager->controlTextsHandler;
    if (!prompts) return;
    prompts->ShowRightButtons(show, {.buttonStrings = {Language::Get("T_BUTTON_CONFIRM")}, .buttonTypes = {ButtonType::ACTION_A}});
    prompts->ShowLeftButtons(show, {.buttonStrings = {Language::Get("T_BUTTON_BACK")}, .buttonTypes = {ButtonType::ACTION_B}});
}

// Sets only the target, towards which FadeDarkening moves the alpha at each tick; the rays switch
// at once.
void Popup_PauseMenu::ShowDarkeningCanvas(bool fadeIn) {
    if (!m_DarkeningCanvas || !m_DarkeningCanvas->object->IsActive()) return;
    fadingTargetValue = fadeIn ? 1 : 0;
    m_DarkeningCanvas->blocksRays = fadeIn;
}

void Popup_PauseMenu::FadeDarkening() {
    constexpr float fadingDuration = 0.25f;
    const float step = VaskTime::generalUITimeInfo.deltaTime / fadingDuration;
    // The clamp lands exactly on the target. With a frame of 0.05 seconds the step is 0.2, so a
    // full fade takes five ticks; a step larger than what is left moves only by the rest.
    if (m_DarkeningCanvas) m_DarkeningCanvas->alpha += std::clamp(fadingTargetValue - m_DarkeningCanvas->alpha, -step, step);
}

void Popup_PauseMenu::Tick() {
    Popup::Tick();
    // Counts only while the menu is fully open, and is never set back, so the delay applies once.
    if (m_ShowEndScreen && IsFullyOpen()) pressDelay -= MenuDeltaTime();
    if (question != Question::None) ReadAnswer();
    FadeDarkening();
}

// ---- what each tag does

bool Popup_PauseMenu::HasScreenInFront() const { return m_PauseManager && m_PauseManager->HasScreenInFront(); }

// IsFullyOpen has to come first: a popup is set up before it opens, so m_PauseManager is there
// when the last check uses it.
bool Popup_PauseMenu::TakesPresses() const { return IsFullyOpen() && !isClosing && !isLeavingLevel && m_PauseManager->IsUncovered(); }

// Every tag's action begins with this call, which closes the skill or the difficulty screen if one is open. Returns false, and
// does nothing, while the menu takes no presses.
bool Popup_PauseMenu::BeginAction() {
    const bool isHurried = m_ShowEndScreen && pressDelay > 0;
    // Also refuses while a side screen is still moving, so that CloseScreens does not break into
    // its transition.
    if (!TakesPresses() || isHurried || m_PauseManager->IsScreenInTransition()) return false;
    CloseScreens();
    MainMenuSoundHandler::PlayMenuSelect(0);
    return true;
}

void Popup_PauseMenu::OnResumeClick() {
    if (BeginAction()) GameController::Instance()->TogglePause();
}

void Popup_PauseMenu::OnOptionsClick() {
    if (!BeginAction()) return;
    if (m_ShowEndScreen) ShowEndScreen(false);
    m_PauseManager->StepAsideFor(PauseTagType::OPTIONS);
    GameController::Instance()->OpenOptionsMenu();
}

void Popup_PauseMenu::OnNextLevelClick() {
    // The target is checked before BeginAction, which already plays a sound and closes screens. A
    // storybook goes before the next level.
    if (!(HasStorybook() || m_NextLevelData) || !BeginAction()) return;
    isLeavingLevel = true;
    if (HasStorybook()) GlobalController::Instance()->LoadStorybookScene(std::exchange(m_StorybookPath, {}));
    else GlobalController::Instance()->LoadLevel(m_NextLevelData.Get());
}

// ---- leaving the level

void Popup_PauseMenu::OnRestartClick() {
    if (!BeginAction()) return;
    if (m_ShowEndScreen) Start(Restart());
    else Ask(Question::Restart);
}

void Popup_PauseMenu::OnBackToMenuClick() {
    if (!BeginAction()) return;
    // Only ForgetPrologue sets this to true, after a yes in a paused level. From the end menu it
    // stays false, and the prologue still counts as played.
    m_BackToSplash = false;
    if (m_ShowEndScreen) {
        Start(LeaveForMenu());
        return;
    }
    Ask(Question::BackToMenu);
}

// If the level is the campaign's prologue, lets the campaign begin anew, with the choice of the difficulty.
void Popup_PauseMenu::ForgetPrologue() {
    const CampaignFaction side = GlobalController::Instance()->selectedFaction;
    if (GameController::Instance()->currentLevelData->DBItemID != UserProfileController::Instance()->GetPrologLevelID(side)) return;
    m_BackToSplash = true;
    Ref user = UserProfile::Instance();
    // A missing campaign record is skipped, but the difficulty is cleared all the same.
    if (CampaignSaveData* campaign = user->GetCampaignSaveData(side)) campaign->prologPlayed = false;
    user->selectedProfile->mSelectedGameDifficulty() = GameDifficulty::NONE;
}

void Popup_PauseMenu::Ask(Question what) {
    using Texts = BackToMenuPopup::TextStates;
    question = what;
    m_PauseManager->StepAsideFor(what == Question::Restart ? PauseTagType::RESTART : PauseTagType::BACK_TO_MENU);
    Ref popup = LevelPopups().popup_BackToMenu;
    popup->ChangeTexts(what == Question::Restart ? Texts::RESTART : Texts::BACK_TO_MENU);
    // This hides the menu below, so TakesPresses is false while the question is open. Result must
    // be empty by the next tick, or an earlier answer would count for this question.
    LevelPopups().OpenPopup(popup.Get(), ShowType::FADE, 0.25f);
}

// After a yes the question stays, and keeps all input away until the level is gone.
void Popup_PauseMenu::ReadAnswer() {
    Ref popup = LevelPopups().popup_BackToMenu;
    const std::optional<bool> answer = popup->Result;
    if (!answer) return;
    // Cleared before acting, as Tick would otherwise act on the same answer again. What stays
    // after a yes is the popup on the stack.
    const Question asked = std::exchange(question, Question::None);
    // A no brings this menu back through ShowPopup, so OnBeginOpen sets up its tags again.
    if (!*answer) return LevelPopups().ClosePopup(popup.Get(), ShowType::FADE, 0.2f);
    Event_LevelEnd::WinBeforeEnd();
    // Has to run before LeaveForMenu, which hands m_BackToSplash on to the main menu.
    if (asked == Question::BackToMenu) ForgetPrologue();
    Start(asked == Question::Restart ? Restart() : LeaveForMenu());
}

static void StopPlaying() {
    if (const auto& stopwatch = GlobalController::Instance()->PlaytimeStopwatch) stopwatch->Stop();
    GameController::Instance()->levelExecutionManager->StopExecution();
}

static void EndPause() {
    // Set before the pause ends, so that the flag is in place when SetPause runs.
    if (Ref music = SnippetsHandler::Instance()) music->blockUnpauseOnce = true;
    VaskTime::SetPause(false);
}

Routine Popup_PauseMenu::Restart() {
    isLeavingLevel = true;
    EndPause();
    StopPlaying();
    Ref global = GlobalController::Instance();
    global->restartLevel = true;
    co_await NextFrame();
    co_await NextFrame();
    global->LoadLevel(global->levelDataToLoad.Get());       // unchanged, as playing a level changes only a copy of its record
}

// Ends either in the campaign's outro level or in the main menu. Unlike Restart, it ends the pause
// itself only on the way to the outro.
Routine Popup_PauseMenu::LeaveForMenu() {
    isLeavingLevel = true;
    StopPlaying();
    co_await NextFrame();
    co_await NextFrame();
    const LevelData& level = *GameController::Instance()->currentLevelData;
    if (level.outroSceneLevel) GlobalStatisticsManager::Instance()->FinishLevel();      // otherwise the outro would come again at every start
    // Players who leave a level that they have just won see now what follows, because the map forgets that a story is due.
    Ref profiles = UserProfileController::Instance();
    if (level.lastCampaignLevel && profiles->IsOutroDue(CurrentCampaign())) {
        EndPause();
        GlobalController::Instance()->LoadLevel(DatabaseLoadingHelper::Instance()->GetLevelData(profiles->GetOutroID(CurrentCampaign())));
        co_return;
    }
    const LevelSaveData* next = UserProfile::Instance()->GetLevelSaveData(level.DBItemID, 1);
    // The story path goes along only if the save data has a next level that is newly unlocked;
    // without such a record the path is empty.
    GlobalController::Instance()->LoadMainMenu(next && next->newUnlocked ? level.levelOutroStorybookPath : "", m_BackToSplash, false);
}

// ---- the screens beside the tags

void Popup_PauseMenu::OnSkillClick() { ToggleScreen(*m_PauseManager->m_SkillManager, PauseTagType::SKILL_SCREEN); }

void Popup_PauseMenu::OnDifficultyClick() { ToggleScreen(*m_PauseManager->m_DifficlutyManager, PauseTagType::DIFFICULTY_SCREEN); }

void Popup_PauseMenu::ToggleScreen(CanvasManager& screen, PauseTagType tag) {
    // Read before BeginAction, which closes whatever screen is open. Pressing the skill tag with
    // its screen open thus only closes it, while pressing the difficulty tag then closes the skill
    // screen and opens the other.
    const bool opens = !screen.IsUp();
    if (!BeginAction()) return;
    if (!opens) return m_PauseManager->SimulateInputPressed();
    CoverEndScreen(true);
    m_PauseManager->StepAsideFor(tag);
    screen.TransitionIn(true);
}

void Popup_PauseMenu::CloseScreens() {
    if (!HasScreenInFront()) return;
    m_PauseManager->m_SkillManager->TransitionOut({});
    m_PauseManager->m_DifficlutyManager->TransitionOut({});
    CoverEndScreen(false);
    m_PauseManager->CloseCurrentTag();
}

// Changes only the alpha of the results or game-over screen, and does nothing in a paused level.
void Popup_PauseMenu::CoverEndScreen(bool cover) {
    Ref screens = IngameScreenManager::Instance();
    if (!m_ShowEndScreen || !screens) return;
    const Ref<IngameScreen> screen = GlobalController::Instance()->gameOverResults ? Ref<IngameScreen>(screens->screenGameOver) : Ref<IngameScreen>(screens->screenLevelResults);
    // Two fades would otherwise write the same alpha. The new one starts from the current alpha,
    // so switching from one side screen to the other makes no jump.
    Stop(covering);
    covering = Start(FadeEndScreen(screen->object->GetOrAdd<engine::CanvasGroup>(), cover ? 0 : 1));
}

// The group is taken by value, because the routine runs on after the caller has returned.
Routine Popup_PauseMenu::FadeEndScreen(Ref<engine::CanvasGroup> group, float target) {
    const float start = group->alpha;
    for (Tween fade(VaskTime::generalUITimeInfo, 0.2f); fade; co_await fade.Next()) group->alpha = engine::Lerp(start, target, fade.Part());
}

void Popup_PauseMenu::ShowEndScreen(bool show) {
    const IngameScreenType type = GlobalController::Instance()->gameOverResults ? IngameScreenType::GAME_OVER : IngameScreenType::LEVEL_RESULTS;
    if (Ref screens = IngameScreenManager::Instance()) screens->ShowScreen(type, ScreenTransitionType::SCALEUP, show);
}

} // namespace Vask
