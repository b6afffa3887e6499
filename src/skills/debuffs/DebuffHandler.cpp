/*
 * Keeps the debuffs of one unit or weak spot and lets them act on it. ApplyDebuff refuses or
 * weakens a record according to the immunities, replaces or stacks an earlier debuff of the same
 * record, and passes the effects to the carrier through SetDebuffEffect. UpdateMe lets the debuffs
 * age and deal damage at intervals until End takes their effects back. End only marks a debuff as
 * ended, and UpdateMe drops it from m_CurActiveDebuff when it next runs, so code that walks the
 * list must allow for such entries. Initialize has to come first, because without a carrier and
 * offsets nothing is applied.
 */
#include "skills/debuffs/DebuffHandler.h"

#include "audio/Sounds.h"
#include "bosses/common/Boss.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "core/update/UpdateManager.h"
#include "flow/game/GlobalController.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/HealthHandler.h"

#include <algorithm>

namespace Vask {

FIELDS(DebuffHandler, VaskModularUnitModule)

namespace {

/// A resistance that makes a unit immune to a debuff when it reaches 100 percent.
struct Element {
    DebuffEffectType type;
    float ImmunityData::* resistance;
    bool ImmunityData::* immunity = nullptr;        // a flag that makes the unit immune, too; null if there is none
};
// IsImmune goes by this table alone, so types that are not listed, such as ELECTRO_ORANGE, are
// never refused there.
constexpr Element elements[] = {
    {DebuffEffectType::FIRE, &ImmunityData::m_FireResistance},
    {DebuffEffectType::FIRE_BLUE, &ImmunityData::m_FireResistance},
    {DebuffEffectType::ELECTRO, &ImmunityData::m_ElectroResistance},
    {DebuffEffectType::ELECTRO_RED, &ImmunityData::m_ElectroResistance},
    {DebuffEffectType::WIND, &ImmunityData::m_WindResistance},
    {DebuffEffectType::ICE, &ImmunityData::m_IceResistance, &ImmunityData::m_FreezeImmunity},
    {DebuffEffectType::FREEZE, &ImmunityData::m_IceResistance, &ImmunityData::m_FreezeImmunity},
    {DebuffEffectType::POISON, &ImmunityData::m_PoisonResistance},
    {DebuffEffectType::EARTH, &ImmunityData::m_EarthResistance},
    {DebuffEffectType::DARKNESS, &ImmunityData::m_DarknessResistance},
    {DebuffEffectType::GHOST, &ImmunityData::m_GhostResistance, &ImmunityData::m_GhostImmunity},
};

/// Returns the debuff's name in the statistics of kills and deaths. Saved games contain its StatisticsHash.
std::string DamageTextOf(DebuffEffectType type) {
    // The fixed texts have to stay as they are, because another text would give another hash and
    // no longer match the entries in saved games.
    if (type == DebuffEffectType::LASER_SHOCK) return "LASERSHOCK";
    return type == DebuffEffectType::FREEZE ? "ERROR" : engine::NameOf(type);
}

/// Whether a debuff of this type does nothing at all.
bool IsNone(DebuffEffectType type) { return type == DebuffEffectType::NONE || type == DebuffEffectType::EARTH; }

} // namespace

// Can run again for the same handler: the spots are rebuilt, while the effect anchor is made only
// once. If `unitOfWeakspot` is given, the aircraft, the boss and the custom anchors are looked up
// there and not on the carrier.
void DebuffHandler::Initialize(const std::vector<FXOffsetData>& offsets, IHasDebuffHandler* carrier, const ImmunityData* immunities,
                               bool isWeakspot, bool startUpdate, VaskModularUnit* unitOfWeakspot) {
    VaskModularUnit* bound = unitOfWeakspot ? unitOfWeakspot : dynamic_cast<VaskModularUnit*>(carrier);
    m_DebuffHandler = carrier;
    m_Aircraft = dynamic_cast<Aircraft*>(bound);
    m_Boss = dynamic_cast<Boss*>(bound);
    m_Immunities = immunities;
    m_IsWeakspot = isWeakspot;

    m_DebuffOffsetArray = offsets;
    m_BlockedOffsets.clear();
    for (FXOffsetData& spot : m_DebuffOffsetArray) {
        SceneObject* anchor = spot.customAnchor && bound ? bound->object : nullptr;
        // The first tile is skipped, since the search starts at the unit's own object: the path
        // Ship, Wing, Tip looks for Wing there and then for Tip below Wing. A null on the way ends
        // the search and leaves the spot without an anchor.
        for (std::size_t i = 1; anchor && i < spot.anchorPathTiles.size(); ++i) anchor = anchor->Find(spot.anchorPathTiles[i]);
        spot.IngameAnchor = anchor;
        m_BlockedOffsets.push_back(spot.fxOffsetType > FxOffsetType::DEBUFF_FX);
    }
    std::erase_if(m_VisualItemPos, [&offsets](std::size_t spot) { return spot >= offsets.size(); });
    if (!m_DebuffOffsetAnchor) {
        m_DebuffOffsetAnchor = SceneObject::Make("EffectBase");
        m_DebuffOffsetAnchor->SetLocalScale(object->LocalScale());
        m_DebuffOffsetAnchor->SetParent(object, engine::KeepWorld);
        m_DebuffOffsetAnchor->SetLocalPosition(Vec3(0));
    }
    if (!m_Boss && !isWeakspot && carrier->healthHandler) carrier->healthHandler->OnDeath.AddUnique(this, &DebuffHandler::OnUnitDeath);
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::ModularUnit, startUpdate);
}

bool DebuffHandler::IsImmune(DebuffEffectType type) const {
    return m_Immunities && std::ranges::any_of(elements, [&](const Element& element) {
        return element.type == type && (m_Immunities->*element.resistance >= 100 || (element.immunity && m_Immunities->*element.immunity));
    });
}

// ---- applying

void DebuffHandler::ApplyDebuff(const DebuffData& record, Vec2 knockbackDirection, VaskModularUnit* shooter, Vec3 weakspotPos, bool forced) {
    if (IsNone(record.debuffType) || m_DebuffOffsetArray.empty() || !m_DebuffHandler || IsImmune(record.debuffType)) return;
    const Ref<HealthHandler> health = m_DebuffHandler->healthHandler;
    if (!health || health->GetCurrentHealth() <= 0) return;
    if (m_IsWeakspot && weakspotPos == Vec3(0)) weakspotPos = object->LocalPosition();
    // A position of zero stands for a hit on the whole aircraft, which immortality blocks; a hit
    // on one of its weak spots passes this check.
    const bool protectsWhole = m_Aircraft && weakspotPos == Vec3(0) && m_Aircraft->healthHandler->isImmortal();
    // `forced` overrides immortality alone; the checks of immunity and health above still hold.
    if (!forced && (protectsWhole || (m_Boss && health->isImmortal()))) return;

    DebuffSystemData debuff;
    debuff.data = record;
    // Taken from the record as it came, before Filter, so that TakeOver recognises the same record
    // even if the unit's immunities change its values.
    debuff.hash = record.GetHashCode();
    debuff.shooter = shooter;
    Filter(debuff.data);
    // Rolled once, so each tick of this debuff uses the same rate. Limits of 4 and 6 may give 5.2;
    // if either is 0, damagePerSec counts.
    debuff.damagePerSec = record.damagePerSecMin != 0 && record.damagePerSecMax != 0
                              ? engine::Random::Play().Float(record.damagePerSecMin, record.damagePerSecMax) : record.damagePerSec;
    // Runs before the new debuff enters the list, where it would otherwise find and end the
    // newcomer itself. It also takes the old effects back before SetDebuffEffect applies the new
    // ones, so a slowdown that is not stackable does not count twice.
    if (TakeOver(debuff)) {
        debuff.visuals = std::exchange(m_LeftOverVisuals, {});
    } else {
        TakeVisuals(debuff);
        PlaceVisuals(debuff);
        if (record.debuffType == DebuffEffectType::ELECTRO_ORANGE)
            Sounds::Play(SoundFxLabel::Debuff_Electro_Orange, {.source = object, .alwaysHearable = true});
    }
    const DebuffData effects = debuff.data;
    m_CurActiveDebuff.push_back(std::move(debuff));
    SetDebuffEffect(effects, true, knockbackDirection, shooter);
}

// Ends the former debuff of the same record, or only hides it if the record is stackable. Returns whether it had visuals, and
// leaves them in m_LeftOverVisuals, from where the caller gives them to `successor`. The successor of an ended debuff also takes
// over the time since the last damage, because otherwise a unit that is hit again and again would never take any.
bool DebuffHandler::TakeOver(DebuffSystemData& successor) {
    bool hadVisuals = false;
    for (std::size_t i = 0; i < m_CurActiveDebuff.size(); ++i) {
        DebuffSystemData& former = m_CurActiveDebuff[i];
        if (former.hasEnded || former.hash != successor.hash) continue;
        hadVisuals |= !former.visuals.empty();
        if (!successor.data.stackable) {
            // With an interval of 1 second and 0.8 already gone, the successor continues at 0.8.
            successor.timeSinceLastInterval = former.timeSinceLastInterval;
            End(former, hadVisuals);
            continue;
        }
        // A stackable former debuff goes on working and dealing damage; only its visuals move on
        // to the newest one.
        m_LeftOverVisuals.insert(m_LeftOverVisuals.end(), former.visuals.begin(), former.visuals.end());
        former.visuals.clear();
    }
    return hadVisuals;
}

// Sets what the unit is immune to to a neutral value, 1 for factors and 0 or false for the rest,
// which SetDebuffEffect then skips.
void DebuffHandler::Filter(DebuffData& data) const {
    if (!m_Immunities) return;
    const ImmunityData& immune = *m_Immunities;
    if (immune.m_KnockBackImmunity) data.knockStrength = 0;
    if (immune.m_SlowDownImmunity) data.speedModifier = 1;
    if (immune.m_ShootingRateImmunity) data.shootRateModifier = 1;
    if (immune.m_DamageAmplifierImmunity) data.damageModifier = data.damageAmplifier = 1;
    if (immune.m_FreezeImmunity) data.freeze = data.slowFreeze = false;
    if (immune.m_DarknessResistance > 0) data.accuracyDecrease *= 1 - immune.m_DarknessResistance / 100;
    if (immune.m_AccuracyImmunity) data.accuracyDecrease = 0;
    // Resistance alone leaves at least 1: a value of 3 at 50 percent gives 1.5 and rounds to 2,
    // while 1 at 80 percent gives 0.2 and is raised to 1. The immunity flag has to come
    // afterwards, or this minimum would undo its 0.
    if (data.ghostValue != 0 && immune.m_GhostResistance > 0)
        data.ghostValue = std::max(1, int(engine::RoundHalfEven((1 - immune.m_GhostResistance / 100) * float(data.ghostValue))));
    if (immune.m_GhostImmunity) data.ghostValue = 0;
}

// Applies the effects of a debuff to the unit, or takes them back. `data` must have the same values both times.
void DebuffHandler::SetDebuffEffect(const DebuffData& data, bool activate, Vec2 direction, VaskModularUnit* shooter) {
    if (!m_DebuffHandler) return;
    IHasDebuffHandler& unit = *m_DebuffHandler;
    if (data.speedModifier == 0) activate ? unit.ApplyFreeze() : unit.RemoveFreeze();
    else if (data.speedModifier != 1) activate ? unit.SetSlowDownSpeed(data.speedModifier) : unit.ResetSlowDownSpeed(data.speedModifier);
    if (data.shootRateModifier != 1)
        activate ? unit.SetSlowDownShootRate(data.shootRateModifier) : unit.ResetSlowDownShootRate(data.shootRateModifier);
    if (data.damageModifier != 1) activate ? unit.SetDamageMod(data.damageModifier) : unit.ResetDamageMod(data.damageModifier);
    // Knockback is given once at the start, so there is nothing to take back when the debuff ends.
    if (data.knockStrength > 0 && m_Aircraft && activate) unit.SetKnockBack(data.knockStrength, direction, m_Aircraft->timeRef);
    if (data.damageAmplifier != 1) activate ? unit.SetDamageAmplifier(data.damageAmplifier) : unit.ResetDamageAmplifier();
    if (data.freeze) {
        activate ? unit.ApplyFreeze() : unit.RemoveFreeze();
        activate ? unit.ApplyInstaDeathOnCrit() : unit.RemoveInstaDeathOnCrit();
    }
    if (data.slowFreeze) activate ? unit.ApplyInstaSlowFreeze(data.duration, data.speedModifier) : unit.RemoveSlowFreeze();
    if (data.accuracyDecrease != 0) activate ? unit.DecreaseAccuracy(data.accuracyDecrease) : unit.RemoveAccuracyDebuff(data.accuracyDecrease);
    // Returns early, so an effect added below this line would be missed by debuffs without a ghost
    // value.
    if (data.ghostValue == 0) return;
    activate ? unit.IncreaseGhostCounter(data.ghostValue, shooter) : unit.LowerGhostCounter(data.ghostValue);
    ShowGhostCounter();
}

// ---- every frame

void DebuffHandler::UpdateMe() {
    if (PauseDebuffs || !m_DebuffHandler) return;
    std::erase_if(m_CurActiveDebuff, [](const DebuffSystemData& debuff) { return debuff.hasEnded; });
    const float step = m_DebuffHandler->timeRef->deltaTime;
    // Backwards and by index, because damage may end debuffs or add new ones.
    for (std::size_t i = m_CurActiveDebuff.size(); i-- > 0;) {
        DebuffSystemData& debuff = m_CurActiveDebuff[i];
        if (debuff.hasEnded) continue;
        debuff.runTime += step;
        // Nothing here may use `debuff` after ApplyDebuffDamage: damage can add a debuff, and the
        // growing vector may then move its elements.
        if (debuff.runTime < debuff.data.duration) ApplyDebuffDamage(i, step);
        else End(debuff, false);
    }
}

void DebuffHandler::ApplyDebuffDamage(std::size_t index, float step) {
    DebuffSystemData& debuff = m_CurActiveDebuff[index];
    const float interval = debuff.data.damageInterval;
    if (interval <= 0) return;
    // Compares before it adds: from 0, with an interval of 0.5 and steps of 0.25, three frames
    // count up to 0.75 and the fourth deals the damage.
    if (debuff.timeSinceLastInterval <= interval) {
        debuff.timeSinceLastInterval += step;
        return;
    }
    debuff.timeSinceLastInterval = 0;
    if (m_Boss && !m_IsWeakspot) return;                // a boss takes damage only through its weak spots
    const DebuffEffectType type = debuff.data.debuffType;
    m_DmgInfo.SetInfo(debuff.shooter.Last(), dynamic_cast<VaskModularUnit*>(m_DebuffHandler.Get()), DamageTextOf(type), true);
    m_DmgInfo.m_ElementalType = type == DebuffEffectType::FIRE_BLUE ? DebuffEffectType::FIRE : type;
    m_DmgInfo.m_IsActiveAbility = debuff.data.isActiveAbility;
    // One tick carries the damage of a whole interval: 10 a second at 0.5 seconds makes 5.
    m_DebuffHandler->healthHandler->DealDamage(debuff.damagePerSec * interval, &m_DmgInfo, false);
}

// ---- ending

void DebuffHandler::End(DebuffSystemData& debuff, bool keepVisuals) {
    // The flag is set before anything else, so a second call, even one from within
    // SetDebuffEffect, does not take the effects back twice.
    if (std::exchange(debuff.hasEnded, true)) return;
    Visuals visuals = std::exchange(debuff.visuals, {});
    if (keepVisuals) m_LeftOverVisuals.insert(m_LeftOverVisuals.end(), visuals.begin(), visuals.end());
    else ReturnVisuals(visuals);
    const DebuffData effects = debuff.data;             // a copy, in case taking the effects back changes m_CurActiveDebuff
    SetDebuffEffect(effects, false, Vec2(0), nullptr);
}

template<class Condition>
void DebuffHandler::EndAll(bool keepVisuals, Condition condition) {
    for (std::size_t i = 0; i < m_CurActiveDebuff.size(); ++i)
        if (condition(m_CurActiveDebuff[i].data.debuffType)) End(m_CurActiveDebuff[i], keepVisuals);
}

void DebuffHandler::CleanUpDebuffs(bool keepVisuals) {
    EndAll(keepVisuals, [](DebuffEffectType) { return true; });
}
void DebuffHandler::CleanUpDebuffsExcept(DebuffEffectType exception) {
    EndAll(false, [exception](DebuffEffectType type) { return type != exception; });
}
void DebuffHandler::RemoveDebuff(DebuffEffectType typeToRemove) {
    EndAll(false, [typeToRemove](DebuffEffectType type) { return type == typeToRemove; });
}

// Ended debuffs stay in the list until the next update, so they must not count here.
bool DebuffHandler::CheckForDebuff(DebuffEffectType type) const {
    return std::ranges::any_of(m_CurActiveDebuff, [type](const DebuffSystemData& debuff) { return !debuff.hasEnded && debuff.data.debuffType == type; });
}

// The global controller runs the routine, because this handler has just been deactivated. Nothing
// is started in the main menu or without debuffs.
void DebuffHandler::OnDeactivated() {
    VaskModularUnitModule::OnDeactivated();
    Ref global = GlobalController::Instance();
    if (global && global->InternalCurrentGameState != GameState::MAIN_MENU && !m_CurActiveDebuff.empty())
        global->Start(CleanUpAfterAFrame(this));
}

// The handler may be gone after the wait, which is why it comes as a Ref and is checked before
// use.
Routine DebuffHandler::CleanUpAfterAFrame(Ref<DebuffHandler> handler) {
    co_await NextFrame();
    if (handler) handler->CleanUpDebuffs(false);
}

} // namespace Vask
