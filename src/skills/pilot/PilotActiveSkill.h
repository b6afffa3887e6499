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
    /// Returns whether a computer pilot may not fire the skill now, without showing why.
    bool AutoTriggerInvalid();
    /// Called before the pilot's skills are rebuilt.
    virtual void RemoveAutoTrigger() {}
    /// Returns the weight for a priority in the profile: 1 is the highest, 4 the lowest. Any other number has the least weight.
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
