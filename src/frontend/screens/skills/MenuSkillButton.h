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

/// A node of the skill tree: a skill at one of its ranks. The first tap selects the node, the second learns the skill.
class MenuSkillButton : public Component {
public:
    using SkillState = Vask::SkillState;

    Ref<MenuSkillIcon> m_Icon;
    Ref<MenuBurst> m_ResetFX;

    const PilotClassData::SkillInfo* SkillInfo = nullptr;

    void Initialize(SkillScreenManager& skillManager, const PilotClassData::SkillInfo& node);
    SkillState ButtonSkillState() const { return m_BtnSkillState; }
    /// Updates the icon from the profile. With `upgradeWithFx`, a skill that has just been learned gets an effect. With `reset`,
    /// so does a skill that has changed because the player has reset all skills.
    void CheckForUnlockCondition(bool upgradeWithFx, bool reset);
    /// Learns the skill. Returns false if that is not possible; the button then swells for a moment.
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
