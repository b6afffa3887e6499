#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/UnitTypes.h"
#include "engine/object/Ref.h"

#include <string>

namespace Vask {

class Collider;
class HealthHandler;
class Projectile;
class VaskModularUnit;
enum class DebuffEffectType : std::int32_t;

ENUM(DamageInfoType, PROJECTILE, COLLISION, SPECIAL, UNKNOWN)

/// Who hurts whom with what. Each source of damage keeps its own record and fills it in before each hit. Fields that are not
/// set anew still have the values of the last hit.
class DamageInfo : public engine::Living {
public:
    static constexpr int ExplodeAtOnce = 1;
    static constexpr float Shattering = 666666;         // the damage of the hit that shatters a frozen unit

    DamageInfoType m_InfoType = DamageInfoType::UNKNOWN;
    engine::Ref<VaskModularUnit> m_Predator;            // the attacker; for a shot, the unit that fired it
    engine::Ref<VaskModularUnit> m_Victim;
    engine::Ref<Projectile> m_Projectile;
    float m_Damage = 0;                                 // the health handler replaces this by whole points, after resistances
    engine::Ref<Collider> m_Collider;                   // for a collision: the attacker's collider
    std::string m_SpecialCase;                          // the name of a source that is neither a shot nor a collision
    /// The statistics let one critical hit count every half second. They clear this for the others, which then are normal hits.
    bool m_IsCritical = false;
    float m_CriticalMultiplier = 2;
    bool m_IsAffectedBySkill = false;                   // a pilot's skill has changed the damage
    std::string m_AffectingSkill;
    WINGMAN_NAME m_WingmanName = WINGMAN_NAME::_MAX;    // set by the statistics at a death: the pilot who died, else the killer
    bool m_IsActiveAbility = false;
    bool m_IsDebuff = false;
    DebuffEffectType m_ElementalType{};
    bool m_PredatorIsShooter = false;                   // whether m_Predator is a Shooter; filled in by the statistics
    int m_ForcedDeathType = 0;                          // how the victim dies: 0 for its own way, or ExplodeAtOnce

    /// Fills the record in for a shot.
    void SetInfo(VaskModularUnit* predator, VaskModularUnit* victim, Projectile* projectile, float damage);
    /// Fills the record in for a collision. Set m_Damage separately.
    void SetInfo(VaskModularUnit* predator, VaskModularUnit* victim, Collider* collider);
    /// Fills the record in for any other source of damage.
    void SetInfo(VaskModularUnit* predator, VaskModularUnit* victim, std::string specialCase, bool debuff);
    void SetAffectingSkill(std::string affectingSkill);
    /// Adds a critical hit to the statistics, and multiplies m_Damage by m_CriticalMultiplier.
    void CritDoubleDamage();
};

/// Who is healed by whom, and how much.
struct HealInfo {
    HealInfoType m_InfoType = HealInfoType::SKILL_REPAIR_INSTANT;
    engine::Ref<VaskModularUnit> m_Healer;
    engine::Ref<HealthHandler> m_Healed;
    float m_HealValue = 0;              // points offered
    float m_OverHealValue = 0;          // the part of those points beyond full health
};

} // namespace Vask
