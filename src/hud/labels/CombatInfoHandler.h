#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/UnitTypes.h"

#include <string>

namespace Vask {

struct DamageInfo;
struct HealInfo;
struct HindranceLogInfo;
struct SkillLogInfo;

ENUM(CombatInfoType, DAMAGE_INFO, HEAL_INFO, SKILL_INFO, HINDRANCE_INFO)

/// Numbers and words over units that are hit, healed or changed by a skill. For those who tune the game.
class CombatInfoHandler : public Component {
public:
    void InitializeCombatInfo(bool showDamageInfo, bool showHealInfo, bool showPlayerInfo);
    void RegisterCombatInfo(CombatInfoType infoType) { Listen(infoType, true); }
    void DeregisterCombatInfo(CombatInfoType infoType) { Listen(infoType, false); }
    void EndCombatInfo();

    /// Shows a text for `duration` seconds, while it rises by `moving` canvas units.
    static void ShowCombatInfo(std::string infoText, Color infoColor, Color outlineColor, Vec3 infoPos, float size, float duration, float moving);

private:
    void Listen(CombatInfoType infoType, bool listens);
    void OnDamaged(UnitType attacker, UnitType victim, bool isDying, DamageInfo* damageInfo);
    void OnHealed(HealInfo* healInfo);
    void OnSkillTriggered(SkillLogInfo* skillInfo);
    void OnHindranceTriggered(HindranceLogInfo* hindranceInfo);
};

} // namespace Vask
