#pragma once

#include "frontend/widgets/MenuSelectable.h"

namespace Vask {

class LevelScreenManager;
class MenuBurst;

/// The tab of a chapter: its number, or a lock.
class MenuSelectableChapter : public MenuSelectable {
public:
    Ref<MenuBurst> m_UnlockFX;
    Ref<engine::Image> m_SelectedNumber, m_UnselectedNumber, m_Lock;

    int m_ChapterIdx = 0;

    using MenuSelectable::Initialize;
    void Initialize(bool unlocked, LevelScreenManager* screen);
    bool IsUnlocked() const { return m_Unlocked; }
    void RegisterClickEvent(const engine::Callback<void(int)>& action);
    void OnSelect(bool value) override;
    /// Ends the selection, if there is one. SetIsSelected(false) would show an unselected tab large, and then let it shrink.
    void Deselect();
    Routine UnlockAnimation();

private:
    void OnClick(const engine::PointerEvent&) { clickAction(m_ChapterIdx); }
    void ShowSigns();

    Ref<LevelScreenManager> m_ScreenManager;
    bool m_Unlocked = false;
    engine::Callback<void(int)> clickAction;
};

} // namespace Vask
