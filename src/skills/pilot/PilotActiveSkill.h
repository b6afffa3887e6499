#pragma once

#include "skills/pilot/PilotSkill.h"

namespace Vask {

class SpecialAbilityButton;
enum class ActiveSkillType : std::int32_t;

/// A skill that a player fires with the button, and a computer pilot when it seems worth it. All of a pilot's share one
/// cooldown, which the pilot counts.
class PilotActiveSkill : public PilotSkill {
public:
    enum class SkillPriority : std::uint8_t { LOW = 10, MIDDLE = 20, HIGH = 30 };

    ActiveSkillType activeSkillType{};
    SkillPriority skillPriority = SkillPriority::LOW;
    int skillPriorityValue = 1;                 // its weight when the computer chooses
    Ref<SpecialAbilityButton> skillButton;      // of a player

    PilotActiveSkill() { displayFullscreenEffect = true; }
    PilotActiveSkill(ActiveSkillType type, SkillPriority priority) : activeSkillType(type), skillPriority(priority) { displayFullscreenEffect = true; }

    void Initialize(const PilotSkillData::Skill& skillData, int currentRank, Wingman& owner, Pilot& ownPilot) override;
    bool Trigger(bool forced) override;

    float cooldownTimer() const final;
    /// Whatever is asked for, the pilot's whole cooldown begins.
    void SetCooldownTimer(float) final;
    void ModifyCooldown(float) final {}

    // ---- the computer
    /// Whether it may not fire it now. Nothing is shown for that.
    bool AutoTriggerInvalid();
    virtual void RemoveAutoTrigger() {}
    /// The weight for a priority of the profile, 1 to 4.
    static int TransformSkillPriority(int priority);

    // ---- the button
    void SetupButton(bool firstTime);
    void TransferButtonState(const PilotActiveSkill* formerActiveSkill);
    /// The button's icon as it is now; and the same without colours. Null for none.
    virtual engine::Sprite* GetCurrentButtonSprite() const;
    virtual engine::Sprite* GetCurrentButtonSpriteBw() const;

protected:
    /// It runs for its duration and is cleaned up then. Without this it is idle again at once, and there is no clean-up.
    bool staysActive = false;

    /// Whether PassedTriggerCheck is only the computer's question, which nobody shall see.
    bool IsOnlyAsked() const { return isOnlyAsked; }
    /// Red words below the owner that say why not; never for the computer's question.
    void ShowRefusal(std::string_view textKey, float seconds);
    void UpdateCooldown() final {}

private:
    Routine ButtonPushFailed();

    bool buttonPushAlreadyFailed = false;
    bool isOnlyAsked = false;
};

} // namespace Vask
