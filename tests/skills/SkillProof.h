#pragma once

#include "core/types/SkillLabel.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSkill.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"

#include <map>

namespace Vask {

/// Tells SkillProof how to try out one skill.
struct SkillRow {
    SkillLabel label;
    /// Returns whether the effect is there that a player would notice. Has to become true within 20 seconds.
    std::function<bool()> noticed;
    /// Sets the skill off, for example by a hit on its owner. The cooldown has ended by then. If null, the proof triggers an
    /// active skill, and expects others to start by themselves.
    std::function<void()> setOff = {};
    float aftermath = 0;                // seconds for which the effect outlasts the skill
    bool onlyForPlayers = false;
};

/// Takes a skill, at its highest rank and with its real content, through a fight: set off, run out, set off again while it works,
/// its owner killed in the middle and revived, the level left in the middle. After each of these everything has to be as it was.
/// Once for a computer pilot, once for the player. Each family of skills has a file with its rows:
///
///     TEST_F(SkillProof, Stealth) { Prove({SkillLabel::STEALTH, [&] { return !Game()->IsShootingForRestAllowed(); }}); }
class SkillProof : public BattleTest {
protected:
    using Values = std::map<std::string, float>;

    void Prove(const SkillRow& row);
    /// Opens a battle with these skills, written as for the option --skills of the game. Without a plan, the whole squad flies.
    void OpenWith(const std::string& skills, BattlePlan plan = {.wingmen = 3});

    // ---- for the rows
    Wingman* owner = nullptr;
    Wingman* comrade = nullptr;         // a computer pilot who is not the owner
    PilotSkill* skill = nullptr;
    // Both hold their fire, and are new each time the skill is set off.
    Aircraft* bigFoe = nullptr;         // with 5000 hit points, straight ahead of the owner
    Aircraft* smallFoe = nullptr;       // a Dart close beside the owner

    /// Returns how much higher a value of the owner (or of `of`), or of the level, is than with the skill off. Measure lists the
    /// names.
    float Gain(const std::string& name, const Wingman* of = nullptr) const;
    static bool IsHurt(const Aircraft* aircraft) { return aircraft->healthHandler->hp < aircraft->healthHandler->currentMaxHp; }
    /// Hurts the victim as a shot would.
    void Hit(Aircraft* predator, Aircraft* victim, float damage);

private:
    void ProveFor(const SkillRow& row, bool forPlayer);
    void Begin(const SkillRow& row, bool forPlayer);
    void FindSquad(const SkillRow& row, bool forPlayer);
    void SetOff(const SkillRow& row);
    void RunOut(const SkillRow& row);
    void Revive();
    Values Measure() const;
    Values MeasureWithSkillOff();
    void ExpectAllAsBefore(const char* when);

    Values before;
    std::size_t projectilesMade = 0;    // when the skill was set off
    DamageInfo hit;
};

} // namespace Vask
