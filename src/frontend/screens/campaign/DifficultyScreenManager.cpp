/*
 * Runs the choice among three fixed posters and carries it into the profile. Clicks and the pad's
 * A button both end in DifficultyElement::Press, which selects, refuses or confirms, depending on
 * the poster's state. On confirming, the poster writes the profile first, and the manager's
 * Confirm then decides where to go, by whether a hub exists and which screen it is in. A changed
 * difficulty is not saved at once: it registers a handler that saves when the closing transition
 * ends. Each poster's m_Unlocked is a copy of what the profile says, and CheckForUnlock refreshes
 * it.
 */
#include "frontend/screens/campaign/DifficultyScreenManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "engine/object/Fields.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "frontend/hub/BackgroundChanger.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/screens/LevelBehind.h"
#include "frontend/widgets/ControlTextsHandler.h"
#include "frontend/widgets/MenuInput.h"
#include "input/InputMaster.h"
#include "input/menus/MenuStack.h"
#include "save/profile/UserProfile.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(DifficultyElement, Component, m_DifficultyTextMakro, m_DifficultyImage, m_UnlockedSprite, m_LockedSprite, m_LockedAxisSprite,
       m_MaskImage, m_SelectedMaskColor, m_UnselectedMaskColor, m_Highlight, confirmSign, m_UnSelectedScale, m_MinScale, m_MaxScale,
       m_WobbleSpeed, m_InputAnimationTime, m_InputAnimationScale)
FIELDS(DifficultyScreenManager, CanvasManager, m_EasyElement, m_MediumElement, m_HardElement, m_DifficultyText, m_Content,
       m_PositionBesideTags, m_ScaleBesideTags)

static bool IsHardOpen(CampaignFaction side) {
    const SaveProfile* profile = MainMenuController::Profile();
    // Each side has its own flag. Any other side, or a missing profile, counts as locked.
    return profile && (side == CampaignFaction::ALLIES ? profile->hardModeUnlocked : side == CampaignFaction::AXIS && profile->hardModeUnlockedAxis);
}

// ---- a poster

void DifficultyElement::Initialize(GameDifficulty difficulty, DifficultyScreenManager* screen) {
    // A null m_ScreenManager marks the first call. A forced reinitialization comes here again and
    // must not add a second click handler.
    if (!m_ScreenManager) object->GetOrAdd<engine::EventTrigger>()->Add(engine::PointerEventKind::Click, this, &DifficultyElement::OnClick);
    m_Difficulty = difficulty;
    m_ScreenManager = screen;
    CheckForUnlock();
}

bool DifficultyElement::CheckForUnlock() {
    // Only HARD can be locked, and only if it has an image. The other posters keep the initial
    // value, which is unlocked.
    if (m_Difficulty != GameDifficulty::HARD || !m_DifficultyImage) return m_Unlocked;
    const CampaignFaction side = MainMenuController::Side();
    m_Unlocked = IsHardOpen(side);
    const Ref locked = side == CampaignFaction::AXIS && m_LockedAxisSprite ? m_LockedAxisSprite : m_LockedSprite;
    m_DifficultyImage->sprite = m_Unlocked ? m_UnlockedSprite : locked;
    m_DifficultyImage->SetEnabled(bool(m_DifficultyImage->sprite));
    return m_Unlocked;
}

void DifficultyElement::SetIsSelected(bool selected) {
    m_IsSelected = selected;
    wobble.Restart();
    m_MaskImage->color = selected ? m_SelectedMaskColor : m_UnselectedMaskColor;
    if (m_Highlight) m_Highlight->SetActive(selected);
    if (confirmSign) confirmSign->SetActive(selected && m_Unlocked);
    if (selected) return;
    // A bump that is still running would overwrite the resting scale set below.
    Stop(m_InputAnimation);
    object->SetLocalScale(m_UnSelectedScale);
}

void DifficultyElement::Tick() {
    // While the bump runs, it alone sets the scale. At 0.5 seconds from small to large, the rate
    // passed to Step is 2 per second.
    if (m_IsSelected && !m_InputAnimation) object->SetLocalScale(engine::Lerp(m_MinScale, m_MaxScale, wobble.Step(1 / m_WobbleSpeed)));
}

void DifficultyElement::Press() {
    if (!m_ScreenManager->IsUp() || m_ScreenManager->IsInTransition()) return;
    if (!m_IsSelected) {
        // The difficulty's value serves as the poster's index, so EASY, NORMAL and HARD have to be
        // 0, 1 and 2.
        m_ScreenManager->Select(int(m_Difficulty));
    } else if (!m_Unlocked) {
        // Pressing again during the bump repeats the sound but does not start a second bump.
        if (!m_InputAnimation) m_InputAnimation = Start(Pop(object, m_InputAnimationScale, m_InputAnimationTime));
        MainMenuSoundHandler::PlayUnlockSkillDeny();
    } else {
        MainMenuSoundHandler::PlayMenuSelect(1);
        // Has to come before Confirm: the save is tied to the end of the closing transition, so it
        // must be registered before the screen starts to close.
        SetDifficulty();
        m_ScreenManager->Confirm();
    }
}

void DifficultyElement::SetDifficulty() {
    // The exchange returns the old value, so only a real change asks for a save: NORMAL to HARD
    // does, HARD to HARD does not.
    if (m_Unlocked && std::exchange(MainMenuController::Profile()->mSelectedGameDifficulty(), m_Difficulty) != m_Difficulty)
        m_ScreenManager->SaveWhenClosed();
}

// ---- the screen

void DifficultyScreenManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    if (m_IsInitialized && !forceReinitialize) return;
    CanvasManager::Initialize(forceReinitialize, tagReference);
    m_EasyElement->Initialize(GameDifficulty::EASY, this);
    m_MediumElement->Initialize(GameDifficulty::NORMAL, this);
    m_HardElement->Initialize(GameDifficulty::HARD, this);
    Select(1);
}

DifficultyElement& DifficultyScreenManager::Selected() const {
    // The index is unchecked here; Select keeps it between 0 and 2.
    return *std::array{m_EasyElement, m_MediumElement, m_HardElement}[std::size_t(m_CurSelected)];
}

int DifficultyScreenManager::Select(int idx) {
    // A step past either end wraps: 3 becomes 0 and -1 becomes 2.
    m_CurSelected = idx > 2 ? 0 : idx < 0 ? 2 : idx;
    for (const Ref<DifficultyElement>& element : {m_EasyElement, m_MediumElement, m_HardElement}) element->SetIsSelected(element == &Selected());
    // For a locked poster, the text tells about unlocking instead of describing the difficulty.
    const std::string key = Selected().CheckForUnlock() ? std::string(Selected().m_DifficultyTextMakro) : "T_DIFFICULTY_UNLOCK_TEXT";
    TextAdjustmentManager::Write(*m_DifficultyText, Language::Get(key), true);
    // Stays silent while the screen is not up, as for the first selection in Initialize.
    if (IsUp()) MainMenuSoundHandler::PlayButton();
    return m_CurSelected;
}

bool DifficultyScreenManager::CurrentCampaignExtremeUnlocked() {
    const SaveProfile* profile = MainMenuController::Profile();
    return profile && profile->currentCampaign && IsHardOpen(profile->currentCampaign->campaign);
}

void DifficultyScreenManager::CheckForExclamationMark() {
    // The first condition is false without a profile, so the dereference after it is reached only
    // when there is one.
    SetShowMarkOnTag(CurrentCampaignExtremeUnlocked() && MainMenuController::Profile()->newDifficultyUnlocked);
}

void DifficultyScreenManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    engine::RectTransform::Of(*m_Content).SetAnchoredPosition3D(m_CameFromStartup ? Vec3(0) : m_PositionBesideTags);
    m_Content->SetLocalScale(m_CameFromStartup ? 1 : m_ScaleBesideTags);
    if (m_CameFromStartup) BackgroundChanger::ShowSky(true);
    // Select updates the confirm sign from the stored m_Unlocked before it refreshes that value,
    // so the hard poster has to be brought up to date first.
    m_HardElement->CheckForUnlock();

    SaveProfile& profile = *MainMenuController::Profile();
    // Without a difficulty in the profile, NORMAL is preselected, but nothing is written yet.
    Select(int(profile.mSelectedGameDifficulty() == GameDifficulty::NONE ? GameDifficulty::NORMAL : profile.mSelectedGameDifficulty()));
    // The exclamation mark stays until the player has opened this screen in a campaign whose hard difficulty is unlocked.
    if (CurrentCampaignExtremeUnlocked() && std::exchange(profile.newDifficultyUnlocked, false)) {
        // The flag has just been cleared, so this call takes the mark off the tag.
        CheckForExclamationMark();
        UserProfile::Instance()->SaveProfileData(0);
    }
    // What follows is needed only over a level, where there is no hub.
    if (MainMenuController::Instance()) return;
    InputMaster::InputTypeChanged.AddUnique(this, &DifficultyScreenManager::OnLastInputChanged);
    LevelBehind::HideFrame();
    if (InputMaster::LastInputType() == InputType::GAMEPAD) OnLastInputChanged(InputType::GAMEPAD);
}

void DifficultyScreenManager::TransitionOut(const Elements& ignoreElements) {
    // Keeps a repeated call from running the closing steps below again.
    if (!IsUp()) return;
    CanvasManager::TransitionOut(ignoreElements);
    // Also resets the flag, so the next opening counts as beside the tags unless it is set again.
    if (std::exchange(m_CameFromStartup, false)) BackgroundChanger::ShowSky(false);
    InputMaster::InputTypeChanged.Remove(this, &DifficultyScreenManager::OnLastInputChanged);
    if (LevelBehind::IsAtItsEnd()) LevelBehind::BringEndScreenBack();
    // Closing the screen sets the difficulty of the selected poster, even if the player has not confirmed it. A campaign that
    // has no difficulty yet gets one only by a press on a poster.
    if (MainMenuController::Profile()->mSelectedGameDifficulty() != GameDifficulty::NONE) Selected().SetDifficulty();
}

void DifficultyScreenManager::OnLastInputChanged(InputType newInput) {
    Ref prompts = LevelBehind::Prompts();
    const bool show = newInput == InputType::GAMEPAD;
    // Hiding the prompts goes through for any other device, but showing them also requires
    // InputMaster itself to report a gamepad.
    if (!prompts || (show && InputMaster::LastInputType() != InputType::GAMEPAD)) return;
    prompts->ShowRightButtons(show, {.buttonTypes = {ButtonType::ACTION_A}});
    prompts->ShowLeftButtons(show, {.buttonTypes = {ButtonType::ACTION_B}});
}

void DifficultyScreenManager::Confirm() {
    Ref hub = MainMenuController::Instance();
    if (!hub) return CloseOverLevel();
    // With a hub but outside its difficulty screen, the posters are open behind a tag, so only
    // that canvas closes. The lines below serve a new campaign.
    if (!hub->IsInDifficultyScreen()) return hub->CloseCurrentCanvas(true);
    if (hub->StartPrologIfDue()) return;
    TransitionOut({});
    hub->InitializeGameMenu();
    hub->InitializeSkillScreenArea();
}

void DifficultyScreenManager::CloseOverLevel() {
    // The pause menu does the closing; if there is none, nothing happens.
    if (auto* pause = engine::FindAnywhere<Popup_PauseMenu>()) pause->OnDifficultyClick();
}

// AddUnique lets several changes during one visit end in a single save.
void DifficultyScreenManager::SaveWhenClosed() { FirstElement()->OnTransitionOutEnd.AddUnique(this, &DifficultyScreenManager::SaveOnTransitionEnd); }

void DifficultyScreenManager::SaveOnTransitionEnd() {
    // Removes itself, so a later closing without a change does not save again.
    FirstElement()->OnTransitionOutEnd.Remove(this, &DifficultyScreenManager::SaveOnTransitionEnd);
    UserProfile::Instance()->SaveProfileData(0);
}

void DifficultyScreenManager::Tick() {
    CanvasManager::Tick();
    if (!IsUp() || IsInTransition() || InputBlocked()) return;
    if (GlobalController::Instance()->InternalCurrentGameState == GameState::INBETWEEN_LEVEL) return;
    const int direction = MenuInput::Horizontal();
    // A step does not rule out A in the same frame; A then presses the poster that has just been
    // selected.
    if (held.Steps(direction != 0)) Select(m_CurSelected + direction);
    // A is ignored just after the menu stack has changed, so the press that caused the change does
    // not also confirm a difficulty.
    if (!MenuStack::HasJustChanged() && MenuInput::ButtonDown(GamePadButton::kButtonA)) Selected().Press();
    else if (!MainMenuController::Instance() && MenuInput::ButtonDown(GamePadButton::kButtonB)) CloseOverLevel();
}

} // namespace Vask
