#pragma once

#include "core/types/ComponentTypes.h"
#include "database/pilots/PilotData.h"

namespace engine {
class CanvasGroup;
class Image;
class Slider;
class Text;
}

namespace Vask {

class ClickButton;
class WingmenAIScreenManager;
struct SkillSaveData;
enum class SkillLabel : std::int32_t;

/// A skill, and a number that tells when the computer uses it, such as how many enemies must be near.
class WingmanSkillInfoElement : public Component {
public:
    Ref<engine::Image> m_SkillIcon;
    Ref<engine::Text> m_SkillNameLabel, m_SkillDescLabel, m_SkillValueLabel;
    Ref<engine::Slider> m_SkillValueSlider;

    void SetupSkillValue(const PilotSkillData::Skill& skill, WINGMAN_NAME pilot);
    int SelectedValue() const { return m_SelectedValue; }
    /// Selects the skill's value with this index, or the nearest that exists. Returns false if nothing changes.
    bool SetValue(int index);
    void ChangePriority(int priority);

private:
    SkillSaveData* SaveData() const;
    int Clamped(int index) const { return std::max(0, std::min(index, int(m_SkillValues.size()) - 1)); }
    void ShowValue();

    SkillLabel m_SkillLabel{};
    WINGMAN_NAME m_SkilledWingman = WINGMAN_NAME::_MAX;
    std::vector<float> m_SkillValues;       // empty for a skill that is used whenever it is ready
    int m_SelectedValue = 0;
    bool isShowing = false;                 // true while ShowValue moves the slider, whose events do not count then
};

/// A row of the wingmen's screen: a skill, and its place among the wingman's skills. The computer chooses one at random, those
/// further up more often.
class WingmenAIElement : public Component {
public:
    Ref<engine::Text> m_SkillPriorityLabel;
    Ref<ClickButton> m_PriorityArrowUp, m_PriorityArrowDown;
    Ref<SceneObject> m_Selector;

    // On the same object.
    Ref<WingmanSkillInfoElement> m_WingmanSkillInfo;
    Ref<engine::CanvasGroup> m_CanvasGroup;

    void Initialize(WingmenAIScreenManager& screen);
    void SetupSkill(const PilotSkillData::Skill& skill, WINGMAN_NAME pilot, bool isLearned);
    /// Shows and stores the skill's place in the order, from 1 to `listMax`. For a skill that is not learned, `priority` is 0,
    /// and nothing is stored.
    void SetPriority(int priority, int listMax);
    int Priority() const { return m_Priority; }
    void ChangeValue(int step) { SetValue(float(m_WingmanSkillInfo->SelectedValue() + step)); }
    void SetValue(float value);
    void SetOrderUp();
    void SetOrderDown();

private:
    Ref<WingmenAIScreenManager> m_wingmenAIScreen;
    int m_Priority = 0;
};

} // namespace Vask
