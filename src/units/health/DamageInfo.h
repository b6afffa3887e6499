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

/// Who hurts whom with what. Each source of damage keeps one and fills it in before each hit. Fields that are not set
/// anew still have the values of the last hit.
class DamageInfo : public engine::Living {
public:
    static constexpr int ExplodeAtOnce = 1;
    static constexpr float Shattering = 666666;         // the damage of the blow that breaks what is frozen

    DamageInfoType m_InfoType = DamageInfoType::UNKNOWN;
    engine::Ref<VaskModularUnit> m_Predator;            // of a shot: who fired it
    engine::Ref<VaskModularUnit> m_Victim;
    engine::Ref<Projectile> m_Projectile;
    float m_Damage = 0;                                 // the health handler replaces it by the points that count
    engine::Ref<Collider> m_Collider;                   // the predator's, of a collision
    std::string m_SpecialCase;                          // the name of any other source
    bool m_IsCritical = false;                          // the statistics may take it back
    float m_CriticalMultiplier = 2;
    bool m_IsAffectedBySkill = false;                   // a pilot's skill has changed the damage
    std::string m_AffectingSkill;
    WINGMAN_NAME m_WingmanName = WINGMAN_NAME::_MAX;    // the pilot credited with it; filled in by the statistics
    bool m_IsActiveAbility = false;
    bool m_IsDebuff = false;
    DebuffEffectType m_ElementalType{};
    bool m_PredatorIsShooter = false;                   // a Shooter: its root unit is the attacker; filled in by the statistics
    int m_ForcedDeathType = 0;                          // how the victim dies of it: 0 for its own way, or ExplodeAtOnce

    /// For a shot.
    void SetInfo(VaskModularUnit* predator, VaskModularUnit* victim, Projectile* projectile, float damage);
    /// For a collision. Set m_Damage separately.
    void SetInfo(VaskModularUnit* predator, VaskModularUnit* victim, Collider* collider);
    /// For anything else.
    void SetInfo(VaskModularUnit* predator, VaskModularUnit* victim, std::string specialCase, bool debuff);
    void SetAffectingSkill(std::string affectingSkill);
    /// Counts a critical hit, and multiplies the damage.
    void CritDoubleDamage();
};

/// Who is healed by whom, and how much.
struct HealInfo {
    HealInfoType m_InfoType = HealInfoType::SKILL_REPAIR_INSTANT;
    engine::Ref<VaskModularUnit> m_Healer;
    engine::Ref<HealthHandler> m_Healed;
    float m_HealValue = 0;              // what was offered
    float m_OverHealValue = 0;          // the part of it beyond full health
};

} // namespace Vask
