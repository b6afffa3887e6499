/*
 * Builds the grid of nodes for one pilot, joins them with lines, finds the node that a step or a
 * click leads to, and looks up a skill's texts and picture. GenerateSKillTree refills
 * m_CurButtons, `columns` and `rows`, on which the searches rely, and then has the lines drawn.
 * Buttons and line images are hidden and used again rather than destroyed. Steps and clicks both
 * end in MoveTo, which passes the node to SetSelectorPosition.
 */
#include "frontend/screens/skills/SkillScreenManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/types/SkillTypes.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/RectTransform.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/skills/MenuSkillButton.h"
#include "input/menus/MenuInputHandler.h"
#include "save/profile/UserProfile.h"
#include "story/text/Language.h"

namespace Vask {

// ---- the grid of skills. This file counts rows from 0, but the skills' records count them from 1.

static int ColumnOf(const MenuSkillButton& button) { return button.SkillInfo->skillIndex[0]; }
static int RowOf(const MenuSkillButton& button) { return button.SkillInfo->skillIndex[1] - 1; }

/// Returns the object with this number, and makes it if the pool is used up.
template<class T>
static T* FromPool(std::vector<Ref<T>>& pool, std::size_t number, const engine::Template& pattern, SceneObject* parent) {
    // `number` must not be greater than the pool's size. Both callers pass the length of a list
    // that grows by one after each call, so a new object always goes to the end.
    if (number == pool.size()) pool.push_back(engine::Instantiate(pattern.Root(), parent)->Get<T>());
    pool[number]->object->SetActive(true);
    return pool[number].Get();
}

void SkillScreenManager::GenerateSKillTree(WINGMAN_NAME pilot) {
    m_CurSelectedWingman = pilot;
    // The list is emptied here, before the loop, or the test for a taken cell would find nodes of
    // the previous tree.
    for (const Ref<MenuSkillButton>& button : std::exchange(m_CurButtons, {})) button->object->SetActive(false);
    columns = rows = 0;
    if (const PilotClassData::PilotInfo* tree = UserProfile::Instance()->FindSkillTree(pilot))
        for (const PilotClassData::SkillInfo& node : tree->skillInfos) {
            const int column = node.skillIndex[0], row = node.skillIndex[1] - 1;
            // If two records claim one cell, the first keeps it and the second gets no button.
            if (GetMenuSkillButtonAtPos(column, row)) {
                engine::LogInfo("Double Y?");
                continue;
            }
            MenuSkillButton* button = FromPool(m_SkillButtonPool, m_CurButtons.size(), *m_SkillButton.Get(), m_SkillContent.Get());
            button->Initialize(*this, node);
            // Rows grow downwards while y grows upwards, hence the minus. With no padding and a
            // first position of 0, column 2 and row 1 give (200, -115).
            engine::RectTransform::Of(*button->object).SetAnchoredPosition(m_FirstPosition + Vec2(column, -row) * Step());
            m_CurButtons.push_back(button);
            columns = std::max(columns, column + 1);
            rows = std::max(rows, row + 1);
        }
    // Has to wait until all buttons exist, since a node may depend on one that comes later in the
    // records.
    DrawLines();
}

void SkillScreenManager::DrawLines() {
    for (const Line& line : std::exchange(lines, {})) line.image->object->SetActive(false);
    for (const Ref<MenuSkillButton>& button : m_CurButtons)
        for (const PilotClassData::DependencyInfo& need : button->SkillInfo->dependencyLabel) {
            // Chapters have no node to draw a line from. A needed skill that is not in this tree
            // is passed over as well.
            MenuSkillButton* needed = need.chapter ? nullptr : GetMenuSkillButton(need.skillLabel, need.rankOrChapter);
            if (!needed) continue;
            const Vec2 from = needed->object->LocalPosition(), to = button->object->LocalPosition();
            // Where the line turns: between the columns, next to `button`.
            const float gap = to.x - std::copysign(Step().x / 2, to.x - from.x);
            if (from.x == to.x || from.y == to.y) {
                DrawLine(from, to, needed, button);
                continue;
            }
            // Three pieces: along the row of `needed`, up or down between the columns, then into
            // `button`. From (0, 0) to (200, -115) with columns 100 apart, the gap is at 150, so
            // the corners are (150, 0) and (150, -115).
            DrawLine(from, {gap, from.y}, needed, button);
            DrawLine({gap, from.y}, {gap, to.y}, needed, button);
            DrawLine({gap, to.y}, to, needed, button);
        }
}

/// Lines are horizontal or vertical. Vertical ones are longer by their thickness, so that corners have no gap.
void SkillScreenManager::DrawLine(Vec2 start, Vec2 end, const Ref<MenuSkillButton>& needed, const Ref<MenuSkillButton>& button) {
    engine::Image* image = FromPool(linePool, lines.size(), *m_Line.Get(), m_LineHolder.Get());
    const bool isUpright = start.x == end.x;
    image->object->SetLocalPosition(Vec3((start + end) / 2.0f, 0));
    image->object->SetLocalAngles({0, 0, isUpright ? 90 : 0});
    // An upright line is a horizontal one turned by 90 degrees, so its length is set as the width
    // too. At a distance of 115 and a thickness of 4, it becomes 119 long.
    image->Rectangle().SetWidth(glm::distance(start, end) + (isUpright ? image->Rectangle().Height() : 0));
    // Each image needs its entry here, because the size of `lines` picks the next image from the
    // pool.
    lines.push_back({image, needed, button});
}

MenuSkillButton* SkillScreenManager::GetMenuSkillButtonAtPos(int column, int row) const {
    // Cells outside the grid simply match no button, so callers may pass any column or row.
    for (const Ref<MenuSkillButton>& button : m_CurButtons)
        if (ColumnOf(*button.Get()) == column && RowOf(*button.Get()) == row) return button.Get();
    return nullptr;
}

MenuSkillButton* SkillScreenManager::GetMenuSkillButton(SkillLabel label, int rank) const {
    for (const Ref<MenuSkillButton>& button : m_CurButtons)
        if (button->SkillInfo->skillLabel == label && button->SkillInfo->skillRank == rank) return button.Get();
    return nullptr;
}

MenuSkillButton* SkillScreenManager::NextInColumn(int column, int row, int down) const {
    // Tries the given row first. Adding 2 * rows keeps the number positive before the remainder is
    // taken: with 4 rows, going up from row -1 gives (-1 + 8) % 4 = 3, the bottom row. In an empty
    // tree the loop does not run, so nothing is divided by 0.
    for (int step = 0; step < rows; ++step)
        if (MenuSkillButton* button = GetMenuSkillButtonAtPos(column, (row + down * step + 2 * rows) % rows)) return button;
    return nullptr;
}

// Moves the selection, wrapping around at the edges. A step sideways selects the node of the next column whose row is nearest. If
// two are equally near, that is the upper one.
void SkillScreenManager::Move(int right, int down) {
    // A selected node also means that `columns` is at least 1, which the remainder below needs.
    if (!m_CurSelectedButton) return;
    const int column = (ColumnOf(*m_CurSelectedButton.Get()) + right + columns) % columns, row = RowOf(*m_CurSelectedButton.Get());
    MenuSkillButton* next = down != 0 ? NextInColumn(column, row + down, down) : nullptr;
    // Tries the same row, then one above, one below, two above and so on: from row 2 the order is
    // 2, 1, 3, 0, 4. If the column is empty, `next` stays null and MoveTo does nothing.
    for (int step = 0; !next && step < 2 * rows; ++step) next = GetMenuSkillButtonAtPos(column, row + (step % 2 ? -1 : 1) * ((step + 1) / 2));
    MenuInputHandler::Vibrate(MenuVibrationType::MOVE, MenuInputHandler::Instance()->m_PlayerOneDevice);
    MoveTo(next);
}

void SkillScreenManager::MoveTo(MenuSkillButton* button) {
    if (!button || button == m_CurSelectedButton.Get()) return;
    MainMenuSoundHandler::PlayButton();
    SetSelectorPosition(button);
}

// Nodes take their own clicks. A click between them selects a node of the clicked column: the one in the clicked row or, if there
// is none, the next one below. After the last row the search goes on at the top.
void SkillScreenManager::OnTreeClick(const engine::PointerEvent& event) {
    const std::optional<Vec2> place = engine::RectTransform::Of(*m_SkillContent).ScreenToLocal(event.position);
    if (!place || !TakesInput()) return;
    // Reverses the placing in GenerateSKillTree and rounds to the nearest cell. With no padding
    // and a first position of 0, a click at (210, -100) gives (2.1, 0.87) and so column 2, row 1.
    const Vec2 cell = glm::round((*place - m_FirstPosition) / Step() * Vec2(1, -1));
    // The row is checked because NextInColumn would wrap it around. The column needs no check,
    // since one without nodes yields null.
    if (cell.y >= 0 && cell.y < float(rows)) MoveTo(NextInColumn(int(cell.x), int(cell.y), 1));
}

// ---- what the records say about a skill

const PilotSkillData::Skill* SkillScreenManager::GetSkillByLabel(SkillLabel label) const {
    // The first record of the current side that has the skill wins.
    for (const Ref<PilotSkillData>& record : UserProfile::Instance()->preloadedSkillData) {
        if (!record || record->skillFaction != MainMenuController::Side()) continue;
        const auto skill = std::ranges::find(record->skills, label, &PilotSkillData::Skill::skillLabel);
        if (skill != record->skills.end()) return &*skill;
    }
    return nullptr;
}

const PilotSkillData::SkillRank* SkillScreenManager::RankOf(SkillLabel label, int rank) const {
    const PilotSkillData::Skill* skill = GetSkillByLabel(label);
    // The cast also rejects ranks below 1: for rank 0, -1 turns into a huge number and fails the
    // comparison.
    return skill && std::size_t(rank - 1) < skill->skillRanks.size() ? &skill->skillRanks[std::size_t(rank - 1)] : nullptr;
}

engine::Sprite* SkillScreenManager::GetSkillSpriteByID(SkillLabel label) const {
    if (const PilotSkillData::Skill* skill = GetSkillByLabel(label)) return skill->menuIconBase.Get();
    engine::LogInfo("No SkillSprite Found");
    return nullptr;
}

std::string SkillScreenManager::GetSkillNameMakro(SkillLabel label, int rank) const {
    // A rank's own name comes first. If the rank is unknown or its name is empty, the skill's base
    // name is used. GetSkillDescMakro follows the same order.
    if (const auto* own = RankOf(label, rank); own && !own->skillNameMenuRank.empty()) return own->skillNameMenuRank;
    if (const PilotSkillData::Skill* skill = GetSkillByLabel(label)) return skill->skillNameMenuBase;
    engine::LogInfo("No Name Makro Found");
    return {};
}

std::string SkillScreenManager::GetSkillDescMakro(SkillLabel label, int rank) const {
    if (const auto* own = RankOf(label, rank); own && !own->skillDescriptionMenuRank.empty()) return own->skillDescriptionMenuRank;
    if (const PilotSkillData::Skill* skill = GetSkillByLabel(label)) return skill->skillDescriptionMenuBase;
    engine::LogInfo("No Desc Makro Found");
    return {};
}

std::vector<std::string> SkillScreenManager::GetSkillAttributeLabels(SkillLabel label, int rank) const {
    std::vector<std::string> found;
    if (const PilotSkillData::SkillRank* own = RankOf(label, rank))
        for (const PilotSkillData::SkillAttributeLabel& line : own->skillAttributeMenuLabels) {
            // A line needs a type, a name and a value; otherwise it is left out.
            if (line.attributeType == SkillAttributeType::NONE || line.attributeMakro.empty() || line.attributeValueFullLabel.empty()) continue;
            const std::string& suffix = line.attributeValueSuffix;
            // A suffix that contains T_PILOTSKILLS is a text key, so it is translated and set off
            // by a space. Anything else, such as a percent sign, is joined to the value as it
            // stands.
            found.push_back(Language::Get(line.attributeMakro) + " " + Language::Get(line.attributeValueFullLabel) +
                            (suffix.find("T_PILOTSKILLS") == suffix.npos ? suffix : " " + Language::Get(suffix)));
        }
    return found;
}

} // namespace Vask
