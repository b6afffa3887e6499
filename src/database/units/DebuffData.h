#pragma once

#include "core/types/UnitTypes.h"

#include <cstdint>
#include <optional>

namespace Vask {

enum class DebuffEffectType : std::int32_t;

/// What a hit does to its victim for a while.
struct DebuffData {
    DebuffEffectType debuffType{};
    float damagePerSec = 0;         // a random value between the next two, if both are set
    float damagePerSecMin = 0;
    float damagePerSecMax = 0;
    float duration = 1;             // seconds
    float damageInterval = 0;       // seconds between two losses of health; 0: no losses
    float speedModifier = 1;        // factors for the victim's own values, here and in the next two
    float shootRateModifier = 1;
    float damageModifier = 1;
    float knockStrength = 0;
    float damageAmplifier = 1;
    float accuracyDecrease = 0;
    int ghostValue = 0;
    bool freeze = false;
    bool slowFreeze = false;
    bool stackable = false;
    bool isActiveAbility = false;

    /// Returns a number that debuffs with the same effect share. Only the first call computes it: later changes do not
    /// count.
    std::int32_t GetHashCode() const;

private:
    /// Copying a debuff does not copy this number: the copy computes its own.
    struct Hash {
        std::optional<std::int32_t> value;

        Hash() = default;
        Hash(const Hash&) {}
        Hash& operator=(const Hash&) { value.reset(); return *this; }
    };
    mutable Hash hash;
};

/// What a unit withstands: resistances in percent, and what has no effect at all.
struct ImmunityData {
    float m_FireResistance = 0;
    float m_ElectroResistance = 0;
    float m_WindResistance = 0;
    float m_IceResistance = 0;
    float m_PoisonResistance = 0;
    float m_ShockResistance = 0;
    float m_LaserShockResistance = 0;
    float m_EarthResistance = 0;
    float m_GhostResistance = 0;
    float m_DarknessResistance = 0;
    bool m_KnockBackImmunity = false;
    bool m_SlowDownImmunity = false;
    bool m_ShootingRateImmunity = false;
    bool m_DamageAmplifierImmunity = false;
    bool m_FreezeImmunity = false;
    bool m_AccuracyImmunity = false;
    bool m_GhostImmunity = false;
    bool m_PuppetImmunity = false;
    bool m_FearImmunity = false;
    bool m_DeathImmunity = false;
    bool m_FactionImmunity = false;
    FACTION m_FactionImmunityFaction = FACTION::NONE;       // the side whose attacks do nothing
};

} // namespace Vask
