#pragma once

#include "core/Singleton.h"
#include "database/pilots/PilotData.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"
#include "engine/object/Event.h"
#include "skills/tools/Changes.h"

#include <array>
#include <map>

namespace Vask {

class Pilot;
class PilotActiveSkill;
class PilotSkill;
class PlayerAircraft;
class PlayerInput;
class Wingman;
enum class SkillLabel : std::int32_t;

/// The pilots in a level and what they have learned. It fires the computer pilots' skills for them, and lets players dash.
class PilotSystem : public Singleton<PilotSystem> {
public:
    using Skill = PilotSkillData::Skill;

    // What skills make of computer pilots when they join the formation.
    static inline engine::Static<float> healthModifier = 1.0f;
    static inline engine::Static<float> damageModifier = 1.0f;

    /// Once a level, when the players have their displays, and before the computer pilots are made.
    void Initialize();

    // ---- pilots
    engine::Event<Pilot*> onNewPilotRegistered;         // once for each, with its skills
    engine::Event<Pilot*> onPilotTookOff;               // a computer pilot has joined the formation, for the first time or again
    engine::Event<> onPilotSystemDestroyed;

    /// Who flies this aircraft; the first call makes them.
    Pilot* RegisterPilot(Wingman* wingman);
    /// Null for one who is not in the level.
    Pilot* GetPilot(WINGMAN_NAME name) const;
    std::vector<Ref<Pilot>> GetCurrentPilots() const { return pilots; }
    void SignalGhostification(Wingman* ghostifiedWingman);

    // ---- skills
    /// What the profile has unlocked, and the aircraft's own. Those that the pilot has already stay as they are.
    void GenerateSkills(Pilot& pilot, Wingman& wingman, bool firstInitialize);
    /// After the profile has changed during the level: all off, the list anew, all on.
    void RebuildSkills(Pilot& pilot);
    /// Null for one that neither this campaign nor an aircraft has.
    const Skill* GetSpecificSkillData(SkillLabel skillLabel) const;
    /// A copy of the template, below nothing. Null, with a message, when there is none.
    static SceneObject* GetNewInstanceOfLifeDrainRing();

    // ---- the computer's use of them
    engine::BlockCount enemiesFromSouth;                // every formation that comes from below holds a block
    bool thereAreEnemiesComingFromSouth() const { return enemiesFromSouth.Blocked(); }

    /// Whether the battle is as the profile wants it for this skill.
    bool SkillAutoTriggerValueCheck(SkillLabel skillLabel) const;
    /// One of them, by their weights. Null when there is none.
    static PilotActiveSkill* CheckSkillPriorities(std::vector<PilotActiveSkill*> skillsToCheck);

    // ---- dashes, which all players may make as long as one pilot lives
    bool dashEnabled = false;                           // in this level
    float dashDuration = 0, dashCooldown = 0;           // seconds
    float dashDodgeIncrease = 0;

    void DashSkillSetup(Wingman* enabler, float duration, float cooldown, float dodgeIncrease);
    /// Whether players can dash because of this one.
    bool IsDashEnabler(const Wingman* wingman) const;
    void SignalDashEnablerDeath();
    /// A player wants to dash to where they steer; their aircraft does it at once if it may.
    void DashAttempt(PlayerInput* input, Vec2 currentInput);
    /// Their dash is over.
    void ResetDashSignal(PlayerInput* input);
    bool IsDashReady(int playerIndex) const { return dashEnabled && dashes.at(std::size_t(playerIndex)).isAllowed; }

    void Tick() override;
    void OnTeardown() override;

private:
    /// Of a player's slot: ready → dashing → cooling down → ready.
    struct Dash {
        bool isAllowed = true;
        float cooldownTimer = -1;       // seconds
        Changes whileDashing;
        Changes untilReady;
    };

    void ReadSkillTable();
    void AddSkillData(const Skill& skill);
    void SetupPlayers();
    std::shared_ptr<PilotSkill> MakeSkill(SkillLabel label, int rank, Wingman& wingman, Pilot& pilot) const;

    void UpdateAutoTriggerSystem();
    std::vector<PilotActiveSkill*> CheckAllowedSkills(const Wingman& wingman) const;
    static Routine DelayedSkillActivation(Ref<PilotActiveSkill> toTrigger);
    Pilot* GetPilotOfActiveSkill(SkillLabel skillLabel) const;
    float AutoTriggerValue(SkillLabel skillLabel, const Pilot* pilot) const;

    /// -1 for an input of nobody.
    static int PlayerIndexOf(const PlayerInput* input);
    void BeginDash(int playerIndex);
    void CoolDown(int playerIndex);
    void UpdateDash();
    bool DashEnablerFlies() const;

    std::map<SkillLabel, const Skill*> skillData;
    std::vector<Ref<Pilot>> pilots;

    bool autoTriggerSystemReady = false;
    float autoTriggerTimer = 10;                        // seconds until the next decision
    std::vector<Ref<Wingman>> readyToUseNPCs;           // who has not had a turn in this round

    Ref<Wingman> dashEnabler;
    std::array<Dash, 4> dashes;
};

} // namespace Vask
