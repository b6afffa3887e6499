#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
}

namespace Vask {

class Pilot;
class PilotActiveSkill;

/// The objects of one place on the wheel of skills, set by the template.
struct SkillChoice {
    Ref<SceneObject> ChoiceLine;                // the line from the skill button to this place
    Ref<engine::Image> MiniButton;
    Ref<SceneObject> ChoiceObjectTransform;     // the whole place
    Ref<engine::Image> skillImage;              // its parent is what a finger hits

    void SetShown(bool isShown) const;
};

/// A skill and the picture that shows it: on the wheel, or on the button.
class SkillButtonChoice : public engine::Living {
public:
    enum class ScalingState : std::uint8_t { NONE, UP, DOWN };

    /// `scaled` grows under a finger; it may be null.
    SkillButtonChoice(PilotActiveSkill* skill, engine::Image& skillImage, SceneObject* scaled);

    Ref<PilotActiveSkill> activeSkill;

    /// Offensive or defensive, as a number; -1 without a skill.
    int SkillTypeID() const;
    bool IsSkillButton(const SceneObject* hit) const;
    void SetShowInBw(bool showInBw);
    void SetScaling(ScalingState state);
    /// Lets the skill on the button and the chosen one on the wheel change places.
    static void SwapActiveSkill(Pilot& pilot, SkillButtonChoice& former, SkillButtonChoice& chosen);

private:
    void ShowSkill();
    Routine Scale();

    Ref<engine::Image> image;
    Ref<SceneObject> scalingTransform;
    bool bwState = false;
    ScalingState scalingState = ScalingState::NONE;
    float scalingTimer = 0;                     // seconds that it has grown
    RoutineHandle scaling;
};

} // namespace Vask
