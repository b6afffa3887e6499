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

    // Factors for computer pilots, applied when they join the formation. Nothing changes them from 1.
    static inline engine::Static<float> healthModifier = 1.0f;
    static inline engine::Static<float> damageModifier = 1.0f;

    /// Call it once a level, after the players' displays were made, and before the computer pilots are made.
    void Initialize();

    // ---- pilots
    engine::Event<Pilot*> onNewPilotRegistered;         // once for each pilot, who then has all skills
    engine::Event<Pilot*> onPilotTookOff;               // a computer pilot has joined the formation, for the first time or again
    engine::Event<> onPilotSystemDestroyed;

    /// Returns the pilot of this aircraft, and makes one at the first call.
    Pilot* RegisterPilot(Wingman* wingman);
    /// Returns null for a pilot who is not in the level.
    Pilot* GetPilot(WINGMAN_NAME name) const;
    std::vector<Ref<Pilot>> GetCurrentPilots() const { return pilots; }
    void SignalGhostification(Wingman* ghostifiedWingman);

    // ---- skills
    /// Gives the pilot the skills that the profile has unlocked, and the aircraft's own. Keeps those that the pilot has already.
    void GenerateSkills(Pilot& pilot, Wingman& wingman, bool firstInitialize);
    /// Call it after the profile has changed during the level. Disables all skills, makes the list anew and enables it.
    void RebuildSkills(Pilot& pilot);
    /// Returns null for a skill that neither this campaign nor an aircraft has.
    const Skill* GetSpecificSkillData(SkillLabel skillLabel) const;
    /// Returns a copy of the template, without a parent. If there is no template, logs an error and returns null.
    static SceneObject* GetNewInstanceOfLifeDrainRing();

    // ---- how computer pilots use skills
    engine::BlockCount enemiesFromSouth;                // each active enemy formation that came from below holds a block
    bool thereAreEnemiesComingFromSouth() const { return enemiesFromSouth.Blocked(); }

    /// Returns whether the fight calls for the skill, by a threshold that the player has chosen, such as a number of enemies.
    bool SkillAutoTriggerValueCheck(SkillLabel skillLabel) const;
    /// Picks one of the skills at random, by their weights. Returns null if there are none.
    static PilotActiveSkill* CheckSkillPriorities(std::vector<PilotActiveSkill*> skillsToCheck);

    // ---- dashes. All players can make them while the pilot with the skill DASH lives.
    bool dashEnabled = false;                           // a pilot in this level has the skill, even if that pilot is dead
    float dashDuration = 0, dashCooldown = 0;           // seconds
    float dashDodgeIncrease = 0;

    void DashSkillSetup(Wingman* enabler, float duration, float cooldown, float dodgeIncrease);
    /// Returns whether it is this wingman's skill that lets players dash.
    bool IsDashEnabler(const Wingman* wingman) const;
    void SignalDashEnablerDeath();
    /// Makes a player's aircraft dash in the direction in which the player steers, if a dash is possible now.
    void DashAttempt(PlayerInput* input, Vec2 currentInput);
    /// Called when a player's dash is over. Starts the cooldown.
    void ResetDashSignal(PlayerInput* input);
    bool IsDashReady(int playerIndex) const { return dashEnabled && dashes.at(std::size_t(playerIndex)).isAllowed; }

    void Tick() override;
    void OnTeardown() override;

private:
    /// The dash of one player: ready → dashing → cooling down → ready.
    struct Dash {
        bool isAllowed = true;
        float cooldownTimer = -1;       // seconds until the next dash is possible; 0 or less while no cooldown runs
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

    /// Returns -1 if the input belongs to no player.
    static int PlayerIndexOf(const PlayerInput* input);
    void BeginDash(int playerIndex);
    void CoolDown(int playerIndex);
    void UpdateDash();
    bool DashEnablerFlies() const;

    std::map<SkillLabel, const Skill*> skillData;
    std::vector<Ref<Pilot>> pilots;

    bool autoTriggerSystemReady = false;
    float autoTriggerTimer = 10;                        // seconds until the next computer pilot has a turn
    std::vector<Ref<Wingman>> readyToUseNPCs;           // computer pilots who have not had a turn in this round

    Ref<Wingman> dashEnabler;
    std::array<Dash, 4> dashes;
};

} // namespace Vask
