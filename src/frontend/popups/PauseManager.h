#pragma once

#include "frontend/widgets/CanvasManager.h"
#include "frontend/widgets/MenuTypes.h"
#include "input/HeldInput.h"

namespace engine {
class RectTransform;
class Template;
}

namespace Vask {

class DifficultyScreenManager;
class MenuTag;
class Popup_PauseMenu;
class SkillScreenManager;

struct PauseTagReference {
    using TagType = PauseTagType;

    TextKey m_LabelMacro;
    Ref<engine::Sprite> m_Icon;
    TagType m_TagType = TagType::NONE;
};

/// The column of tags in the pause and at the end of a level. The first player steers it.
class PauseManager : public CanvasManager {
public:
    using TagList = std::vector<PauseTagReference>;

    Ref<engine::RectTransform> m_MenuTagDummy;          // where the first tag stands
    Ref<engine::Template> m_MenuTagPrefab;
    float m_DistanceBetweenTags = 114;
    TagList m_PauseTags, m_LevelEndTagsNext, m_LevelEndTagsGameOver;
    Ref<SkillScreenManager> m_SkillManager;             // both screens are children, inactive until they open
    Ref<DifficultyScreenManager> m_DifficlutyManager;

    std::vector<Ref<MenuTag>> m_PauseStates;            // the tags from top to bottom

    using CanvasManager::Initialize;
    void Initialize(Popup_PauseMenu* pauseHandler, bool forceReinitialize);
    void OpenPause();
    void OpenLevelEndMenu(bool nextLevel);
    /// Selects the first tag. Called once the popup is open.
    void TakeFocus();
    void HideTags();

    /// Returns null if the column has no tag at this index.
    MenuTag* TagAt(int index) const;
    int CurSelected() const { return m_CurSelected; }
    /// An index beyond either end wraps around.
    void SelectPauseTag(int index);
    void SetFirstObjectSelected() { SelectPauseTag(0); }
    void OpenCurrentTag();
    /// Selects the tag of this type, and moves the others aside.
    void StepAsideFor(PauseTagType type);
    void CloseCurrentTag();
    /// If a direction is held already, the selection moves on only after the usual pause between steps.
    void SimulateInputPressed() { held.Swallow(); }
    /// Whether the column has the focus.
    bool IsInSelection() const;
    /// Whether nothing but the skill or the difficulty screen lies over the column.
    bool IsUncovered() const;
    /// Whether the skill or the difficulty screen is open.
    bool HasScreenInFront() const;
    bool IsScreenInTransition() const;

    void Tick() override;

private:
    void CreatePauseTags(TagList tagRefs);
    void SetUpTag(MenuTag& tag, const PauseTagReference& reference);
    void BringTagsIn();
    void TagHighlighted(MenuTag* sender);

    Ref<Popup_PauseMenu> m_PauseHandler;
    int m_CurSelected = 0;
    HeldInput held;
};

} // namespace Vask
