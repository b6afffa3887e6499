/*
 * Shows a pilot's skill tree as a grid in which each cell toggles one rank of a skill in the save
 * data. ShowPilot rebuilds the grid whenever a tab is chosen, and Tick moves the selector or
 * triggers the selected cell. The cells hold no learned state: they read the profile through the
 * handler's m_SelectedWingman, so after a change ShowStates repaints them all.
 */
#include "tools/debug/DebugSkillHandler.h"

#include "core/types/SkillLabel.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/PilotTabs.h"
#include "frontend/widgets/MenuInput.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSystem.h"
#include "wingmen/Wingman.h"

namespace Vask {

FIELDS(DebugSkillButton, Component, m_SkillImage, m_Rank)
FIELDS(DebugSkillHandler, Component, m_Tabs, m_SkillButton, m_FirstPosition, m_Selector, m_SkillStep, m_Ranks)

static std::span<SkillSaveData> SavedSkillsOf(WINGMAN_NAME pilot) {
    // The span refers to the profile's own data, so SetSkill changes the save through it; do not
    // keep it while that data may be resized. A pilot without an entry gives an empty span, which
    // leaves all cells dimmed.
    for (WingmanSaveData& saved : MainMenuController::Profile()->wingmanSaveData)
        if (saved.wingmanName == pilot) return saved.wingmanSkillsSaveData;
    return {};
}

// ---- a cell of the grid

void DebugSkillButton::Initialize(DebugSkillHandler& handler, const PilotClassData::SkillInfo& node) {
    // The cell keeps a bare link to its handler, which must outlive it.
    m_SkillHandler = &handler;
    m_SkillLabel = node.skillLabel;
    m_SkillRank = node.skillRank;
    const PilotSkillData::Skill* skill = PilotSystem::Instance()->GetSpecificSkillData(m_SkillLabel);
    if (!skill) engine::LogInfo("No SkillSprite Found");
    m_SkillImage->sprite = skill ? skill->menuIconBase : nullptr;
    // Rank 1 uses the first sprite. A rank of 0 wraps round to a huge index, fails the size check
    // and shows none.
    m_Rank->sprite = std::size_t(m_SkillRank - 1) < handler.m_Ranks.size() ? handler.m_Ranks[std::size_t(m_SkillRank - 1)] : nullptr;
    object->GetOrAdd<engine::EventTrigger>()->Add(engine::PointerEventKind::Click, this, &DebugSkillButton::OnClick);
}

void DebugSkillButton::ShowState() {
    const auto isLearned = [&](const SkillSaveData& saved) { return saved.skillLabel == m_SkillLabel && saved.skillRank == m_SkillRank && saved.skillUnlocked; };
    // A cell is bright only if this exact rank is unlocked; a higher rank of the same skill does
    // not count.
    m_SkillImage->color = m_Rank->color = std::ranges::any_of(SavedSkillsOf(m_SkillHandler->m_SelectedWingman), isLearned) ? Color() : Color{0.35f, 0.35f, 0.35f, 1};
}

void DebugSkillButton::SetSkill() {
    const WINGMAN_NAME name = m_SkillHandler->m_SelectedWingman;
    bool learns = false;
    for (SkillSaveData& saved : SavedSkillsOf(name))
        if (saved.skillLabel == m_SkillLabel && saved.skillRank == m_SkillRank) learns = saved.skillUnlocked = !saved.skillUnlocked;
    // Learning rank 3 also unlocks ranks 1 and 2, while removing a rank leaves the others alone.
    // This needs a second pass, because lower ranks may come earlier in the list than the one that
    // sets learns.
    for (SkillSaveData& saved : SavedSkillsOf(name))
        if (learns && saved.skillLabel == m_SkillLabel && saved.skillRank < m_SkillRank) saved.skillUnlocked = true;
    m_SkillHandler->ShowStates();

    // Only a pilot among the current ones has skills to rebuild, and the profile is saved on that
    // path. For others the change stays in the loaded profile and the message is logged.
    for (const Ref<Pilot>& pilot : PilotSystem::Instance()->GetCurrentPilots()) {
        if (!pilot || !pilot->wingman || pilot->wingman->wingmanName != name) continue;
        PilotSystem::Instance()->RebuildSkills(*pilot);
        UserProfile::Instance()->SaveProfileData(0);
        return;
    }
    engine::LogInfo("Pilot is not Available");
}

// ---- the grid

void DebugSkillHandler::OnFirstTick() {
    m_Tabs->Initialize({this, &DebugSkillHandler::ShowPilot}, {this, &DebugSkillHandler::Previous}, {this, &DebugSkillHandler::Next});
    m_Tabs->Refresh();
    ShowPilot(0);
}

void DebugSkillHandler::Previous() { ShowPilot(m_Tabs->Beside(m_CurSelectedIdx, -1)); }

void DebugSkillHandler::Next() { ShowPilot(m_Tabs->Beside(m_CurSelectedIdx, 1)); }

void DebugSkillHandler::ShowPilot(int index) {
    m_Tabs->Select(m_CurSelectedIdx = index);
    m_SelectedWingman = m_Tabs->PilotOf(index);
    // The exchange empties m_SkillColumns first, so the member no longer refers to cells that are
    // being destroyed.
    for (const auto& cells : std::exchange(m_SkillColumns, {}))
        for (const Ref<DebugSkillButton>& cell : cells) engine::Destroy(cell->object);

    const PilotClassData::PilotInfo* tree = UserProfile::Instance()->FindSkillTree(m_SelectedWingman);
    // A copy, so that sorting leaves the profile's tree as it is. Without a tree the grid stays
    // empty.
    std::vector<PilotClassData::SkillInfo> nodes = tree ? tree->skillInfos : std::vector<PilotClassData::SkillInfo>();
    // Column first, then row. The loop opens a new column whenever skillIndex[0] changes, so
    // unsorted nodes would split one column into several.
    std::ranges::stable_sort(nodes, {}, [](const auto& node) { return std::pair(node.skillIndex[0], node.skillIndex[1]); });
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        if (i == 0 || nodes[i].skillIndex[0] != nodes[i - 1].skillIndex[0]) m_SkillColumns.emplace_back();
        auto* cell = engine::Instantiate(m_SkillButton->Root(), m_FirstPosition.Get())->Get<DebugSkillButton>();
        cell->Initialize(*this, nodes[i]);
        // Row 1 lies at height 0 and higher rows go down: index (2, 3) lands 2 steps along x and
        // -2 along y.
        cell->object->SetLocalPosition(Vec3(Vec2(nodes[i].skillIndex[0], 1 - nodes[i].skillIndex[1]) * m_SkillStep, 0));
        m_SkillColumns.back().push_back(cell);
    }
    ShowStates();
    Select(0, 0);
}

void DebugSkillHandler::ShowStates() {
    for (const auto& cells : m_SkillColumns)
        for (const Ref<DebugSkillButton>& cell : cells) cell->ShowState();
}

void DebugSkillHandler::Select(int newColumn, int newRow) {
    if (m_SkillColumns.empty()) return;
    // Both indices stop at the edges. The row is limited by the new column: coming from row 4 to a
    // column of two cells selects row 1. No column is empty, since ShowPilot adds a cell to each
    // one it opens.
    column = std::clamp(newColumn, 0, int(m_SkillColumns.size()) - 1);
    const auto& cells = m_SkillColumns[std::size_t(column)];
    row = std::clamp(newRow, 0, int(cells.size()) - 1);
    m_Selector->SetPosition(cells[std::size_t(row)]->object->Position());
}

void DebugSkillHandler::Tick() {
    const MenuInput::Step step = MenuInput::ReadStep(held);
    // Turning a tab ends the tick, so the same input does not also act on the new grid.
    if (step.tab != 0) return m_Tabs->Turn(step.tab);
    if (m_SkillColumns.empty()) return;
    // A sideways step wins over a vertical one. The button is ignored until one tick has got to
    // the end, so a press already under way when the screen opens does not toggle a skill.
    if (step.right != 0 || step.down != 0) Select(column + step.right, row + (step.right != 0 ? 0 : step.down));
    else if (hasTicked && MenuInput::ButtonDown(GamePadButton::kButtonA)) m_SkillColumns[std::size_t(column)][std::size_t(row)]->SetSkill();
    hasTicked = true;
}

} // namespace Vask
