/*
 * Writes the selected node of the skill tree into the panel's texts, icon and colours. SetInfo
 * reads the node and its state from the button and asks the screen for text keys, which Language
 * turns into words. Nothing is remembered between calls, so a changed state shows only when
 * SetInfo runs again.
 */
#include "frontend/screens/skills/MenuSkillInfoPanel.h"

#include "core/types/SkillLabel.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/ui/Text.h"
#include "frontend/screens/skills/MenuSkillButton.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "input/ButtonSwapper.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(MenuSkillInfoPanel, Component, m_SkillIcon, m_SkillName, m_SkillDescription, m_SkillAttributes, m_SkillCost, m_SkillDependencies,
       m_SkillCostGroup, m_SkillActiveButton)

std::string MenuSkillInfoPanel::ToRoman(int value) {
    static constexpr std::pair<int, const char*> parts[] = {{1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
                                                            {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};
    std::string numeral;
    // The exchange logs the bad value and sets it to 0 in one go, so the loop adds nothing. Zero
    // gives the same empty text without a log entry. A value of 14 takes X, then IV.
    if (value < 0 || value > 3999) engine::LogInfo("Invalid Int", std::exchange(value, 0));
    for (const auto& [worth, letters] : parts)
        for (; value >= worth; value -= worth) numeral += letters;
    return numeral;
}

static std::string BrokenAtHyphens(std::string name) {
    // Counts characters, not bytes, by leaving out UTF-8 continuation bytes (10xxxxxx). Names of
    // up to 15 characters stay whole.
    if (std::ranges::count_if(name, [](char byte) { return (byte & 0xC0) != 0x80; }) <= 15) return name;
    // `at` steps past the hyphen before the insertion, so the hyphen ends its line and the search
    // goes on from the new break.
    for (std::size_t at = 0; (at = name.find('-', at)) != name.npos;) name.insert(++at, 1, '\n');
    return name;
}

void MenuSkillInfoPanel::SetInfo(const SkillScreenManager& screen, const MenuSkillButton& button) {
    const PilotClassData::SkillInfo& node = *button.SkillInfo;
    const SkillState state = button.ButtonSkillState();
    m_SkillIcon->Show(screen, node, state);
    m_SkillName->text = BrokenAtHyphens(Language::Get(screen.GetSkillNameMakro(node.skillLabel, node.skillRank))) + " " + ToRoman(node.skillRank);
    m_SkillName->color = state == SkillState::UPGRADED ? screen.m_UpgradedColor : state == SkillState::LOCKED ? screen.m_LockedColor : Color();
    TextAdjustmentManager::Write(*m_SkillDescription, Language::Get(screen.GetSkillDescMakro(node.skillLabel, node.skillRank)), true);
    m_SkillAttributes->text.clear();
    for (const std::string& line : screen.GetSkillAttributeLabels(node.skillLabel, node.skillRank))
        m_SkillAttributes->text += (m_SkillAttributes->text.empty() ? "" : "\n") + line;
    m_SkillCost->text = std::to_string(node.skillCosts);
    m_SkillCostGroup->SetActive(state != SkillState::UPGRADED);

    if (node.skillLabel == SkillLabel::DASH) {
        m_SkillActiveButton->UpdateButton(ButtonType::ACTION_B);
        m_SkillActiveButton->ShowButton();
    } else {
        m_SkillActiveButton->HideButton();
    }

    std::string needs;
    for (const PilotClassData::DependencyInfo& need : node.dependencyLabel) {
        // `need.chapter` decides whether this number is a chapter or another skill's rank. Each
        // entry brings its own leading line break, which also parts the first one from the
        // heading.
        const std::string number = ToRoman(need.rankOrChapter);
        needs += "\n" + (need.chapter ? Language::GetStringWithParams("T_PILOTSKILLS_DEPENDENCY_CHAPTER", {{"CHAPTER", number}})
                                      : Language::Get(screen.GetSkillNameMakro(need.skillLabel, need.rankOrChapter)) + " " + number);
    }
    m_SkillDependencies->color = screen.m_LockedColor;
    m_SkillDependencies->text = state == SkillState::LOCKED && !needs.empty() ? Language::Get("T_PILOTSKILLS_DEPENDENCIES") + needs : "";
}

} // namespace Vask
