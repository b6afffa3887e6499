#include "database/pilots/PilotData.h"

#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "engine/base/Log.h"
#include "engine/content/Assets.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace Vask {

// ---- skills

// Returns a value for the menu, such as "+15": the line's prefix, then what the line tells about the rank, such as its duration
// or one of its modifiers, times `attributeValueModifier`. With `attributeValueToggle`, 1 is subtracted before that, so that a
// factor of 1.15 can be shown as 15.
static std::string ValueOfLine(const PilotSkillData::SkillAttributeLabel& line, const PilotSkillData::SkillRank& rank) {
    const auto index = std::size_t(line.attributeValueIndex);
    float value = index < rank.skillModifiers.size() ? rank.skillModifiers[index] : 0;
    if (line.attributeType == SkillAttributeType::TRIGGERCHANCE) value = rank.skillChance;
    if (line.attributeType == SkillAttributeType::DURATION) value = rank.skillDuration;
    if (line.attributeType == SkillAttributeType::COOLDOWN) value = rank.coolDownTime;
    char number[32];
    std::snprintf(number, sizeof number, "%.4g", double(std::abs(value - (line.attributeValueToggle ? 1 : 0)) * line.attributeValueModifier));
    return line.attributeValuePrefix + number;
}

static void SpellOutLines(PilotSkillData::Skill& skill) {
    // Starts with the last rank. A rank without lines copies those of the first, which must not have their values yet, because
    // the copies get the values of their own rank.
    for (auto rank = skill.skillRanks.rbegin(); rank != skill.skillRanks.rend(); ++rank) {
        rank->rank = int(skill.skillRanks.rend() - rank);
        if (rank->skillAttributeMenuLabels.empty()) rank->skillAttributeMenuLabels = skill.skillRanks.front().skillAttributeMenuLabels;
        for (PilotSkillData::SkillAttributeLabel& line : rank->skillAttributeMenuLabels)
            if (line.attributeValueFullLabel.empty()) line.attributeValueFullLabel = ValueOfLine(line, *rank);
    }
}

void PilotSkillData::OnPack() {
    if (!sharedSkills.empty())
        for (const PilotSkillData* allies : engine::Assets::LoadAll<PilotSkillData>("Assets/Resource/Database/PilotSkillData/"))
            for (const Skill& skill : allies->skills)
                if (allies != this && std::ranges::count(sharedSkills, skill.skillLabel)) skills.push_back(skill);
    for (Skill& skill : skills) SpellOutLines(skill);
}

// ---- trees

void PilotClassData::OnPack() {
    for (PilotInfo& tree : pilotClasses) {
        for (SkillInfo& node : tree.skillInfos) {
            std::vector<DependencyInfo>& needs = node.dependencyLabel;
            if (node.skillRank > 1) needs.push_back({node.skillLabel, node.skillRank - 1});
            const auto chapter = std::ranges::find_if(needs, &DependencyInfo::chapter);
            if (chapter == needs.end() && node.skillIndex[0] > 0) needs.push_back(DependencyInfo::Chapter(node.skillIndex[0]));
            else if (chapter != needs.end() && chapter->rankOrChapter == 0) needs.erase(chapter);
            for (const DependencyInfo& need : needs)
                node.skillDependencies.push_back(need.chapter ? engine::ToText("Chapter_", need.rankOrChapter, "_Finished")
                                                              : engine::ToText(need.skillLabel, "_RANK_", need.rankOrChapter));
        }
    }
}

} // namespace Vask
