#pragma once

#include "frontend/options/OptionsElement.h"
#include "frontend/options/ResolutionInfo.h"
#include "story/text/Language.h"

namespace engine {
class Image;
}

namespace Vask {

ENUM(OptionsStateType, DIFFICULTY, GUI_SCALE, LANGUAGES, RESOLUTION, WINDOW_MODE, MOBILE_SHOOT_ALIGNMENT, MOVEMENT_TYPE)

/// A row that steps through named states with its arrows, and wraps around at both ends.
class OptionsStateElement : public OptionsElement, public ILocalized {
public:
    using StateType = OptionsStateType;

    StateType m_Type = StateType::DIFFICULTY;
    Ref<engine::Text> m_StateText;
    Ref<engine::Image> m_LeftArrow, m_RightArrow;
    Ref<OptionsElement> dependenciesElement;        // a row that changes with this one's setting

    int CurrentState() const { return m_InternalState; }
    void SetCurrentState(int state);

    void ResetOptions() override;
    void Tick() override;
    void ShowInCurrentLanguage() override { SetStateTexts(); }

protected:
    void SetUp() override;
    void OnLean(int direction) override;
    void ShowState() override;

private:
    bool IsOfDisplay() const { return m_Type == StateType::RESOLUTION || m_Type == StateType::WINDOW_MODE; }
    void SetStateTexts();
    std::vector<std::string> StateTexts() const;
    int ReadSetting() const;
    void WriteSetting(int state) const;
    void Step(int direction);
    void OnLeftArrow(const engine::PointerEvent&) { Step(-1); }
    void OnRightArrow(const engine::PointerEvent&) { Step(1); }
    void OnArrowPointer(const engine::PointerEvent& event);

    std::vector<std::string> m_States;
    std::vector<ResolutionInfo::Resolution> m_PossibleResolutions;
    int m_InternalState = -1;
    Ref<SceneObject> pointedAt;         // the arrow under the pointer, or a part of it; null if there is none
    RoutineHandle pop;
};

} // namespace Vask
