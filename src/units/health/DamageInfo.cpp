/*
 * Fills in the record that goes with a hit, with one SetInfo overload per kind of source. Each
 * overload writes m_InfoType and just its own fields, so m_InfoType tells which of the source
 * fields belong to the current hit. The shot overload is the one that also sets the damage.
 */
#include "units/health/DamageInfo.h"

#include "save/statistics/GlobalStatisticsManager.h"
#include "units/contacts/Collider.h"
#include "units/health/HealthHandler.h"
#include "weapons/shots/Projectile.h"

namespace Vask {

void DamageInfo::SetInfo(VaskModularUnit* predator, VaskModularUnit* victim, Projectile* projectile, float damage) {
    m_InfoType = DamageInfoType::PROJECTILE;
    m_Predator = predator;
    m_Victim = victim;
    m_Projectile = projectile;
    m_Damage = damage;
}

void DamageInfo::SetInfo(VaskModularUnit* predator, VaskModularUnit* victim, Collider* collider) {
    m_InfoType = DamageInfoType::COLLISION;
    m_Predator = predator;
    m_Victim = victim;
    m_Collider = collider;
}

void DamageInfo::SetInfo(VaskModularUnit* predator, VaskModularUnit* victim, std::string specialCase, bool debuff) {
    m_InfoType = DamageInfoType::SPECIAL;
    m_Predator = predator;
    m_Victim = victim;
    m_SpecialCase = std::move(specialCase);
    m_IsDebuff = debuff;
}

void DamageInfo::SetAffectingSkill(std::string affectingSkill) {
    m_IsAffectedBySkill = true;
    m_AffectingSkill = std::move(affectingSkill);
}

void DamageInfo::CritDoubleDamage() {
    if (Ref statistics = GlobalStatisticsManager::Instance()) statistics->RegisterCrits(1);
    // Changes the damage in place, so a second call multiplies again: with a multiplier of 2, 10
    // becomes 20, then 40.
    m_Damage *= m_CriticalMultiplier;
}

} // namespace Vask
