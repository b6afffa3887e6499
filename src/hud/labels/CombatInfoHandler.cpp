/*
 * Turns events of the run's statistics manager into short floating texts over the units concerned.
 * Each of the four kinds of information is tied to one event, and registering a kind subscribes
 * the matching private handler. The handlers leave early when the event lacks what they need, then
 * build a text, a colour and a world position. All of them end in ShowCombatInfo, which borrows a
 * label from the effects pool. The handler keeps no state of its own, so what is shown depends on
 * the current subscriptions.
 */
#include "hud/labels/CombatInfoHandler.h"

#include "core/types/SkillLabel.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/labels/DisplayInfoLabel.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/RunStatisticsManager.h"
#include "skills/pilot/SkillLogInfo.h"
#include "story/text/Language.h"
#include "units/health/DamageInfo.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"

#include <charconv>

namespace Vask {

FIELDS(CombatInfoHandler, Component)

static constexpr Color combatOutline{0, 0, 0, 1};
static constexpr Vec3 lineBelow{0, -0.25f, 0};

// Writes a number with two decimals at most, and no zeros at the end.
static std::string CombatNumber(float value) {
    char text[64];
    // Rounding to whole hundredths comes first: 12.3456 becomes 1235, then 12.35. Without a
    // precision, to_chars writes the fewest digits that identify the value, so 3 gives "3" and not
    // "3.00". The work is done in double, because a float's 12.35 widened afterwards would show
    // its stray digits. 64 characters hold even the largest float in fixed notation.
    return {text, std::to_chars(text, std::end(text), std::nearbyint(double(value) * 100) / 100, std::chars_format::fixed).ptr};
}

// A false flag leaves an existing subscription alone; EndCombatInfo is what takes them away. The
// player flag covers both skills and hindrances.
void CombatInfoHandler::InitializeCombatInfo(bool showDamageInfo, bool showHealInfo, bool showPlayerInfo) {
    if (showDamageInfo) RegisterCombatInfo(CombatInfoType::DAMAGE_INFO);
    if (showHealInfo) RegisterCombatInfo(CombatInfoType::HEAL_INFO);
    if (showPlayerInfo) RegisterCombatInfo(CombatInfoType::SKILL_INFO);
    if (showPlayerInfo) RegisterCombatInfo(CombatInfoType::HINDRANCE_INFO);
}

void CombatInfoHandler::EndCombatInfo() {
    using enum CombatInfoType;
    for (CombatInfoType infoType : {DAMAGE_INFO, HEAL_INFO, SKILL_INFO, HINDRANCE_INFO}) DeregisterCombatInfo(infoType);
}

void CombatInfoHandler::Listen(CombatInfoType infoType, bool listens) {
    Ref run = GameController::Instance()->runStatisticsManager;
    // Generic, because each event has its own parameter list and so its own handler type. Adding
    // and removing share one switch, which keeps each kind paired with the same event and handler
    // in both directions.
    const auto set = [&](auto& event, auto handler) {
        if (listens) event.AddUnique(this, handler);
        else event.Remove(this, handler);
    };
    switch (infoType) {
        case CombatInfoType::DAMAGE_INFO: return set(run->OnDamaged, &CombatInfoHandler::OnDamaged);
        case CombatInfoType::HEAL_INFO: return set(run->OnHealed, &CombatInfoHandler::OnHealed);
        case CombatInfoType::SKILL_INFO: return set(run->OnSkillTriggered, &CombatInfoHandler::OnSkillTriggered);
        case CombatInfoType::HINDRANCE_INFO: return set(run->OnHindranceTriggered, &CombatInfoHandler::OnHindranceTriggered);
    }
}

void CombatInfoHandler::ShowCombatInfo(std::string infoText, Color infoColor, Color outlineColor, Vec3 infoPos, float size, float duration, float moving) {
    // If the pool gives no label, the text is dropped.
    if (DisplayInfoLabel* label = DisplayInfoLabel::Take(FXPoolDict::DisplayInfoLabel))
        label->SetupLabel({.text = std::move(infoText), .color = infoColor, .outlineColor = outlineColor, .showTime = duration, .labelSize = size,
                           .movingDistance = moving}, infoPos);
}

void CombatInfoHandler::OnDamaged(UnitType, UnitType victim, bool, DamageInfo* damageInfo) {
    constexpr Color red{1, 0, 0, 1}, orange{1, 0.4f, 0, 1}, yellow{1, 0.92f, 0.016f, 1};
    // Damage is the kind that also obeys a setting in the player's profile, read anew at each hit.
    if (!UserProfile::Instance()->showCombatInfoDamage || !damageInfo || damageInfo->m_Damage <= 0 || !damageInfo->m_Victim) return;
    const SceneObject* place = damageInfo->m_Victim->DamageInfoTransform();
    if (!place) return;
    engine::Random& chance = engine::Random::Looks();
    // The random part varies the size of weak and middling hits. Below 160 damage adds at most 7,
    // so even a draw of 24 ends at the floor of 32; from 640 on, 32 + 8 reaches the cap of 40.
    const float size = std::clamp(float(chance.Int(8, 24)) + std::trunc(damageInfo->m_Damage / 20), 32.0f, 40.0f);
    const Vec3 scatter{chance.Float(-0.75f, 0.75f), chance.Float(-0.25f, 0.75f), 0};
    // A hit on the player is red even if it is critical; the larger size of 45 still applies to
    // it.
    const Color color = victim == UnitType::PLAYER ? red : damageInfo->m_IsCritical ? orange : yellow;
    ShowCombatInfo(CombatNumber(damageInfo->m_Damage), color, combatOutline, place->Position() + scatter, damageInfo->m_IsCritical ? 45 : size, 0.5f, 0);
}

void CombatInfoHandler::OnHealed(HealInfo* healInfo) {
    if (!healInfo || !healInfo->m_Healed) return;
    const Vec3 place = healInfo->m_Healed->object->Position();
    ShowCombatInfo("+ " + CombatNumber(std::nearbyint(healInfo->m_HealValue)) + " " + Language::Get("T_COMBATLOG_HP"), {0, 1, 0, 1}, combatOutline,
                   place, 32, 0.75f, 50);
    // The second text gives the overheal as a share of the heal: 10 over a heal of 40 shows "(+ 25
    // %)". The check of m_HealValue also keeps the division from meeting zero.
    if (healInfo->m_OverHealValue <= 0 || healInfo->m_HealValue <= 0) return;
    ShowCombatInfo("(+ " + CombatNumber(std::nearbyint(healInfo->m_OverHealValue / healInfo->m_HealValue * 100)) + " %)", {0.5f, 0.5f, 0, 1},
                   combatOutline, place + lineBelow, 24, 0.75f, 50);
}

void CombatInfoHandler::OnSkillTriggered(SkillLogInfo* skillInfo) {
    if (!skillInfo || skillInfo->affectedWingmen.empty()) return;
    std::string text;
    if (skillInfo->skillLabel == SkillLabel::HARD_SKIN) text = Language::Get("T_COMBATLOG_TEMP_INVINCIBILITY");
    else if (skillInfo->skillLabel == SkillLabel::ADRENALINE) text = Language::Get("T_PILOTSKILLS_VALUE_DEFOFF") + " + " + CombatNumber(skillInfo->skillValue * 100) + "%";
    else return;
    const auto& affected = skillInfo->affectedWingmen;
    // One text stands for the whole group, over a member picked at random. The check for an empty
    // list above must come before this, since there would be no valid index. If the picked entry
    // is null, nothing is shown.
    if (const auto& wingman = affected[std::size_t(engine::Random::Looks().Int(0, int(affected.size())))])
        ShowCombatInfo(std::move(text), {0.5f, 1, 1, 1}, combatOutline, wingman->object->Position() + lineBelow, 32, 1, 25);
}

// Shows by how much a poison lowers the maximum health. No other hindrance is shown.
void CombatInfoHandler::OnHindranceTriggered(HindranceLogInfo* hindranceInfo) {
    if (!hindranceInfo || !hindranceInfo->pilot || hindranceInfo->hindranceType != HINDRANCE_TYPE::POISONED) return;
    // As a float, 0.3 is a tiny bit more than 0.3. Without the subtraction, it could be rounded up to 31 %.
    const float percent = std::ceil(hindranceInfo->hindranceValue * 100 - 1e-4f);
    // The negative distance makes this text sink by 25 canvas units, unlike the gains above, which
    // rise.
    ShowCombatInfo(engine::ToText(Language::Get("T_COMBATLOG_MAX_HEALTH"), " - ", int(percent), "%"), {1, 1, 1, 1}, combatOutline,
                   hindranceInfo->pilot->object->Position() + lineBelow, 32, 1, -25);
}

} // namespace Vask
