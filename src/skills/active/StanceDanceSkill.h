#pragma once

#include "core/types/SkillTypes.h"
#include "engine/object/Event.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "units/health/HealthHandler.h"

namespace Vask {

/// Switches its owner between two stances: more damage, or more health. Modifier in the skill's record: the factor by which
/// damage or health rises. The record has each icon twice, first for the defensive stance, then for the aggressive one.
class StanceDanceSkill final : public PilotActiveSkill {
public:
    StanceDanceSkill() : PilotActiveSkill(ActiveSkillType::DEFENSIVE, SkillPriority::LOW) { displayIcons = false; }

    engine::Event<> beforeStanceChange;
    engine::Event<bool> onStanceChanged;        // with true for the aggressive stance
    bool currentlyInAggressiveStance() const { return isAggressive; }

    // These return the icon of the stance to which the button switches.
    engine::Sprite* GetCurrentButtonSprite() const override { return Of(buttonIcon, !isAggressive).Get(); }
    engine::Sprite* GetCurrentButtonSpriteBw() const override { return Of(buttonIconBW, !isAggressive).Get(); }

private:
    static Ref<engine::Sprite> Of(const Sprites& pair, bool aggressive) { return pair.size() > 1 ? pair[aggressive] : nullptr; }

    void PostInitialization() override;
    void Setup() override;
    Wingmen GetTargetForSkill() override { return {skilledWingman}; }
    void ApplyEffect(const Wingmen& targets) override;
    void TakeStance();
    void OnRespawn();

    Changes stance;
    Modifier healthBuff;
    Displays offenseIcon;
    bool isAggressive = true;
};

} // namespace Vask
