#pragma once

#include "core/constants/PilotSkills.h"
#include "core/types/ComponentTypes.h"
#include "engine/base/BlockCount.h"
#include "engine/object/Event.h"

#include <memory>
#include <vector>

namespace Vask {

class PilotActiveSkill;
class PilotSkill;
class Player;
class SpecialAbilityButton;
class Wingman;
enum class SkillLabel : std::int32_t;

/// Who flies a friendly aircraft, with the skills they have learned. Of the active ones, one is on a player's button; firing
/// any of them makes all wait.
class Pilot : public Component {
public:
    using Skills = std::vector<std::shared_ptr<PilotSkill>>;
    using ActiveSkills = std::vector<Ref<PilotActiveSkill>>;

    static constexpr float defaultCooldown = GameConstants::PilotSkills::ACTIVE_SKILL_COOLDOWN;        // seconds

    Ref<Wingman> wingman;
    Ref<Player> playerReference;                        // none for a computer pilot
    engine::Event<Wingman*> onGhostificationSignal;     // any friendly aircraft has become a ghost

    /// Again whenever the list is made anew; only the first time `registerAtHealthHandler`.
    void Initialize(Wingman& aircraft, Skills newSkills, bool registerAtHealthHandler);

    // ---- the skills. What there is not gives null.
    const Skills& GetSkills() const { return skills; }
    ActiveSkills GetActiveSkills() const;
    PilotSkill* GetSpecificSkill(SkillLabel skillLabel) const;
    PilotActiveSkill* GetSpecificActiveSkill(SkillLabel skillLabel) const;

    void EnableSkills();
    void DisableSkills(int /*forcedDeathType*/ = 0);
    void UnregisterActiveSkills();
    void SignalGhostification(Wingman* ghostifiedWingman) { onGhostificationSignal(ghostifiedWingman); }

    /// While anybody holds a block none goes off, and the cooldown stands still.
    bool skillsBlocked() const { return skillsBlockCounter.Blocked(); }
    /// Adds a request, or takes one back. Who takes the skills for a while holds USE_SKILLS instead.
    void SetSkillsBlocked(bool blocked);
    engine::BlockCount skillsBlockCounter;

    // ---- the one on the button
    int ActiveSkillCount() const { return int(availableActiveSkills.size()); }
    PilotActiveSkill* SelectedActiveSkill() const;
    void SetActiveSkill(PilotActiveSkill* newSkill, const PilotActiveSkill* formerSkill);
    /// Fires it, if the player has asked for that.
    void ExternalSkillTrigger();

    // ---- the cooldown of the active ones, in seconds
    float activeSkillCooldownTimer = 0;

    void SetCooldownTimer(float value);
    void ResetActiveSkillCooldown() { activeSkillCooldownTimer = activeSkillCooldown; }
    float GetCurrentGlobalCooldown() const { return activeSkillCooldown; }
    /// From the next time on.
    void ModifyCooldown(float seconds);

    void Tick() override;

private:
    void ShowSkills() const;
    void BlockDuringPause();
    void OnGameplay();
    Routine Unblock();
    bool MayUseSkills() const;
    void ReadShoulderButtons();
    void RotateSkills(bool clockwise);
    void CountCooldown();

    Skills skills;
    ActiveSkills availableActiveSkills;
    Ref<PilotActiveSkill> selectedActiveSkill;
    Ref<SpecialAbilityButton> skillButton;
    float activeSkillCooldown = defaultCooldown;
    bool registeredForUnblock = false;
    engine::Block pause;
};

} // namespace Vask
