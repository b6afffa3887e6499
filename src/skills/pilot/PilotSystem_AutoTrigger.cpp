/*
 * Decides when computer pilots fire their active skills. At fixed intervals one wingman, drawn at
 * random from those left in the round, gets a turn. The skills that can be triggered and whose
 * threshold fits the present fight compete by weight, and the winner goes off after a short
 * reaction time. BattleSurvey supplies the measurements that SkillAutoTriggerValueCheck compares
 * with the threshold from the skill's record, which is selected by an index in the save data.
 */
#include "skills/pilot/PilotSystem.h"

#include "core/constants/PilotSkills.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "engine/base/Random.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "motion/motions/FollowPlayerMotion.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "units/ground/GroundUnit.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

// ---- a turn for each computer pilot

void PilotSystem::UpdateAutoTriggerSystem() {
    constexpr float secondsBetweenTurns = GameConstants::PilotSkills::AUTO_TRIGGER_GENERAL_DELAY;
    Ref wingmen = WingmanManager::Instance();
    if (!autoTriggerSystemReady || !wingmen || wingmen->allNPCWingmen.empty()) return;
    // The timer only runs down when the checks above pass, so time without computer wingmen does
    // not bring the next turn closer.
    if ((autoTriggerTimer -= VaskTime::player.deltaTime) > 0) return;
    autoTriggerTimer = secondsBetweenTurns;

    // Starts a new round with a copy of the squad. Of three wingmen, each is drawn once, in random
    // order, before one is drawn again. A wingman who joins during a round has to wait for the
    // next.
    if (readyToUseNPCs.empty()) readyToUseNPCs = wingmen->allNPCWingmen;
    const auto turn = readyToUseNPCs.begin() + engine::Random::Play().Int(0, int(readyToUseNPCs.size()));
    // Copied before the erase, which invalidates the iterator.
    const Ref<Wingman> wingman = *turn;
    readyToUseNPCs.erase(turn);
    // A wingman who is dead or has no pilot still uses up the turn: the timer has been restarted
    // already, and nobody else is drawn in its place.
    if (!wingman || wingman->IsDead || !wingman->pilotClass) return;
    if (PilotActiveSkill* chosen = CheckSkillPriorities(CheckAllowedSkills(*wingman))) Start(DelayedSkillActivation(chosen));
}

// The wingman must have a pilot, which the caller has checked. An empty result is fine, because
// CheckSkillPriorities answers it with null.
std::vector<PilotActiveSkill*> PilotSystem::CheckAllowedSkills(const Wingman& wingman) const {
    std::vector<PilotActiveSkill*> allowed;
    for (const Ref<PilotActiveSkill>& skill : wingman.pilotClass->GetActiveSkills())
        if (!skill->AutoTriggerInvalid() && SkillAutoTriggerValueCheck(skill->skillLabel)) allowed.push_back(skill.Get());
    return allowed;
}

// The skill with the highest weight has one chance more than its weight, because the random number can be 0, too.
PilotActiveSkill* PilotSystem::CheckSkillPriorities(std::vector<PilotActiveSkill*> skillsToCheck) {
    if (skillsToCheck.empty()) return nullptr;
    int total = 0;
    for (const PilotActiveSkill* skill : skillsToCheck) total += skill->skillPriorityValue;
    // With weights 5 and 3 the number runs from 0 to 8. From 0 to 5 the first skill brings it to 0
    // or less and is chosen; from 6 to 8 it passes on 1 to 3, and the second is chosen.
    int left = engine::Random::Play().Int(0, total + 1);
    // Descending order gives the extra chance to the highest weight, and the stable sort keeps
    // equal weights in their given order. The list was passed by value, so the caller's order is
    // unaffected.
    std::ranges::stable_sort(skillsToCheck, std::greater(), &PilotActiveSkill::skillPriorityValue);
    for (PilotActiveSkill* skill : skillsToCheck)
        if ((left -= skill->skillPriorityValue) <= 0) return skill;
    // Not reached as long as no weight is negative, because the number is at most the total and
    // the weights together use it up.
    return nullptr;
}

Routine PilotSystem::DelayedSkillActivation(Ref<PilotActiveSkill> toTrigger) {
    co_await Seconds(GameConstants::PilotSkills::AUTO_TRIGGER_REACTION_TIME);
    // The skill may have disappeared or become unusable during the wait, so both are checked
    // again. The threshold is not: the skill goes off even if the fight has calmed down meanwhile.
    if (toTrigger && !toTrigger->AutoTriggerInvalid()) toTrigger->Trigger(false);
}

// ---- when a skill is worth it

namespace {

/// Measures the fight for the thresholds of the skills. Enemies in the air count only at the camera's altitude; bosses, ground
/// units and shots always do.
class BattleSurvey {
public:
    // The order of these members matters, because they are initialized from top to bottom and the
    // list of enemies needs the two before it. The lists are taken once, at construction, so a
    // survey should not be kept for later frames.
    const Ref<ActiveBattleParticipants> participants = GameController::Instance()->activeBattleParticipants;
    const ALTITUDE* const altitude = CameraSystem::Instance()->currentAltitude;
    const ActiveBattleParticipants::Targets enemies = participants->GetPlayerEnemiesOnAltitude(altitude, true);
    const std::vector<Wingman*> friends = WingmanManager::Instance()->GetGoodGuys(false, false);

    float Enemies() const { return float(enemies.size()); }
    static float Bullets() { return float(ProjectilePool::Instance()->ActiveEnemyBullets); }

    float EnemyHealth() const {
        return SumOfEnemies([](IHasHealthHandler& enemy) { return enemy.healthHandler->hp; });
    }

    /// `squaredDistance` is given for the highest altitude, and scaled to the wingman's.
    float EnemiesAround(const Wingman* wingman, float squaredDistance) const {
        if (!wingman) return 0;
        // Both sides of the comparison are squared, which saves the root. A value of 32 reaches
        // about 5.7 units at a scale of 1; at a scale of 0.5 it becomes 16, which reaches 4.
        const float reach = squaredDistance * (wingman->altitude ? wingman->altitude : altitude)->scaleFactor;
        return SumOfEnemies([&](IHasHealthHandler& enemy) {
            const Vec2 way(enemy.transform()->Position() - wingman->object->Position());
            return glm::dot(way, way) < reach;
        });
    }

    float QuickWeapons() const {
        return Weapons([](const Weapon& weapon) { return weapon.GetReloadTime() < 3; });
    }

    /// Counts the enemies' weapons whose target the level chooses, and the enemy aircraft that chase a player.
    float Pursuers() const {
        // The two counts are added, so an enemy aircraft that chases a player and carries two
        // targeting weapons counts as 3.
        return Weapons([](const Weapon& weapon) { return weapon.UsesTargeting(); }) + SumOfEnemies([](IHasHealthHandler& enemy) {
            const auto* aircraft = dynamic_cast<Aircraft*>(&enemy);
            if (!aircraft) return false;
            // An aircraft in a subformation is moved by the formation's handler, so that one knows
            // whether it is following a player.
            const Ref<MotionHandler>& motion = aircraft->subFormation ? aircraft->subFormation->motionHandler : aircraft->motionHandler;
            return motion && dynamic_cast<FollowPlayerMotion*>(motion->GetCurrentBaseMotion().get());
        });
    }

    float GroundUnits() const {
        return float(std::ranges::count_if(participants->activeGroundUnits, [](const auto& unit) { return unit && unit->faction != FACTION::PLAYER; }));
    }

    /// Returns the living squad's health, players included, 0 to 1. Infinite if there is nobody, so that no threshold is reached.
    float FriendlyHealth(const Wingman* except = nullptr) const {
        float health = 0, maximum = 0;
        for (const Wingman* wingman : friends) {
            // The exception is matched by name, not by object.
            if (except && wingman->wingmanName == except->wingmanName) continue;
            health += wingman->healthHandler->hp;
            maximum += wingman->healthHandler->currentMaxHp;
        }
        // Health is pooled before dividing, so big aircraft weigh more: 50 of 100 and 300 of 300
        // give 350 / 400 = 0.875, not the mean of 0.75.
        return maximum > 0 ? health / maximum : std::numeric_limits<float>::infinity();
    }

    bool AnyFriendAtOrBelow(float health) const {
        return std::ranges::any_of(friends, [=](const Wingman* one) { return one->healthHandler->GetCurrentHealthPercentage() <= health; });
    }

private:
    // Serves for sums and for counts, since a measure that returns a bool adds 1 or 0. Enemies
    // that no longer exist add nothing.
    template<class Measure>
    float SumOfEnemies(const Measure& measure) const {
        float sum = 0;
        for (const auto& enemy : enemies)
            if (enemy) sum += float(measure(*enemy));
        return sum;
    }

    float Weapons(bool (*counts)(const Weapon&)) const {
        return SumOfEnemies([=](IHasHealthHandler& enemy) {
            const auto* armed = dynamic_cast<IHasWeaponHandler*>(&enemy);
            int count = 0;
            // Enemies without weapons or without a handler count as 0, and so do empty weapon
            // references in a slot.
            if (armed && armed->weaponHandler)
                for (const Ref<WeaponSlot>& slot : armed->weaponHandler->weaponSlots)
                    for (const Ref<Weapon>& weapon : slot->weapons) count += weapon && counts(*weapon);
            return count;
        });
    }
};

} // namespace

// Only compares the fight with the threshold; whether the skill can be triggered at all is checked
// by the caller. For most labels the measured value must reach v, but the checks of friendly
// health work the other way and ask for a value below it.
bool PilotSystem::SkillAutoTriggerValueCheck(SkillLabel skillLabel) const {
    const Pilot* pilot = GetPilotOfActiveSkill(skillLabel);
    const Wingman* owner = pilot ? pilot->wingman.Get() : nullptr;
    const float v = AutoTriggerValue(skillLabel, pilot);
    const WingmanManager& squad = *WingmanManager::Instance();
    const BattleSurvey battle;
    using enum SkillLabel;
    switch (skillLabel) {
    case STEALTH: return battle.QuickWeapons() >= 6 && v <= battle.Bullets();
    // One badly hurt friend is enough, or a weakened squad. With v = 0.6 and three friends, that
    // means one friend at 0.2 or less, or the whole squad at 0.6 or less. Without friends both
    // parts are false.
    case REPAIR_ALL: return battle.AnyFriendAtOrBelow(v / float(battle.friends.size())) || battle.FriendlyHealth() <= v;
    case ROCKET_SHOTS:
    case ENERGY_RAY: return v <= battle.EnemyHealth();
    case SHOCK_GRENADE:
    case TORNADO:
    case ICE_WAVE: return v <= battle.Enemies();
    case HELL_RING: return v <= battle.EnemiesAround(squad.leader.Get(), 32);
    // Leaves out the owner, so only the health of the others decides.
    case SACRIFICE: return battle.FriendlyHealth(owner) < v;
    case REFLECTING_ICE_SHIELD: return v <= battle.Bullets();
    case AIRMINES: return thereAreEnemiesComingFromSouth() && v <= battle.Enemies();
    case RAGE: return v <= battle.EnemyHealth() && battle.friends.size() > 2;
    case EARTHQUAKE: return v < battle.GroundUnits();
    case DECOY: return v <= battle.Pursuers();
    // Measures around the skill's owner, unlike HELL_RING, which measures around the leader. It
    // also needs a squad that has lost more than a tenth of its health.
    case LIFE_DRAIN: return owner && v <= battle.EnemiesAround(owner, 30) && battle.FriendlyHealth() < 0.9f;
    case BLOOD_DRONE: return battle.FriendlyHealth() < v;
    case RAISE_DEAD: return !squad.DeadWingmen().empty() && v <= float(squad.deadWingmanAircrafts.size());
    case THUNDERSTORM: return v <= battle.Enemies() && battle.FriendlyHealth() < 0.75f;
    // Skills without a rule of their own are worth it whenever they can be triggered.
    default: return true;
    }
}

// If several pilots have the skill, the first registered one is taken, and that pilot's saved
// threshold is used.
Pilot* PilotSystem::GetPilotOfActiveSkill(SkillLabel skillLabel) const {
    const auto found = std::ranges::find_if(pilots, [=](const auto& pilot) { return pilot && pilot->GetSpecificActiveSkill(skillLabel); });
    return found == pilots.end() ? nullptr : found->Get();
}

float PilotSystem::AutoTriggerValue(SkillLabel skillLabel, const Pilot* pilot) const {
    const Skill* record = GetSpecificSkillData(skillLabel);
    // The threshold is 1 whenever the record, its values, the pilot or the saved entry is lacking.
    // This check also guarantees that the clamp below has at least one value to choose from.
    if (!record || record->skillAutoTriggerValues.empty() || !pilot) return 1;
    const SkillSaveData* saved = UserProfile::Instance()->GetSpecificSkillSaveData(pilot->wingman->wingmanName, skillLabel);
    const std::vector<float>& values = record->skillAutoTriggerValues;
    // An index outside the list takes the nearest end: with four values, 7 gives the last and -2
    // the first.
    return saved ? values[std::size_t(std::clamp(saved->skillAutoTriggerValueIndex, 0, int(values.size()) - 1))] : 1;
}

} // namespace Vask
