/*
 * Shows a wingman's active skills as rows, learned ones first, and lets the player pick a row,
 * change its value or move it up and down. ShowPilot rebuilds the rows from profile and skill
 * tree, then resets selection and prompts. The first m_WingmanAIElementAmount entries of the row
 * list are the learned skills, and selection, moving and numbering all rely on that. Reorder swaps
 * list entries at once, but screen positions and stored priorities follow only in
 * UpdateElementPositions. Input is ignored during that animation, and closing the screen completes
 * it before saving.
 */
#include "frontend/screens/wingmen/WingmenAIScreenManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "core/types/SkillTypes.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "frontend/hub/ConsistentCanvasManager.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/PilotTabs.h"
#include "frontend/screens/wingmen/WingmenAIElement.h"
#include "frontend/widgets/MenuInput.h"
#include "save/profile/UserProfile.h"

namespace Vask {

FIELDS(WingmenAIScreenManager, CanvasManager, m_Tabs, m_WingmanAIElements)

static constexpr float dimmedRow = 0.25f;
// Length of one half of the animation: rows shrink for 0.1 seconds and grow for another 0.1.
static constexpr float squashSeconds = 0.1f;

// ---- opening and closing

void WingmenAIScreenManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    CanvasManager::Initialize(forceReinitialize, tagReference);
    // Stored positions show that the rows are already set up. A second pass would connect the
    // buttons again and add the positions twice.
    if (!m_AnchoredPositions.empty() || !tagReference) return;
    m_DefaultNavigationButtonContainer = navigationWhileMoving = tagReference->m_NavigationButtons;
    // Without the prompts on the right, for a wingman with fewer than two learned skills, where
    // there is nothing to reorder.
    m_NavContainerWithoutRightButtons.m_LeftButtons = navigationWhileMoving.m_LeftButtons;
    for (NavigationButton& prompt : navigationWhileMoving.m_RightButtons) prompt.m_TextMacro = "T_BUTTON_CONFIRM";

    using Screen = WingmenAIScreenManager;
    m_Tabs->Initialize({this, &Screen::SetSpecificCharacter}, {this, &Screen::PreviousCharacter}, {this, &Screen::NextCharacter});
    for (const Ref<WingmenAIElement>& row : m_WingmanAIElements) {
        row->Initialize(*this);
        // Positions belong to places in the list, not to rows, so they are read once, before any
        // row moves.
        m_AnchoredPositions.push_back(engine::RectTransform::Of(*row->object).AnchoredPosition());
    }
}

void WingmenAIScreenManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    m_Tabs->Refresh();
    ShowPilot(0);
    held.Swallow();
}

void WingmenAIScreenManager::TransitionOut(const Elements& ignoreElements) {
    if (!IsUp()) return;
    // The list may already be swapped while the priorities are not yet stored. Stopping the
    // animation and updating at once stores them before the profile is saved, and brings
    // half-squashed rows back to full height.
    if (reordering) reordering->Stop();
    UpdateElementPositions();
    if (moving.IsOpen()) SetPriorityMode(false);
    CanvasManager::TransitionOut(ignoreElements);
    m_Tabs->Select(-1);
    // Reads and clears the flag in one step, so that the next closing does not save again without
    // a new change.
    if (std::exchange(m_hasBeenChanged, false)) UserProfile::Instance()->SaveProfileData(0);
}

// ---- a wingman's rows

std::vector<const PilotSkillData::Skill*> WingmenAIScreenManager::ActiveSkillsOf(WINGMAN_NAME pilot) {
    Ref profile = UserProfile::Instance();
    const PilotClassData::PilotInfo* tree = profile->FindSkillTree(pilot);
    if (!tree) return {};
    // A copy, so that sorting leaves the profile's own tree as it is.
    std::vector<PilotClassData::SkillInfo> nodes = tree->skillInfos;
    std::ranges::stable_sort(nodes, {}, [](const PilotClassData::SkillInfo& node) { return node.skillIndex[1]; });

    std::vector<const PilotSkillData::Skill*> found;
    for (const PilotClassData::SkillInfo& node : nodes)
        for (const Ref<PilotSkillData>& record : profile->preloadedSkillData) {
            if (!record || record->skillFaction != MainMenuController::Side()) continue;
            const auto skill = std::ranges::find(record->skills, node.skillLabel, &PilotSkillData::Skill::skillLabel);
            // The same skill can be reached through more than one node or record, and comparing
            // addresses keeps it to one row. The pointers lead into the profile's preloaded
            // records and are valid only as long as those keep their skills.
            if (skill != record->skills.end() && skill->skillType == SkillType::ACTIVE && std::ranges::count(found, &*skill) == 0) found.push_back(&*skill);
        }
    return found;
}

void WingmenAIScreenManager::SetupAvailableActiveSkills(WINGMAN_NAME pilot) {
    static constexpr int notLearned = std::numeric_limits<int>::max();
    const auto priorityOf = [pilot](const PilotSkillData::Skill* skill) {
        const SkillSaveData* saved = UserProfile::Instance()->GetSpecificSkillSaveData(pilot, skill->skillLabel);
        // The largest number is reserved for skills not learned, which puts them at the end. A
        // learned skill is capped one below it, so no stored priority can make it look unlearned.
        // Priorities 2, not learned and 1 give the order 1, 2, not learned; equal ones stay in
        // tree order.
        return saved && saved->skillUnlocked ? std::min(saved->skillAutoTriggerPriority, notLearned - 1) : notLearned;
    };
    std::vector<const PilotSkillData::Skill*> skills = ActiveSkillsOf(pilot);
    std::ranges::stable_sort(skills, {}, priorityOf);

    m_WingmanAIElementAmount = 0;
    for (std::size_t i = 0; i < m_WingmanAIElements.size(); ++i) {
        WingmenAIElement& row = *m_WingmanAIElements[i].Get();
        row.object->SetActive(i < skills.size());
        // Rows without a skill are hidden, and skills beyond the number of rows are not shown.
        if (i >= skills.size()) continue;
        const bool isLearned = priorityOf(skills[i]) != notLearned;
        m_WingmanAIElementAmount += isLearned;
        row.SetupSkill(*skills[i], pilot, isLearned);
        row.m_CanvasGroup->alpha = isLearned ? 1 : dimmedRow;
    }
    // Renumbers the learned skills without gaps: stored priorities 5 and 9 become 1 and 2 as soon
    // as the wingman is shown.
    UpdateElementPositions();
}

void WingmenAIScreenManager::UpdateElementPositions() {
    const auto skillCount = std::ranges::count_if(m_WingmanAIElements, [](const Ref<WingmenAIElement>& row) { return row->object->IsActiveSelf(); });
    for (std::size_t i = 0; i < m_WingmanAIElements.size(); ++i) {
        WingmenAIElement& row = *m_WingmanAIElements[i].Get();
        engine::RectTransform::Of(*row.object).SetAnchoredPosition(m_AnchoredPositions[i]);
        row.object->SetLocalScale(1);
        // List index 0 becomes priority 1. Rows after the learned ones get 0, which leaves their
        // stored priority alone.
        row.SetPriority(int(i) < m_WingmanAIElementAmount ? int(i) + 1 : 0, int(skillCount));
    }
}

// The rows must be set up first: SelectSkill needs the number of learned skills, and
// SetPriorityMode chooses the prompts by it.
void WingmenAIScreenManager::ShowPilot(int index) {
    m_Tabs->Select(m_CurSelected = index);
    SetupAvailableActiveSkills(m_Tabs->PilotOf(index));
    SelectSkill(0);
    SetPriorityMode(false);
}

void WingmenAIScreenManager::SetSpecificCharacter(int index) {
    // The wingman cannot change while a row is being moved, since the move applies to the selected
    // row of the present one.
    if (!TakesInput() || moving.IsOpen() || index < 0 || index >= m_Tabs->Count()) return;
    ShowPilot(index);
    MainMenuSoundHandler::PlayButtonConfirm();
}

void WingmenAIScreenManager::PreviousCharacter() { SetSpecificCharacter(m_Tabs->Beside(m_CurSelected, -1)); }

void WingmenAIScreenManager::NextCharacter() { SetSpecificCharacter(m_Tabs->Beside(m_CurSelected, 1)); }

// Too high an index selects the last learned row, but a negative one is not caught here, so
// callers must pass 0 or more. With nothing learned the selection is null and no row shows its
// selector.
void WingmenAIScreenManager::SelectSkill(int index) {
    m_SelectedElement = Learned().empty() ? nullptr : Learned()[std::size_t(std::min(index, m_WingmanAIElementAmount - 1))];
    for (const Ref<WingmenAIElement>& row : m_WingmanAIElements) row->m_Selector->SetActive(row == m_SelectedElement);
}

// ---- order of the rows

void WingmenAIScreenManager::SetPriorityMode(bool isOn) {
    Ref hub = MainMenuController::Instance();
    isOn ? moving.Open() : moving.Close();
    // Only learned rows are touched; the others keep the dimmed look from
    // SetupAvailableActiveSkills.
    for (const Ref<WingmenAIElement>& row : Learned()) row->m_CanvasGroup->alpha = isOn && row != m_SelectedElement ? dimmedRow : 1;
    hub->m_ConsistentCanvas->ChangeNavigationButtons(isOn                           ? &navigationWhileMoving
                                                     : m_WingmanAIElementAmount < 2 ? &m_NavContainerWithoutRightButtons
                                                                                    : &m_DefaultNavigationButtonContainer);
}

void WingmenAIScreenManager::Reorder(WingmenAIElement& element, int step) {
    // An unlearned row has priority 0, so from is -1 and the move is refused. With three learned
    // skills, moving the third down gives 3, which is refused too.
    const int from = element.Priority() - 1, to = from + step;
    if (!TakesInput() || from < 0 || to < 0 || to >= m_WingmanAIElementAmount) return;
    // The selection refers to the row itself, not to its index, so it moves along with the row.
    std::swap(m_WingmanAIElements[std::size_t(from)], m_WingmanAIElements[std::size_t(to)]);
    m_hasBeenChanged = true;
    MainMenuSoundHandler::PlayButton();
    // While this handle is set, TakesInput is false, so no second swap can start before the rows
    // have settled.
    reordering = Start(PriorityTransition());
}

Routine WingmenAIScreenManager::PriorityTransition() {
    // The first pass flattens the learned rows, and they change places while flat; the second lets
    // them grow again. At a quarter of a pass the height is 0.75 when shrinking and 0.25 when
    // growing.
    for (const bool isGrowing : {false, true}) {
        for (Tween squash = Tween::InMenu(squashSeconds); squash; co_await squash.Next())
            for (const Ref<WingmenAIElement>& row : Learned()) row->object->SetLocalScale(Vec3(1, isGrowing ? squash.Part() : 1 - squash.Part(), 1));
        // Also resets the scale to 1. After the first pass the growing loop sets its own scale
        // before it waits, and after the second this gives the rows their exact height.
        UpdateElementPositions();
    }
}

// ---- input

void WingmenAIScreenManager::Tick() {
    CanvasManager::Tick();
    if (!TakesInput()) return;
    const MenuInput::Step step = MenuInput::ReadStep(held);
    if (step.tab != 0) return m_Tabs->Turn(step.tab);
    // With nothing learned, only the tabs react.
    if (!m_SelectedElement) return;
    if (step.right != 0 || step.down != 0) ReadSteps(step.right, step.down);
    else if (MenuInput::ButtonDown(GamePadButton::kButtonA) && m_WingmanAIElementAmount > 1) SetPriorityMode(!moving.IsOpen());
    else if (MenuInput::ButtonDown(GamePadButton::kButtonB) && moving.IsOpen()) SetPriorityMode(false);
}

void WingmenAIScreenManager::ReadSteps(int right, int down) {
    if (moving.IsOpen()) {
        // Left and right do nothing while a row is moved. Reorder plays its own sound, and only
        // when the move is possible, hence the early return.
        if (down != 0) Reorder(*m_SelectedElement.Get(), down);
        return;
    }
    // Wraps around at both ends. With three learned skills, going up from the first gives (1 - 1 -
    // 1 + 3) % 3 = 2, the third; without the added amount the result would be negative.
    if (down != 0) SelectSkill((m_SelectedElement->Priority() - 1 + down + m_WingmanAIElementAmount) % m_WingmanAIElementAmount);
    else m_SelectedElement->ChangeValue(right);
    MainMenuSoundHandler::PlayButton();
}

} // namespace Vask
