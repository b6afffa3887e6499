/*
 * Pairs a skill with the picture that shows it, and lets two such pairs exchange their skills
 * while the pictures stay in place. A choice on the wheel also grows and shrinks: SetScaling
 * records the wanted state, and the routine Scale follows it from frame to frame.
 */
#include "hud/player/SkillButtonChoice.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotActiveSkill.h"

namespace Vask {

FIELDS(SkillChoice, void, ChoiceLine, MiniButton, ChoiceObjectTransform, skillImage)

void SkillChoice::SetShown(bool isShown) const {
    if (MiniButton) MiniButton->color.a = isShown ? 1 : 0;
    for (const Ref<SceneObject>& part : {ChoiceObjectTransform, ChoiceLine})
        if (part) part->SetActive(isShown);
}

SkillButtonChoice::SkillButtonChoice(PilotActiveSkill* skill, engine::Image& skillImage, SceneObject* scaled)
    : activeSkill(skill), image(&skillImage), scalingTransform(scaled) {
    image->object->SetActive(true);
    // Undoes a size that an earlier choice may have left on the same object.
    if (scaled) scaled->SetLocalScale(1);
    ShowSkill();
}

int SkillButtonChoice::SkillTypeID() const { return activeSkill ? int(activeSkill->activeSkillType) : -1; }

bool SkillButtonChoice::IsSkillButton(const SceneObject* hit) const { return hit && hit == image->object->Parent(); }

void SkillButtonChoice::SetShowInBw(bool showInBw) {
    if (std::exchange(bwState, showInBw) != showInBw) ShowSkill();
}

void SkillButtonChoice::ShowSkill() {
    if (activeSkill) image->sprite = bwState ? activeSkill->GetCurrentButtonSpriteBw() : activeSkill->GetCurrentButtonSprite();
}

void SkillButtonChoice::SwapActiveSkill(Pilot& pilot, SkillButtonChoice& former, SkillButtonChoice& chosen) {
    // The pilot is told first, while `chosen` still holds the new skill and `former` the old one.
    pilot.SetActiveSkill(chosen.activeSkill.Get(), former.activeSkill.Get());
    std::swap(former.activeSkill, chosen.activeSkill);
    former.ShowSkill();
    chosen.ShowSkill();
}

// ---- under a finger

void SkillButtonChoice::SetScaling(ScalingState state) {
    if (!scalingTransform || std::exchange(scalingState, state) == state) return;
    if (state == ScalingState::NONE) {
        scalingTimer = 0;
        scalingTransform->SetLocalScale(1);
    } else if (!scaling) {
        // Started only if no routine is held. A running one reads scalingState in each frame and
        // turns round by itself.
        scaling = GameController::Instance()->Start(Scale());
    }
}

// Grows or shrinks from the present size, as the latest state says.
Routine SkillButtonChoice::Scale() {
    constexpr float seconds = 0.1f, largest = 1.2f;
    for (; scalingState != ScalingState::NONE && scalingTransform; co_await NextFrame()) {
        const float goal = scalingState == ScalingState::UP ? seconds : 0;
        // The timer moves both ways between 0 and 0.1 seconds. At 0.05 the scale is 1.1, and a
        // choice told to shrink there goes back from 1.1 without a jump.
        scalingTimer = engine::MoveTowards(scalingTimer, goal, VaskTime::generalUINoSkipTimeInfo.deltaTime);
        scalingTransform->SetLocalScale(engine::Lerp(1, largest, scalingTimer / seconds));
        if (scalingTimer == goal) co_return;
    }
}

} // namespace Vask
