#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/FrontendTypes.h"
#include "database/pilots/PilotData.h"
#include "frontend/widgets/MenuMotions.h"

namespace engine {
class Image;
struct PointerEvent;
}

namespace Vask {

class MenuBurst;
class SkillScreenManager;

/// A skill's icon in its frame: dull behind a lock, ready to be learned, or learned.
class MenuSkillIcon : public Component {
public:
    Ref<engine::Image> m_SkillImage, m_Frame, m_LockedFrame, m_Rank;

    void Show(const SkillScreenManager& screen, const PilotClassData::SkillInfo& node, SkillState state);
};

/// A node of the tree. The first tap selects it, the second learns it.
class MenuSkillButton : public Component {
public:
    using SkillState = Vask::SkillState;

    Ref<MenuSkillIcon> m_Icon;
    Ref<MenuBurst> m_ResetFX;

    const PilotClassData::SkillInfo* SkillInfo = nullptr;

    void Initialize(SkillScreenManager& skillManager, const PilotClassData::SkillInfo& node);
    SkillState ButtonSkillState() const { return m_BtnSkillState; }
    /// Updates the icon from the profile. `upgradeWithFx` adds an effect to a newly learned skill, `reset` to one given back.
    void CheckForUnlockCondition(bool upgradeWithFx, bool reset);
    /// Learns the skill. If that is not possible, bumps the button and returns false.
    bool OnButtonClick();

private:
    void Show(SkillState state);
    void Bump(float seconds);
    Routine ResetAnimation(SkillState newState);
    void OnClick(const engine::PointerEvent&);

    Ref<SkillScreenManager> m_SkillManager;
    SkillState m_BtnSkillState = SkillState::LOCKED;
    RoutineHandle m_Animation, resetting;
};

/// The frame around the selected node. It pulses.
class MenuSkillSelector : public Component {
public:
    float m_MinScale = 0.8f, m_MaxScale = 1;
    float selectorAnimDuration = 0.5f;      // seconds from small to large

    void Tick() override;

private:
    Pulse pulse;
};

/// The label over a column of skills. It shows whether the column's chapter has been reached.
class ChapterLabelChanger : public Component {
public:
    int m_ChapterNumber = 1;
    Ref<engine::Image> m_ChapterLabel;
    Ref<engine::Sprite> m_ChapterLocked, m_ChapterUnlocked;

    void CheckForUnlock();
};

} // namespace Vask
