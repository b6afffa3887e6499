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

/// The pilot of a friendly aircraft, with all skills learned so far. The active ones share one cooldown, and a player's button
/// fires the selected one.
class Pilot : public Component {
public:
    using Skills = std::vector<std::shared_ptr<PilotSkill>>;
    using ActiveSkills = std::vector<Ref<PilotActiveSkill>>;

    static constexpr float defaultCooldown = GameConstants::PilotSkills::ACTIVE_SKILL_COOLDOWN;        // seconds

    Ref<Wingman> wingman;
    Ref<Player> playerReference;                        // null for a computer pilot
    engine::Event<Wingman*> onGhostificationSignal;     // called when a curse turns any friendly pilot into a ghost (see Wingman)

    /// Sets aircraft and skills, and ends the cooldown. Called again, without `registerAtHealthHandler`, when skills are rebuilt.
    void Initialize(Wingman& aircraft, Skills newSkills, bool registerAtHealthHandler);

    // ---- the skills. The getters return null for a skill that the pilot has not learned.
    const Skills& GetSkills() const { return skills; }
    ActiveSkills GetActiveSkills() const;
    PilotSkill* GetSpecificSkill(SkillLabel skillLabel) const;
    PilotActiveSkill* GetSpecificActiveSkill(SkillLabel skillLabel) const;

    void EnableSkills();
    void DisableSkills(int /*forcedDeathType*/ = 0);
    void UnregisterActiveSkills();
    void SignalGhostification(Wingman* ghostifiedWingman) { onGhostificationSignal(ghostifiedWingman); }

    /// While anybody holds a block, no skill can be triggered, and the cooldown of active skills stands still.
    bool skillsBlocked() const { return skillsBlockCounter.Blocked(); }
    /// Adds a block, or takes one back. To block the skills for a while, keep the result of `wingman->Hold(Freedom::USE_SKILLS)`
    /// instead.
    void SetSkillsBlocked(bool blocked);
    engine::BlockCount skillsBlockCounter;

    // ---- the skill on the player's button
    int ActiveSkillCount() const { return int(availableActiveSkills.size()); }
    PilotActiveSkill* SelectedActiveSkill() const;
    void SetActiveSkill(PilotActiveSkill* newSkill, const PilotActiveSkill* formerSkill);
    /// Fires the selected skill if the player has pressed the button.
    void ExternalSkillTrigger();

    // ---- the cooldown of active skills, in seconds
    float activeSkillCooldownTimer = 0;

    void SetCooldownTimer(float value);
    void ResetActiveSkillCooldown() { activeSkillCooldownTimer = activeSkillCooldown; }
    float GetCurrentGlobalCooldown() const { return activeSkillCooldown; }
    /// Makes the cooldown longer, or shorter if `seconds` is negative, from the next one on.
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
