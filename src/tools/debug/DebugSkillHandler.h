#pragma once

#include "core/types/ComponentTypes.h"
#include "database/pilots/PilotData.h"
#include "input/HeldInput.h"

namespace engine {
class Image;
class Template;
struct PointerEvent;
}

namespace Vask {

class DebugSkillHandler;
class PilotTabs;
enum class SkillLabel : std::int32_t;

/// One rank of a skill. A click learns it without paying, or forgets it.
class DebugSkillButton : public Component {
public:
    Ref<engine::Image> m_SkillImage, m_Rank;

    SkillLabel m_SkillLabel{};
    int m_SkillRank = 0;

    void Initialize(DebugSkillHandler& handler, const PilotClassData::SkillInfo& node);
    /// Learns this rank and all below it, or forgets this one. A pilot who is flying has the change at once.
    void SetSkill();
    void ShowState();

private:
    void OnClick(const engine::PointerEvent&) { SetSkill(); }

    Ref<DebugSkillHandler> m_SkillHandler;
};

/// A grid with all skills of one pilot of the campaign, to learn them without prices and conditions.
class DebugSkillHandler : public Component {
public:
    Ref<PilotTabs> m_Tabs;
    Ref<engine::Template> m_SkillButton;
    Ref<SceneObject> m_FirstPosition;               // the cells' parent, at the place of the upper left cell
    Ref<SceneObject> m_Selector;
    Vec2 m_SkillStep{150, 140};
    std::vector<Ref<engine::Sprite>> m_Ranks;       // pictures of the ranks, from rank 1

    WINGMAN_NAME m_SelectedWingman = WINGMAN_NAME::DORRAN_QUILL;
    std::vector<std::vector<Ref<DebugSkillButton>>> m_SkillColumns;     // each from the top; none is empty

    void ShowStates();
    void OnActivated() override { hasTicked = false; }
    void OnFirstTick() override;
    void Tick() override;

private:
    void ShowPilot(int index);
    void Previous();
    void Next();
    void Select(int column, int row);

    int m_CurSelectedIdx = 0;
    int column = 0, row = 0;
    HeldInput held;
    bool hasTicked = false;     // false in the first frame, when the press of A that opened the grid must learn nothing
};

} // namespace Vask
