/*
 * Tints the living friends with a faint body colour and holds the enemy's fire, and adds a pilot
 * effect and a sound mix. The colour is worked out once, in PostInitialization, and each use
 * registers its alterations in `changes`, so that they end together.
 */
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/SpriteRenderer.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "wingmen/Wingman.h"

namespace Vask {

/// All friends turn nearly transparent, and the enemy holds fire.
class StealthSkill final : public PilotActiveSkill {
public:
    StealthSkill() : PilotActiveSkill(ActiveSkillType::DEFENSIVE, SkillPriority::LOW) {
        staysActive = true;
        displayIcons = false;
    }

private:
    void PostInitialization() override {
        // If the owner has no sprite, the default colour is used, also with the low alpha.
        if (const auto* body = skilledWingman->object->GetInChildren<engine::SpriteRenderer>(engine::WithInactive)) stealthColor = body->color;
        stealthColor.a = 0.1f;
    }

    Wingmen GetTargetForSkill() override { return LivingFriends(); }

    void ApplyEffect(const Wingmen& targets) override {
        changes.Hold(Side::REST, Freedom::FIRE);
        // Friends beyond the number of effect slots get neither tint nor effect.
        for (int i = 0; i < std::min(int(targets.size()), SkillEffects::slots); ++i) {
            changes.Tint(*targets[std::size_t(i)], stealthColor, 1);
            effectAtPilot.Hold(changes, i, *targets[std::size_t(i)]);
        }
        PlaySound(SoundFxLabel::Aircraft_StealthOn);
        changes.SoundMix(SnapshotType::STEALTH);
    }

    Color stealthColor;
};
SKILL(STEALTH, StealthSkill)

} // namespace Vask
