/*
 * Runs the campaign map from opening to closing. TransitionIn holds the input, collects the news,
 * builds the row of level buttons and starts the zoom; OnTransitionInFinish then plays the news or
 * hands the map to the player. Chapter changes go through ShowChapter, which refills the row from
 * a pool of buttons. Tick drives the camera and reads the pad, but only after Initialize, which
 * also gives the camera its first target. The chosen chapter and level are kept for each side of
 * the campaign, so code here reaches them through SelectionOfSide.
 */
#include "frontend/screens/levels/LevelScreenManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "database/DatabaseLoadingHelper.h"
#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/GlobalFadeOverlay.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/hub/MenuAircraftFormationElement.h"
#include "frontend/screens/info/HighscoreScreenManager.h"
#include "frontend/screens/levels/LevelInfoPanel.h"
#include "frontend/screens/levels/MenuLevelButton.h"
#include "frontend/screens/levels/MenuLevelSelector.h"
#include "frontend/screens/levels/MenuMapCamAnchor.h"
#include "frontend/screens/levels/MenuSelectableChapter.h"
#include "frontend/widgets/MenuBurst.h"
#include "frontend/widgets/MenuClickButton.h"
#include "frontend/widgets/MenuInput.h"
#include "input/ButtonSwapper.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/UserProfile.h"

namespace Vask {

FIELDS(LevelScreenManager, CanvasManager, m_SelectorPrefab, m_LevelButtonPrefab, m_LevelButtonPoolParent, m_LevelButtonAnchor, m_LockedLevelSprite,
       m_DummySprite, m_EasyMedal, m_NormalMedal, m_HardMedal, m_PinCamera, m_LevelPin, m_CamIdlePosition, m_CamMovementOnlyUp,
       m_CamMovementOnlyDown, m_CamAnchorManager, m_InfoPanel, m_HighscoreManager, m_ChapterCompleteText, m_ChapterCompleteFX, m_StartLevelButton, m_HighscoreButton,
       m_CameraMoveTime, m_CamZomedSize, m_ButtonDistance, m_InputAnimationTime, m_InputAnimationScale, m_LevelScalingStartTime,
       m_LevelMaxScaleFactor, m_LevelScaleDownDuration, m_LevelOverScaleDuration, m_LevelNormalScaleDuration, m_MedalFXStartDelay,
       m_MedalMaxScaleFactor, m_MedalChangeDuration, m_MedalDelayBetween, m_MedalOverScaleDuration, m_MedalNormScaleDuration, m_TextFadeDuration,
       m_TextDisplayTime, m_TextFadeOutDuration, m_ChapterUnlockDelay, m_NewLevelFxDelay, m_TagScaleDelay, m_TagScaleDownDuration,
       m_TagScaleUpDelay, m_TagScaleUpDuration, m_MedalFadeOutDuration, m_ScaleDownDelay, m_ScaleDownDuration,
       m_ScaleUpDuration, m_OverscaleDuration, m_OverScaleFaktor)

LevelScreenManager::Selection& LevelScreenManager::SelectionOfSide() {
    const CampaignFaction side = MainMenuController::Instance()->ChosenCampaign();
    if (side == CampaignFaction::ALLIES) return allies;
    if (side == CampaignFaction::AXIS) return axis;
    engine::LogError("Unknown Campaign in LevelSelection");
    // The spare selection is reset to -1 at each call, so whatever a caller writes through this
    // reference is gone at the next one.
    return ofNoSide = {};
}

// ---- opening and closing

void LevelScreenManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    CanvasManager::Initialize(forceReinitialize, tagReference);
    // The first call goes on in any case, later ones only when forced. The base class is
    // initialized each time.
    if (std::exchange(m_ScreenIsInitialized, true) && !forceReinitialize) return;
    m_ChapterCompleteText->alpha = 0;
    m_Chapter.clear();
    for (auto* tab : object->GetAllInChildren<MenuSelectableChapter>(engine::WithInactive)) {
        // The index follows the order of the tabs in the scene, inactive ones included. Chapter
        // numbers are one higher, so the tab with index 0 is chapter 1.
        tab->m_ChapterIdx = int(m_Chapter.size());
        tab->RegisterClickEvent({this, &LevelScreenManager::SetSpecificChapter});
        m_Chapter.push_back(tab);
    }
    // TransitionIn takes -1 as a sign to start from the last played chapter. The selected level
    // keeps its index.
    CurSelectedChapter() = -1;
    m_LevelPin->SetActive(false);
    // UpdateCamera reads the camera's target without a check, so it must be set before the first
    // Tick that gets that far.
    SetNewCameraPos(MainMenuController::Instance()->GetLastPlayedLevelPinPos(), false, false);
    BindChapterArrows();
    m_StartLevelButton->Initialize(this);
    m_HighscoreButton->Initialize({this, &LevelScreenManager::ToggleHighscoreScreen});
    if (s_StartsWithCheats) InitializeCheatSystem();
}

void LevelScreenManager::BindChapterArrows() {
    for (const Ref<ButtonSwapper>& arrow : m_ButtonSwapper) {
        const bool isNext = arrow->m_ButtonType == ButtonType::RIGHT_SHOULDER_1;
        if (!isNext && arrow->m_ButtonType != ButtonType::LEFT_SHOULDER_1) continue;
        // A forced Initialize comes here again. Without clearing first, one click would then turn
        // two chapters.
        arrow->m_EventTrigger->Clear(engine::PointerEventKind::Click);
        arrow->m_EventTrigger->Add(engine::PointerEventKind::Click, this, isNext ? &LevelScreenManager::OnNextClicked : &LevelScreenManager::OnPreviousClicked);
    }
}

void LevelScreenManager::OnNextClicked(const engine::PointerEvent&) { NextChapter(); }

void LevelScreenManager::OnPreviousClicked(const engine::PointerEvent&) { PreviousChapter(); }

// There is a single hold, which lasts until it is replaced. Blocking twice in a row, as the
// opening does, therefore needs only one release.
void LevelScreenManager::SetBlockInput(bool blocked) { inputHold = blocked ? MenuStack::HoldInput() : engine::Block(); }

void LevelScreenManager::TransitionIn(bool withMenuTags) {
    Ref hub = MainMenuController::Instance();
    CanvasManager::TransitionIn(withMenuTags);
    s_IsOpen = true;
    SetBlockInput(true);
    m_LevelPin->SetActive(false);
    BeginZoom(m_CamMovementOnlyDown);
    // This must come before the tabs and the selection below, because both read the news.
    CollectNews();

    for (const Ref<MenuSelectableChapter>& tab : m_Chapter) {
        const int number = tab->m_ChapterIdx + 1;
        // A chapter that is news gets false here, whatever the hub says about it.
        tab->Initialize(number != news.chapter && hub->GetChapterLockState(number), this);
    }
    // The last played level may be the prologue or the outro, which are in no chapter.
    if (CurSelectedChapter() < 0) CurSelectedChapter() = std::clamp(hub->GetLastPlayedChapter() - 1, 0, int(m_Chapter.size()) - 1);
    // Episodes count from 1 in the save, so episode 3 becomes index 2. If the chapter has fewer
    // levels than the index asks for, GetMenuButtonByIdx corrects it when the row is built.
    if (CurSelectedEpisodeIdx() < 0) CurSelectedEpisodeIdx() = std::clamp(hub->GetLastPlayedEpisodeNumer() - 1, 0, 4);
    // The next time the map opens at the new level, even if the player leaves now. Otherwise it would offer the one that is won.
    if (news.newest) UserProfile::Instance()->GetCampaignSaveData(hub->ChosenCampaign())->lastPlayedLevelID = news.newest->levelIdentity;
    // The selector is made at the first opening and kept for later ones.
    if (!m_LevelSelector) {
        m_LevelSelector = engine::Instantiate(m_SelectorPrefab->Root(), m_LevelButtonAnchor.Get())->Get<MenuLevelSelector>();
        m_LevelSelector->Initialize(this);
    }
    ShowChapter(CurSelectedChapter(), true, 1);
    // It stays hidden until HandOverToPlayer, although ShowChapter has already given it a button.
    m_LevelSelector->object->SetActive(false);

    if (Ref squad = hub->m_FormationPanel; squad && squad->Destination() != FlyPosition::LEVEL_SELECTION) squad->FlyToPosition(FlyPosition::LEVEL_SELECTION, false);
    // With no element in transition, the finish is called from here, after a second.
    if (m_ActiveElementTransitions < 1) Start(OnTransitionFinishDelay(1));
    m_StartLevelButton->Show();
    m_HighscoreButton->Show();
}

Routine LevelScreenManager::OnTransitionFinishDelay(float delay) {
    co_await WaitInMenu(delay);
    OnTransitionInFinish();
}

void LevelScreenManager::OnTransitionInFinish() {
    CanvasManager::OnTransitionInFinish();
    // The finish can come after the map was closed again, or while the news is already playing. A
    // second show must not start on top of the first.
    if (!s_IsOpen || animations) return;
    SetBlockInput(true);
    if (news.Any()) animations = Start(PlayAnimations(1));
    else HandOverToPlayer();
}

void LevelScreenManager::HandOverToPlayer() {
    // With no button selected, pin and selector stay hidden, but the input is still released, so
    // that the player can turn to another chapter or leave.
    if (m_LevelSelector->CurSelectedButton()) {
        m_LevelPin->SetActive(true);
        m_LevelSelector->object->SetActive(true);
        m_LevelSelector->SetEnabled(true);
        m_LevelSelector->SetVisibility(true);
        SetInfoPanel();
    }
    SetBlockInput(false);
}

void LevelScreenManager::TransitionOut(const Elements& ignoreElements) {
    if (!s_IsOpen) return CanvasManager::TransitionOut(ignoreElements);
    Ref hub = MainMenuController::Instance();
    EndAnimations();
    SetBlockInput(false);
    // The squad is sent away only if it is still bound for this screen; another destination given
    // in the meantime is left alone.
    if (Ref squad = hub->m_FormationPanel; squad && squad->Destination() == FlyPosition::LEVEL_SELECTION) squad->FlyToPosition(FlyPosition::OUTSIDE, false);
    // The zoom must begin before the new position is set. It clears m_IsInMove, so the idle place
    // becomes the target at once instead of waiting for a running move, and a move that was
    // waiting is dropped.
    BeginZoom(m_CamMovementOnlyUp);
    SetNewCameraPos(Vec2(m_CamIdlePosition->LocalPosition()), false, true);
    m_LevelPin->SetActive(false);
    for (const Ref<MenuSelectableChapter>& tab : m_Chapter) tab->Deselect();
    CanvasManager::TransitionOut(ignoreElements);
    m_LevelSelector->SetEnabled(false);
    s_IsOpen = false;
    m_StartLevelButton->Hide();
    m_HighscoreButton->Hide();
}

// ---- chapters and their buttons

void LevelScreenManager::StepChapter(int step) {
    if (!TakesInput()) return;
    const int count = int(m_Chapter.size());
    // Adding count keeps the sum from going negative. With 4 chapters, a step of -1 from index 0
    // gives 3 % 4 = 3, and a step of 1 from index 3 gives 8 % 4 = 0.
    ShowChapter((CurSelectedChapter() + step + count) % count, true, 1);
    MainMenuSoundHandler::PlayButtonConfirm();
}

void LevelScreenManager::SetSpecificChapter(int chapterIdx) {
    if (!TakesInput() || chapterIdx < 0 || chapterIdx >= int(m_Chapter.size())) return;
    // A click on a locked tab changes nothing, but is still answered with the sound.
    if (m_Chapter[std::size_t(chapterIdx)]->IsUnlocked()) ShowChapter(chapterIdx, true, 1);
    MainMenuSoundHandler::PlayButtonConfirm();
}

void LevelScreenManager::ShowChapter(int chapterIdx, bool lableVisible, float startScale) {
    CurSelectedChapter() = chapterIdx;
    for (const Ref<MenuSelectableChapter>& tab : m_Chapter) {
        if (tab->m_ChapterIdx == chapterIdx) tab->SetIsSelected(true);
        else tab->Deselect();
    }
    GenerateLevelButtonForChapter(chapterIdx + 1, lableVisible, startScale);
}

void LevelScreenManager::GenerateLevelButtonForChapter(int chapter, bool lableVisible, float startScale) {
    // A selector that hangs from one of the old buttons would go to the pool with it, so it
    // returns to the anchor first.
    m_LevelSelector->object->SetParent(m_LevelButtonAnchor.Get(), engine::KeepLocal);
    // Emptying the list also makes TakeButton start again at the front of the pool.
    for (const Ref<MenuLevelButton>& button : std::exchange(m_CurrentLevelButton, {})) button->object->SetParent(m_LevelButtonPoolParent.Get(), engine::KeepLocal);
    for (LevelSaveData* saved : MainMenuController::Instance()->GetLevelSaveDataForChapter(chapter)) {
        const auto* level = DatabaseLoadingHelper::Instance()->GetAbstractLevelData(saved->levelIdentity);
        // A level that the database does not know gets no button. Indices in the row then no
        // longer match episode numbers.
        if (!level) continue;
        MenuLevelButton& button = TakeButton();
        button.Initialize(*level, *saved, this, lableVisible);
        button.object->SetLocalScale(startScale);
        // The place follows the episode, not the index in the row: at a distance of 120, episode 3
        // stands at x = 240, even if episode 2 has no button.
        button.object->SetLocalPosition({m_ButtonDistance * float(saved->levelEpisode - 1), 0, 0});
    }
    // The index is passed by reference, so a correction lands in the selection of the current
    // side. An empty row gives the selector null.
    m_LevelSelector->SetLevelButton(GetMenuButtonByIdx(CurSelectedEpisodeIdx()), true);
    if (m_CurrentLevelButton.empty()) m_InfoPanel->SetLockedInfo();
}

MenuLevelButton& LevelScreenManager::TakeButton() {
    // The shown buttons are the first ones of the pool, in the same order. With 3 shown out of 5,
    // the button at index 3 is used next; with all 5 shown, a sixth is made.
    if (m_CurrentLevelButton.size() == m_LevelButtonPrefabPool.size()) {
        m_LevelButtonPrefabPool.push_back(engine::Instantiate(m_LevelButtonPrefab->Root(), m_LevelButtonAnchor.Get())->Get<MenuLevelButton>());
        RegisterCheatButton(*m_LevelButtonPrefabPool.back());
    }
    const Ref<MenuLevelButton> button = m_LevelButtonPrefabPool[m_CurrentLevelButton.size()];
    button->object->SetParent(m_LevelButtonAnchor.Get(), engine::KeepLocal);
    m_CurrentLevelButton.push_back(button);
    return *button;
}

MenuLevelButton* LevelScreenManager::GetMenuButtonByIdx(int& idx) const {
    const int count = int(m_CurrentLevelButton.size());
    // The empty row is tested before the negative index, which would otherwise become -1 again.
    idx = idx >= count || count == 0 ? 0 : idx < 0 ? count - 1 : idx;
    return count == 0 ? nullptr : m_CurrentLevelButton[std::size_t(idx)].Get();
}

int LevelScreenManager::GetIdxByMenuButton(const MenuLevelButton* button) const {
    const auto found = std::ranges::find(m_CurrentLevelButton, button, &Ref<MenuLevelButton>::Get);
    return found == m_CurrentLevelButton.end() ? -1 : int(found - m_CurrentLevelButton.begin());
}

void LevelScreenManager::SetInfoPanel() {
    const MenuLevelButton* button = m_LevelSelector ? m_LevelSelector->CurSelectedButton() : nullptr;
    if (!button) return;
    m_InfoPanel->SetInfo(button->Level());
    m_StartLevelButton->ShowAsPossible(button->SaveData()->isUnlocked);
}

// ---- leaving for a level or the high scores

void LevelScreenManager::StartSelectedLevel() {
    if (TakesInput()) m_LevelSelector->StartSelectedLevel();
}

void LevelScreenManager::StartLevel(const std::string& guid) {
    m_LevelSelector->StopUpdate();
    MainMenuController::Instance()->StartLevel(guid);
}

void LevelScreenManager::ToggleHighscoreScreen() {
    Ref hub = MainMenuController::Instance();
    // This is asked before TakesInput, which is false while the map is closed, and would block the
    // way back.
    if (hub->IsInHighscoreScreen()) {
        m_HighscoreManager->TransitionOut({});
        return hub->InitializeGameMenu();
    }
    if (!TakesInput()) return;
    hub->CloseCurrentCanvas(false);
    if (s_IsOpen) return;       // the hub is busy, and has not closed the map
    hub->m_SpecificTagToOpen = 0;
    hub->InitializeHighscoreMenu();
    hub->FormationFlyOut();
}

// ---- every frame

void LevelScreenManager::Tick() {
    // Nothing moves and no button is read behind a loading screen or a full fade.
    Ref loading = LoadingScreen::Instance();
    if (!m_ScreenIsInitialized || (loading && loading->IsLoadingScreenActive()) ||
        GlobalController::Instance()->globalFadeOverlay->IsFadedIn(true))
        return;
    CanvasManager::Tick();
    if (!m_LevelSelector) return;
    // The camera is updated before the test of m_IsShown, so that the zoom and the flight to the
    // idle place go on while the map closes.
    UpdateCamera();
    if (!m_IsShown) return;
    // The selector is paused here and resumed below, so it follows the block on input from frame
    // to frame.
    if (!TakesInput()) return m_LevelSelector->StopUpdate();
    m_LevelSelector->StartUpdate();
    ReadButtons();
}

void LevelScreenManager::ReadButtons() {
    // If both are pressed in one frame, the chapter turns and the high scores stay closed.
    if (const int side = MenuInput::Shoulder(shoulders)) StepChapter(side);
    else if (MenuInput::ButtonDown(GamePadButton::kButtonY)) ToggleHighscoreScreen();
}

// ---- the camera

void LevelScreenManager::SetPinPosition(Vec2 newPos) { m_LevelPin->SetLocalPosition({newPos.x, newPos.y, 0.5f}); }

// The depth is fixed at -100; movement happens in x and y only.
static Vec3 CameraOver(Vec2 place) { return {place.x, place.y, -100}; }

// A zoom starts at once, even while the camera moves.
void LevelScreenManager::BeginZoom(const engine::Curve& sizes) {
    // Only the address is kept, so the curve must outlive the zoom. The members passed by this
    // class do.
    zoom = &sizes;
    m_MoveCamera = true;
    m_IsInMove = false;
    m_Timer = 0;
}

void LevelScreenManager::SetNewCameraPos(Vec2 pinPos, bool instant, bool fixPosition) {
    // Only the latest request waits; a new one replaces it. If the camera is free, this also
    // clears an old request.
    m_NextMove = m_IsInMove ? std::optional(pinPos) : std::nullopt;
    if (m_NextMove) return;
    SetPinPosition(pinPos);
    const Vec2 target = fixPosition ? pinPos : Vec2(m_CamAnchorManager->GetNewAnchor(pinPos).LocalPosition());
    m_Timer = 0;
    // If the anchor is the same as before, only the pin moves. The first call never ends here,
    // because an empty optional equals no position.
    if (std::exchange(m_CamTargetPos, target) == target) return;
    if (instant) {
        m_PinCamera->size = m_CamZomedSize;
        m_PinCamera->object->SetLocalPosition(CameraOver(target));
    } else {
        m_MoveCamera = true;
    }
}

// While the map is open but takes no input, such as during its opening, the camera zooms without moving.
void LevelScreenManager::UpdateCamera() {
    const float step = MenuDeltaTime();
    SceneObject& camera = *m_PinCamera->object;
    // A closed map passes this test too, which lets the camera travel to its idle place after
    // TransitionOut. The position follows the target in each such frame, whether or not a timed
    // move is running.
    if (!s_IsOpen || !InputBlocked())
        camera.SetLocalPosition(CameraOver(engine::SmoothDamp(Vec2(camera.LocalPosition()), *m_CamTargetPos, m_SpeedVec, m_CameraMoveTime / 2, INFINITY, step)));
    if (!m_MoveCamera) return;
    // From here on SetNewCameraPos queues its requests. Those made between the start of a move and
    // its first frame still take effect at once.
    m_IsInMove = true;
    // The time is read before the step is added, so a zoom begins at exactly 0, and the cap makes
    // it end at exactly 1. With a move time of 1 and steps of 0.25, it is evaluated at 0, 0.25,
    // 0.5, 0.75 and 1.
    const float part = std::min(m_Timer / m_CameraMoveTime, 1.0f);
    if (zoom) m_PinCamera->size = zoom->Evaluate(part);
    m_Timer += step;
    if (part < 1) return;
    zoom = nullptr;
    // Both flags must be cleared before the waiting move starts, or it would be queued again.
    m_MoveCamera = m_IsInMove = false;
    if (m_NextMove) SetNewCameraPos(*m_NextMove, false, false);
}

} // namespace Vask
