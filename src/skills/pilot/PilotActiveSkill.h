#pragma once

#include "skills/pilot/PilotSkill.h"

namespace Vask {

class SpecialAbilityButton;
enum class ActiveSkillType : std::int32_t;

/// A skill that a player fires with the button, and a computer pilot when it seems worth it. All active skills of a pilot share
/// one cooldown, which Pilot counts.
class PilotActiveSkill : public PilotSkill {
public:
    enum class SkillPriority : std::uint8_t { LOW = 10, MIDDLE = 20, HIGH = 30 };

    ActiveSkillType activeSkillType{};
    SkillPriority skillPriority = SkillPriority::LOW;
    int skillPriorityValue = 1;                 // the skill's weight when a computer pilot chooses at random
    Ref<SpecialAbilityButton> skillButton;      // null for a computer pilot

    PilotActiveSkill() { displayFullscreenEffect = true; }
    PilotActiveSkill(ActiveSkillType type, SkillPriority priority) : activeSkillType(type), skillPriority(priority) { displayFullscreenEffect = true; }

    void Initialize(const PilotSkillData::Skill& skillData, int currentRank, Wingman& owner, Pilot& ownPilot) override;
    bool Trigger(bool forced) override;

    float cooldownTimer() const final;
    /// Starts the pilot's whole cooldown, whatever the argument.
    void SetCooldownTimer(float) final;
    void ModifyCooldown(float) final {}

    // ---- use by computer pilots
    /// Returns true if a computer pilot must not fire the skill now. Unlike Trigger, shows players no words that say why.
    bool AutoTriggerInvalid();
    /// Called before the pilot's skills are rebuilt. Does nothing, because no skill overrides it.
    virtual void RemoveAutoTrigger() {}
    /// Returns the weight for a priority in the profile. The weight falls from priority 1 to 5. Higher numbers weigh as little as
    /// 5, and so does 0, which stands for a skill without a saved priority.
    static int TransformSkillPriority(int priority);

    // ---- the button
    void SetupButton(bool firstTime);
    void TransferButtonState(const PilotActiveSkill* formerActiveSkill);
    /// Return the button's present icon, the second one in grey. Null if the skill has no icon.
    virtual engine::Sprite* GetCurrentButtonSprite() const;
    virtual engine::Sprite* GetCurrentButtonSpriteBw() const;

protected:
    /// Whether the effect lasts for the skill's duration and ends with CleanUp. If not, the skill is idle again at once.
    bool staysActive = false;

    /// True while AutoTriggerInvalid calls PassedTriggerCheck, which then must not show or play anything.
    bool IsOnlyAsked() const { return isOnlyAsked; }
    /// Shows red words below the owner that say why the skill does not fire. Does nothing while IsOnlyAsked.
    void ShowRefusal(std::string_view textKey, float seconds);
    void UpdateCooldown() final {}

private:
    Routine ButtonPushFailed();

    bool buttonPushAlreadyFailed = false;
    bool isOnlyAsked = false;
};

} // namespace Vask
