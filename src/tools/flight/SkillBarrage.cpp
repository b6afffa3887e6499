/*
 * Puts the skills under load in a level that Prolong can lengthen beforehand. Tick does nothing
 * while skills are switched off. Otherwise it advances the clock for the next loss, and once
 * enough enemies are on the screen it lets each player's pilot try a skill through Fire. Skills
 * and victims are drawn from the same random generator, so an extra draw shifts all later choices.
 */
#include "tools/flight/SkillBarrage.h"

#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "database/levels/LevelData.h"
#include "engine/app/Report.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "flow/game/GameController.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(SkillBarrage, Component, pause)

void SkillBarrage::Prolong(LevelData& level, int times) {
    constexpr int lastBlocks = 2;
    if (int(level.blocks.size()) <= 1 + lastBlocks) return;
    // This must be a copy, because inserting into the vector makes iterators into it invalid.
    const std::vector<LevelBlockData> middle(level.blocks.begin() + 1, level.blocks.end() - lastBlocks);
    // Starts at 1 because the middle is already there once. With 3 times, A B C Y Z becomes A B C
    // B C B C Y Z.
    for (int i = 1; i < times; ++i) level.blocks.insert(level.blocks.begin() + 1, middle.begin(), middle.end());
}

void SkillBarrage::OnCreate() {
    engine::Report::Add("skillsFired", [self = Ref(this)] { return self ? self->fired : 0; });
}

void SkillBarrage::Tick() {
    constexpr float lossesApart = 23;           // seconds
    constexpr std::size_t crowd = 3;
    if (!PilotSkill::globalSkillsToggle()) return;
    if ((sinceLastLoss += VaskTime::player.deltaTime) > lossesApart) ShootOneDown();
    if (GameController::Instance()->activeBattleParticipants->GetAllPlayerEnemiesOnScreen(false, true).size() < crowd) return;
    for (const Wingman* wingman : std::vector(WingmanManager::Instance()->GetGoodGuys(false, false)))
        if (wingman->isPlayer && wingman->pilotClass) Fire(*wingman);
}

void SkillBarrage::Fire(const Wingman& wingman) {
    constexpr int triesApart = 20;              // frames
    Pilot& pilot = *wingman.pilotClass;
    // With a pause of 5, a cooldown of 40 drops to 5, and one of 3 stays.
    pilot.SetCooldownTimer(std::min(pilot.activeSkillCooldownTimer, pause));
    const Pilot::ActiveSkills skills = pilot.GetActiveSkills();
    if (skills.empty() || pilot.activeSkillCooldownTimer > 0 || engine::Time::frameCount % triesApart != 0) return;
    PilotActiveSkill& skill = *skills[std::size_t(chance.Int(0, int(skills.size())))];
    // A skill that refuses is not counted, and the next try may draw another.
    if (!skill.Trigger(false)) return;
    ++fired;
    engine::LogInfo("Barrage: ", skill.skillLabel, " in frame ", engine::Time::frameCount);
}

void SkillBarrage::ShootOneDown() {
    // Reset before the size check, so a squad of one waits a full interval again.
    sinceLastLoss = 0;
    const std::vector<Wingman*> squad = WingmanManager::Instance()->GetGoodGuys(false, false);
    if (squad.size() < 2) return;
    Wingman& victim = *squad[std::size_t(chance.Int(0, int(squad.size())))];
    // Makes up for the life that the player's death costs.
    if (victim.isPlayer) ++GameController::Instance()->availablePlayerExtraLives;
    victim.healthHandler->keepHealthAtOne = false;      // PilotAim::TOUR keeps players from dying
    victim.healthHandler->KillIt(nullptr, true);
}

} // namespace Vask
