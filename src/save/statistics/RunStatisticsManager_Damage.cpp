/*
 * Handles reports of hits and repairs. For a hit, it takes attacker and victim from the
 * DamageInfo, settles whether a critical hit may count, hands the damage that squad pilots did
 * with projectiles to GlobalStatisticsManager, and raises OnDamaged. ApplyCritical has to run
 * before the last two steps, because it changes the record and can turn the hit into a deadly one.
 * Attacker, Victim and PilotOf also serve the code that counts deaths. A repair goes to the
 * statistics only if it belongs to a pilot's aircraft, but OnHealed is raised for others, too.
 */
#include "save/statistics/RunStatisticsManager.h"

#include "audio/Sounds.h"
#include "bosses/common/Boss.h"
#include "bosses/common/BossWeapon.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Text.h"
#include "flow/game/GlobalController.h"
#include "hud/labels/DisplayInfoLabel.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/ground/GroundUnit.h"
#include "units/health/HealthHandler.h"
#include "units/health/IDamageStatistics.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/Shooter.h"
#include "weapons/shots/Projectile.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

// ---- attacker and victim

static UnitType EvaluateUnitType(const VaskModularUnit* unit) {
    // The first match wins, so the special aircraft are tested before the general Aircraft. A null
    // unit fails every cast and ends as UNKNOWN.
    if (dynamic_cast<const PlayerAircraft*>(unit)) return UnitType::PLAYER;
    if (dynamic_cast<const Wingman*>(unit)) return UnitType::WINGMAN;
    // Drones and recruits get WINGMAN here, too. PilotOf tells them from real pilots later.
    if (dynamic_cast<const Aircraft*>(unit)) return unit->faction == FACTION::PLAYER ? UnitType::WINGMAN : UnitType::AIRCRAFT;
    if (dynamic_cast<const WeakSpot*>(unit)) return UnitType::WEAKSPOT;
    if (dynamic_cast<const Boss*>(unit)) return UnitType::BOSS;
    if (dynamic_cast<const GroundUnit*>(unit)) return UnitType::GROUNDUNIT;
    if (dynamic_cast<const BossWeapon*>(unit)) return UnitType::BOSSWEAPON;
    if (dynamic_cast<const Projectile*>(unit)) return UnitType::PROJECTILE;
    if (dynamic_cast<const IDamageStatistics*>(unit)) return UnitType::SPECIAL;
    return UnitType::UNKNOWN;
}

RunStatisticsManager::Party RunStatisticsManager::Attacker(DamageInfo& record) {
    VaskModularUnit* unit = record.m_Predator.Last();           // may be destroyed already, while its shots fly on
    // The flag has to be set before unit is replaced. A shooter is only a part, so the unit at its
    // root counts as the attacker.
    record.m_PredatorIsShooter = dynamic_cast<Shooter*>(unit);
    if (record.m_PredatorIsShooter) unit = unit->rootUnit.Last();
    return {unit, EvaluateUnitType(unit)};
}

RunStatisticsManager::Party RunStatisticsManager::Victim(const DamageInfo& record) {
    VaskModularUnit* unit = record.m_Victim.Last();
    return {unit, EvaluateUnitType(unit)};
}

const Wingman* RunStatisticsManager::PilotOf(const VaskModularUnit* unit) {
    // Going by the root lets a part of an aircraft lead to its pilot, too.
    return unit ? dynamic_cast<const Wingman*>(unit->rootUnit.Last()) : nullptr;
}

// ---- hits

void RunStatisticsManager::SomethingHasBeenDamaged(DamageInfo* record, bool goingToDie) {
    if (!record) return NoteMissingRecord("SomethingHasBeenDamaged");
    const Party attacker = Attacker(*record);
    const Party victim = Victim(*record);
    if (record->m_IsCritical) goingToDie = ApplyCritical(*record, goingToDie);
    RegisterDamage(*record, attacker);
    OnDamaged(attacker.type, victim.type, goingToDie, record);
}

bool RunStatisticsManager::ApplyCritical(DamageInfo& record, bool goingToDie) {
    // There is one timer for all attackers and victims, so a critical hit of one player also
    // blocks those of the others for half a second.
    if (criticalAllowedTimer > 0) {
        record.m_IsCritical = false;
        return goingToDie;
    }
    criticalAllowedTimer = MIN_TIME_BETWEEN_CRITS;
    const float damage = record.m_Damage;
    const Ref<HealthHandler> health = record.m_Victim ? record.m_Victim->healthHandler : nullptr;
    // The extra damage is at most the normal damage, so a critical hit at most doubles it: 10
    // damage with a multiplier of 1.5 costs 5 extra, with a multiplier of 3 only 10.
    if (health) health->ApplyCritDamage(std::min(damage, damage * (record.m_CriticalMultiplier - 1)));
    record.CritDoubleDamage();
    ShowCritical(record);
    // Without a health handler there is nothing to check, and the caller's forecast stands.
    // Otherwise a victim with 18 health that takes 10 extra has 8 left, and the normal 10 will
    // kill it.
    if (!health) return goingToDie;
    // So far, the victim has lost only the extra damage of the critical hit. The caller will take away the normal damage.
    return (goingToDie || health->hp <= damage) && !health->isImmortal() && !health->keepHealthAtOne;
}

void RunStatisticsManager::ShowCritical(const DamageInfo& record) {
    Ref victim = record.m_Victim;
    if (!victim) return;
    SceneObject* place = victim->DamageInfoTransform();
    Sounds::Play(SoundFxLabel::CritDamage, {.source = place, .follow = false});
    Ref effects = EffectsPool::Instance();
    if (!effects) return;

    auto* drawn = dynamic_cast<IHaveRenderer*>(victim.Get());
    if (const EffectPoolItemRef sign = effects->Get(FXPoolDict::CritSign, drawn, nullptr, true)) {
        Ref camera = CameraSystem::Instance();
        // A victim without an altitude takes that of the camera; if there is none either, the sign
        // keeps its normal size.
        const ALTITUDE* altitude = victim->altitude || !camera ? victim->altitude : camera->currentAltitude;
        sign->effectObject->SetPosition(place->Position());
        sign->effectObject->SetLocalScale(altitude ? float(altitude->scaleFactor) : 1);
        if (drawn) LayerManager::SortRelative(sign.Get(), drawn, RelativeHeight::OVER, RelativeHeight::OVER, false);
    }
    // The hint "Critical hit: more damage" appears only at a victim that survives 40 such hits from each player, so that they
    // have time to read it.
    constexpr float hitsOfEach = 40;
    // With two players and 10 damage, the victim needs more than 800 health.
    Ref hints = GameplayInfoHandler::Instance();
    if (hints && victim->healthHandler &&
        victim->healthHandler->hp > hitsOfEach * float(GlobalController::Instance()->RegisteredPlayerCount) * record.m_Damage)
        hints->EnqueueInfoLabel(GameplayInfoLabelType::CRITICAL_HIT, place, CanvasType::GAMECAM, LineDrawDirection::AUTO, -1);
    if (DisplayInfoLabel* shown = DisplayInfoLabel::Take(FXPoolDict::FX_Display_InfoLabel_BitmapFont))
        shown->SetupLabel({.text = engine::ToText("x ", int(record.m_CriticalMultiplier)), .showTime = 0.75f, .labelSize = 50, .movingDistance = 20},
                          place->Position());
}

void RunStatisticsManager::RegisterDamage(const DamageInfo& record, const Party& attacker) {
    const bool isOurs = attacker.type == UnitType::WINGMAN || attacker.type == UnitType::PLAYER;
    if (!isOurs || record.m_InfoType != DamageInfoType::PROJECTILE) return;
    const Wingman* pilot = PilotOf(attacker.unit);
    const Projectile* projectile = record.m_Projectile.Last();
    Ref statistics = GlobalStatisticsManager::Instance();
    if (!statistics || !pilot || !projectile) return;
    // An aircraft that crashes with the last of its weak spots loses all health at once. That does not count as damage.
    const auto isVital = [](const Ref<WeakSpot>& spot) { return spot && !spot->isOptional; };
    // Hits on the weak spots themselves still count, because their victim is not an Aircraft.
    if (const Ref aircraft = record.m_Victim.As<Aircraft>(); aircraft && std::ranges::any_of(aircraft->weakSpots, isVital)) return;
    // A frozen victim shatters by an enormous damage, of which only the victim's maximum health counts.
    const bool shatters = record.m_Damage >= DamageInfo::Shattering && record.m_Victim;
    statistics->RegisterDamage(shatters ? record.m_Victim->healthHandler->currentMaxHp : record.m_Damage, projectile->weaponHashID, pilot->wingmanName, !shatters);
}

// ---- cures

void RunStatisticsManager::SomethingHasBeenHealed(HealInfo* record) {
    // Unlike a missing DamageInfo, a missing HealInfo is neither counted nor logged.
    if (!record) return;
    const IHasHealthHandler* healed = record->m_Healed ? record->m_Healed->unit.Get() : nullptr;
    Ref statistics = GlobalStatisticsManager::Instance();
    if (statistics && healed && healed->rootUnit.As<Wingman>())
        statistics->RegisterHeal(record->m_InfoType, record->m_HealValue, record->m_OverHealValue);
    OnHealed(record);
}

} // namespace Vask
