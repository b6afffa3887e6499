/*
 * Runs the skill screen from opening to closing: it reads input, shows one pilot's tree, has
 * skills learned or reset, and keeps coins, marks and prompts up to date. Initialize must come
 * first, since it fills the tabs and hooks up the events. Learning changes the profile first, then
 * the buttons, then the selection. The number of coins follows later through CountCoins, whose
 * handle `effect` keeps input out meanwhile. ShowSelection redraws what depends on the selected
 * node, so it has to run after a change of node or state.
 */
#include "frontend/screens/skills/SkillScreenManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "core/types/SkillLabel.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/popups/CharacterFiles.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/screens/LevelBehind.h"
#include "frontend/screens/PilotTabs.h"
#include "frontend/screens/skills/MenuSkillButton.h"
#include "frontend/screens/skills/MenuSkillInfoPanel.h"
#include "frontend/screens/skills/ResetSkillConfirmElement.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/ControlTextsHandler.h"
#include "frontend/widgets/MenuBurst.h"
#include "frontend/widgets/MenuButtonPanel.h"
#include "frontend/widgets/MenuClickButton.h"
#include "frontend/widgets/MenuInput.h"
#include "frontend/widgets/MenuSelectable.h"
#include "input/InputMaster.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"
#include "story/text/Language.h"

namespace Vask {

FIELDS(SkillScreenManager, CanvasManager, m_Tabs, m_SkillContent, m_LineHolder, m_SkillSelector, m_SkillButton, m_Line, m_FirstPosition, m_SkillPadding,
       m_InfoPanel, m_ResetWarning, m_ResetSkillsButton, m_UpgradeSkillButton, m_UpgradeCoinText, m_UpgradeFX, m_CoinFX, m_LockedColor,
       m_UnlockedColor, m_UpgradedColor, m_ActiveSkillFrame, m_ActiveSkillLockFrame, m_SkillFrame, m_SkillLockFrame, m_Ranks, m_FxDelay,
       m_CoinFxDelay, m_SkillDeniedAnimDuration, m_SkillDeniedAnimationScale, m_Files, m_FileButton)

// ---- opening and closing

void SkillScreenManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    CanvasManager::Initialize(forceReinitialize, tagReference);
    if (tagReference) m_NavButtonContainer = &tagReference->m_NavigationButtons;
    // Filled tabs mean that the set-up below has already run. A second run would add the click and
    // coin handlers again. The lines above are outside this guard, so a later call can still
    // supply the tag's navigation buttons.
    if (m_Tabs->Count() > 0) return;
    m_ResetSkillsButton->Initialize(this);
    m_UpgradeSkillButton->Initialize(this);
    m_FileButton->Initialize({this, &SkillScreenManager::OpenFile}, Color());
    m_ResetWarning->Dismiss();
    m_Tabs->Initialize({this, &SkillScreenManager::SetSpecificCharacter}, {this, &SkillScreenManager::PreviousCharacter}, {this, &SkillScreenManager::NextCharacter});
    m_SkillContent->Parent()->GetOrAdd<engine::EventTrigger>()->Add(engine::PointerEventKind::Click, this, &SkillScreenManager::OnTreeClick);
    UserProfileController::Instance()->UpdateCoins.Add(this, &SkillScreenManager::UpdateSkillCoins);
}

void SkillScreenManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    if (!MainMenuController::Instance()) LevelBehind::HideFrame();
    for (auto* label : object->GetAllInChildren<ChapterLabelChanger>(engine::WithInactive)) label->CheckForUnlock();
    m_Tabs->Refresh();
    // Builds the tree anew at each opening, for the pilot who was selected last, so the nodes take
    // their states from the present profile.
    ShowPilot(m_InternalCurSelected);
    UpdateSkillCoins();
    ShowPrompts();
    InputMaster::InputTypeChanged.AddUnique(this, &SkillScreenManager::OnLastInputChanged);
    held.Swallow();
}

void SkillScreenManager::TransitionOut(const Elements& ignoreElements) {
    if (!IsUp()) return;
    m_ResetWarning->Dismiss();
    m_Files->Dismiss();
    CanvasManager::TransitionOut(ignoreElements);
    // The flag is cleared as it is read, so closing the screen again without learning anything
    // does not save again.
    if (std::exchange(SomethingChanged, false)) UserProfile::Instance()->SaveProfileData(0);
    InputMaster::InputTypeChanged.Remove(this, &SkillScreenManager::OnLastInputChanged);
    ShowPrompts();
    if (LevelBehind::IsAtItsEnd()) LevelBehind::BringEndScreenBack();
}

// Shows buttons for mouse and fingers. For a pad, shows prompts in the corners if the screen lies over a level. In the main
// menu, the bar at the foot has these prompts.
void SkillScreenManager::ShowPrompts() {
    const InputType input = InputMaster::LastInputType();
    ShowClickButtons(IsUp() && input == InputType::KEYBOARD);
    if (input == InputType::GAMEPAD) ShowWords(IsUp());
}

void SkillScreenManager::OnLastInputChanged(InputType newInput) {
    const bool clicks = newInput == InputType::KEYBOARD;
    ShowClickButtons(clicks);
    // A switch to the keyboard removes the words and a switch to a pad brings them back. For
    // another kind of input they stay as they are.
    if (LevelBehind::IsAtItsEnd() && (clicks || InputMaster::LastInputType() == InputType::GAMEPAD)) ShowWords(!clicks);
}

void SkillScreenManager::ShowClickButtons(bool show) {
    for (const Ref<MenuClickButton>& button : {m_ResetSkillsButton, m_UpgradeSkillButton}) show ? button->Show() : button->Hide();
    m_FileButton->EnableClickButton(show);
}

void SkillScreenManager::ShowWords(bool show) {
    Ref prompts = LevelBehind::Prompts();
    if (!prompts) return;
    prompts->ShowRightButtons(show, {{Language::Get("T_BUTTON_UPGRADE")}, {ButtonType::ACTION_A}, Language::Get("T_BUTTON_RESETSKILLS"), ButtonType::ACTION_Y});
    prompts->ShowLeftButtons(show, {{Language::Get("T_BUTTON_BACK")}, {ButtonType::ACTION_B}});
}

// ---- input

bool SkillScreenManager::TakesInput() const {
    // `effect` holds the CountCoins routine after learning or resetting. Until it ends, the player
    // can't change the pilot, move the selection or open the reset question.
    return IsUp() && !IsInTransition() && !InputBlocked() && !effect;
}

void SkillScreenManager::Tick() {
    CanvasManager::Tick();
    if (!TakesInput()) return;
    using enum GamePadButton;
    // One frame leads to one action at most, in the order of this chain: tabs, then movement, then
    // buttons. If a step has both directions, the vertical one wins and the sideways part is
    // dropped, so Move gets only one of them.
    const MenuInput::Step step = MenuInput::ReadStep(held);
    if (step.tab != 0) m_Tabs->Turn(step.tab);
    else if (step.right != 0 || step.down != 0) Move(step.down != 0 ? 0 : step.right, step.down);
    else if (!MenuStack::HasJustChanged() && MenuInput::ButtonDown(kButtonA)) ClickSelectedSkill();
    else if (MenuInput::ButtonDown(kButtonX)) OpenFile();
    else if (MenuInput::ButtonDown(kButtonY)) TryResetSkills();
    else if (Ref game = GameController::Instance(); game && MenuInput::ButtonDown(kButtonB)) game->popupManager->popup_PauseMenu->OnSkillClick();
}

void SkillScreenManager::PreviousCharacter() { SetSpecificCharacter(m_Tabs->Beside(CurSelected(), -1)); }

void SkillScreenManager::NextCharacter() { SetSpecificCharacter(m_Tabs->Beside(CurSelected(), 1)); }

void SkillScreenManager::SetSpecificCharacter(int index) {
    // The range check also covers what Beside returns for the previous and next pilot, so neither
    // caller tests its index.
    if (!TakesInput() || index < 0 || index >= m_Tabs->Count()) return;
    ShowPilot(index);
    MainMenuSoundHandler::PlayButtonConfirm();
}

void SkillScreenManager::OpenFile() {
    if (TakesInput()) m_Files->OpenFile(CurSelected());
}

// Unlike SetSpecificCharacter, this does not ask TakesInput and plays no sound, so TransitionIn
// can use it while the screen is still opening. The tree must be built before the selection is
// set, because NextInColumn searches the new buttons.
void SkillScreenManager::ShowPilot(int index) {
    m_InternalCurSelected = index;
    m_Tabs->Select(index);
    GenerateSKillTree(m_Tabs->PilotOf(index));
    // The Allied leader always has the first column's first skill, so for him the selection starts in the second column.
    SetSelectorPosition(NextInColumn(index == 0 && MainMenuController::Side() == CampaignFaction::ALLIES ? 1 : 0, 0, 1));
}

bool SkillScreenManager::CanLearn(const MenuSkillButton& button) {
    // Exactly enough coins will do: a skill that costs 3 can be learned with 3 coins.
    return button.ButtonSkillState() == SkillState::UNLOCKED && button.SkillInfo->skillCosts <= UserProfileController::Instance()->GetUpgradeCoinCount();
}

// ---- learning

void SkillScreenManager::ClickSelectedSkill() {
    if (m_CurSelectedButton) m_CurSelectedButton->OnButtonClick();
}

bool SkillScreenManager::RequestSkillUpgrade(const PilotClassData::SkillInfo& skillInfo) {
    // The profile decides. If it refuses, nothing on the screen has been touched yet and the
    // caller gets false.
    if (!UserProfileController::Instance()->RequestSkillUpgradeInProfile(skillInfo, m_CurSelectedWingman, false)) return false;
    SomethingChanged = true;
    // All shown nodes are checked, not just the learned one, since a new skill can fulfil what
    // other nodes depend on. ShowSelection comes afterwards because it reads the states that the
    // buttons store.
    for (const Ref<MenuSkillButton>& button : m_CurButtons) button->CheckForUnlockCondition(true, false);
    ShowSelection();
    return true;
}

void SkillScreenManager::PlayUpgradeFX(const MenuSkillButton& button) {
    m_UpgradeFX->object->SetPosition(button.object->Position());
    m_UpgradeFX->Play();
    // Storing the handle blocks input until the coins have been counted. With the default delays
    // that is 0.1 + 0.5 = 0.6 seconds.
    effect = Start(CountCoins(m_FxDelay));
}

Routine SkillScreenManager::CountCoins(float delay) {
    co_await WaitInMenu(delay);
    m_CoinFX->Play();
    co_await WaitInMenu(m_CoinFxDelay);
    // Calls the handlers of this event, among them UpdateSkillCoins, which Initialize has added.
    UserProfileController::Instance()->UpdateCoins();       // shows the coins here and in PlayerLevelDisplay
    ShowSelection();
}

void SkillScreenManager::UpdateSkillCoins() {
    Ref profile = UserProfileController::Instance();
    // Without a profile, the number and the marks stay as they were.
    if (!MainMenuController::Profile()) return;
    const int coins = profile->GetUpgradeCoinCount();
    m_UpgradeCoinText->text = std::to_string(coins);
    bool canAnybodyLearn = false;
    for (const Ref<MenuSelectableWithController>& tab : m_Tabs->m_Characters) {
        const WINGMAN_NAME pilot = m_Tabs->PilotOf(tab->m_HelperNumber);
        const PilotClassData::PilotInfo* tree = UserProfile::Instance()->FindSkillTree(pilot);
        // A pilot gets the mark as soon as one node is both unlocked and affordable. With 4 coins,
        // an unlocked node for 5 does not count, nor does a locked one for 2. A pilot without a
        // tree gets no mark.
        tab->SetShowExclamationMark(tree && std::ranges::any_of(tree->skillInfos, [&](const PilotClassData::SkillInfo& node) {
            return profile->GetSkillState(node, pilot) == SkillState::UNLOCKED && node.skillCosts <= coins;
        }));
        canAnybodyLearn |= tab->ShowExclamationMark();
    }
    SetShowMarkOnTag(canAnybodyLearn);
}

// ---- resetting the skills

bool SkillScreenManager::TryResetSkills() {
    // Also returns false while the screen takes no input, so false alone does not prove that no
    // skill is learned.
    if (!TakesInput() || !UserProfileController::Instance()->IsAnySkillLearned(MainMenuController::Side())) return false;
    m_ResetWarning->Open(*this);
    return true;
}

void SkillScreenManager::ResetSkills() {
    const CampaignFaction side = MainMenuController::Side();
    const PilotClassData* trees = UserProfile::Instance()->GetPreloadedPilotClassData(side);
    if (!trees) return;
    MainMenuSoundHandler::PlayResetSkill();
    UserProfileController::Instance()->ResetAllSkills(side, *trees);
    // Must stand before the loop below. The buttons still hold their states from before the reset,
    // and these tell whether the shown pilot loses a skill; CheckForUnlockCondition then brings
    // the buttons up to date.
    const bool hasAnyToGive = std::ranges::any_of(m_CurButtons, [](const auto& button) { return button->ButtonSkillState() == SkillState::UPGRADED; });
    for (const Ref<MenuSkillButton>& button : m_CurButtons) button->CheckForUnlockCondition(true, true);
    engine::LogInfo("SkillIsReseted: ", hasAnyToGive ? "True" : "False");
    const RoutineHandle counting = Start(CountCoins(0));
    // The coins are counted in either case, because the reset covers all pilots of the side. Input
    // waits for it only if the tree on the screen had learned skills.
    if (hasAnyToGive) effect = counting;
}

// ---- the selection

void SkillScreenManager::SetSelectorPosition(MenuSkillButton* button) {
    m_CurSelectedButton = button;
    ShowSelection();
}

void SkillScreenManager::ShowSelection() {
    // A tree without nodes has no selection. Frame and panel are then hidden, and the rest is
    // skipped because it reads the selected button.
    m_SkillSelector->SetActive(bool(m_CurSelectedButton));
    m_InfoPanel->object->SetActive(bool(m_CurSelectedButton));
    if (!m_CurSelectedButton) return;
    m_SkillSelector->SetPosition(m_CurSelectedButton->object->Position());
    m_InfoPanel->SetInfo(*this, *m_CurSelectedButton.Get());
    for (const Line& line : lines) {
        // This sets the whole colour including its alpha, so the alpha has to be set after it.
        // Lines that touch the selected node are opaque, the others faint at 0.16.
        line.image->color = line.from->ButtonSkillState() == SkillState::UPGRADED ? m_UpgradedColor : Color();
        line.image->color.a = line.from == m_CurSelectedButton || line.to == m_CurSelectedButton ? 1 : 0.16f;
    }

    const bool canReset = UserProfileController::Instance()->IsAnySkillLearned(MainMenuController::Side());
    m_UpgradeSkillButton->ShowAsPossible(CanLearn(*m_CurSelectedButton.Get()));
    m_ResetSkillsButton->ShowAsPossible(canReset);
    // Null until Initialize has been given a tag reference.
    if (!m_NavButtonContainer) return;
    const bool isPossible[] = {m_CurSelectedButton->ButtonSkillState() == SkillState::UNLOCKED, canReset};
    // Pairs the prompts with isPossible by position: 0 is learning, 1 is resetting. The smaller of
    // the two sizes is the limit, so a bar with one prompt is fine and a third prompt keeps its
    // colour.
    for (std::size_t i = 0; i < std::min(m_NavButtonContainer->m_RightButtons.size(), std::size(isPossible)); ++i)
        if (Ref prompt = m_NavButtonContainer->m_RightButtons[i].m_BtnTemplate) prompt->ChangeTextColor(isPossible[i] ? Color() : Color{0.5f, 0.5f, 0.5f, 1});
}

} // namespace Vask
