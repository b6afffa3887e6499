/*
 * Names the stored fields of debuffs and immunities, and computes the number by which debuffs can
 * be compared. That number is kept in the debuff after the first call, so a debuff must be filled
 * in completely before it is asked for.
 */
#include "database/units/DebuffData.h"

#include "core/types/SkillTypes.h"
#include "engine/base/Math.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(DebuffData, void, debuffType, damagePerSec, damagePerSecMin, damagePerSecMax, duration, damageInterval,
       speedModifier, shootRateModifier, damageModifier, knockStrength, damageAmplifier, accuracyDecrease, ghostValue,
       freeze, slowFreeze, stackable, isActiveAbility)
FIELDS(ImmunityData, void, m_FireResistance, m_ElectroResistance, m_WindResistance, m_IceResistance,
       m_PoisonResistance, m_ShockResistance, m_LaserShockResistance, m_EarthResistance, m_GhostResistance,
       m_DarknessResistance, m_KnockBackImmunity, m_SlowDownImmunity, m_ShootingRateImmunity,
       m_DamageAmplifierImmunity, m_FreezeImmunity, m_AccuracyImmunity, m_GhostImmunity, m_PuppetImmunity,
       m_FearImmunity, m_DeathImmunity, m_FactionImmunity, m_FactionImmunityFaction)

std::int32_t DebuffData::GetHashCode() const {
    if (hash.value) return *hash.value;
    // Only whole parts count: modifiers of 0.5 and 0.9 add the same.
    auto whole = [](float value) { return std::uint32_t(engine::Truncate(value)); };
    // Unsigned, because these sums may wrap around, which is undefined for signed numbers.
    // `damageInterval` and `isActiveAbility` do not enter.
    std::uint32_t sum = std::uint32_t(debuffType);
    sum += whole(damagePerSec) * 2 + whole(damagePerSecMin) * 3 + whole(damagePerSecMax) * 5 + whole(duration) * 7;
    sum += whole(speedModifier) * 11 + whole(shootRateModifier) * 13 + whole(knockStrength) * 17;
    sum += whole(damageAmplifier) * 19 + whole(accuracyDecrease) * 23 + std::uint32_t(ghostValue) * 29;
    sum += whole(damageModifier) * 31;
    // The flags change sign and size. A default debuff sums up to 7 + 11 + 13 + 19 + 31 = 81, and
    // its three unset flags make that -486.
    sum *= stackable ? 1u : -1u;
    sum *= freeze ? 2u : -2u;
    sum *= slowFreeze ? 3u : -3u;
    return hash.value.emplace(std::int32_t(sum));
}

} // namespace Vask
