/*
 * Lists the fields of the records for skills, skill trees and pilots' hindrances, and looks up
 * pilots in WingmanData. A derived struct names its base in FIELDS and lists just the fields it
 * adds. Both lookups go through `availableWingmanInfos` one by one and return pointers into it, so
 * a result is valid only as long as that list isn't changed.
 */
#include "database/pilots/PilotData.h"

#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"

namespace Vask {

using SkillAttributeLabel = PilotSkillData::SkillAttributeLabel;
// A text already in `attributeValueFullLabel` is kept, since SpellOutLines writes one only where
// it is empty.
FIELDS(SkillAttributeLabel, void, attributeMakro, attributeType, attributeValuePrefix, attributeValueIndex,
       attributeValueModifier, attributeValueLabel, attributeValueSuffix, attributeValueToggle, attributeValueFullLabel)
using SkillRank = PilotSkillData::SkillRank;
// SpellOutLines overwrites `rank` with the place in `skillRanks`, counted from 1, so the order of
// the list decides: the third entry becomes rank 3.
FIELDS(SkillRank, void, rank, skillNameMenuRank, skillDescriptionMenuRank, skillAttributeMenuLabels, isVisible,
       skillDuration, skillChance, skillModifiers, skillModifierNames, coolDownTime, buffIconsRank, buttonIconsRank,
       fxPrefabsRank, skillPrefabsRank)
using Skill = PilotSkillData::Skill;
FIELDS(Skill, void, skillLabel, skillName, skillType, menuIconBase, skillNameMenuBase, skillDescriptionMenuBase,
       triggerStartIconBase, buffIconsBase, buttonIconsBase, buttonIconsBaseGreyedOut, fxPrefabsBase, skillPrefabsBase,
       useVibration, vibrationType, vibrationTarget, useAmpModifier, ampModifierLow, ampModifierHigh, baseVibration,
       skillRanks, skillAutoTriggerValues, skillAutoTriggerName, skillAutoTriggerDefault, bigSkillDisplay)
FIELDS(PilotSkillData, DatabaseItem, skills, skillFaction, sharedSkills)
FIELDS(AircraftSkillData, PilotSkillData)
using DependencyInfo = PilotClassData::DependencyInfo;
// `chapter` decides what `rankOrChapter` means. An entry with `chapter` true and the number 0
// makes PilotClassData::OnPack drop the chapter that the column would otherwise require.
FIELDS(DependencyInfo, void, skillLabel, rankOrChapter, chapter)
using SkillInfo = PilotClassData::SkillInfo;
// OnPack adds to `dependencyLabel` and then appends a text for each entry to `skillDependencies`.
// A node of rank 3 in column 2 gets rank 2 of the same skill and, unless a chapter is given,
// chapter 2.
FIELDS(SkillInfo, void, skillLabel, skillRank, skillCosts, skillIndex, skillDependencies, unlocked, isStartSkill,
       dependencyLabel, skillMinTeamLevel)
using PilotInfo = PilotClassData::PilotInfo;
FIELDS(PilotInfo, void, skillInfos, scrollVectorTree, scrollVectorSkills, skillIndices, pilotWingman, isLocked)
FIELDS(PilotClassData, DatabaseItem, pilotClasses, pilotCampaign)
using HindranceInfo = WingmanData::HindranceInfo;
FIELDS(HindranceInfo, void, hindranceDuration, activationEffect, activationFX)
using HindranceInfoPoison = WingmanData::HindranceInfoPoison;
FIELDS(HindranceInfoPoison, HindranceInfo, healthModifier, shootingRateModifier, hindranceSeverityStepChange,
       hindranceSeverityLevelMax, stepDuration, allowedSquareDistancePerSecond)
using HindranceInfoAcrophobia = WingmanData::HindranceInfoAcrophobia;
FIELDS(HindranceInfoAcrophobia, HindranceInfo, fearFactor, initialFreezeDuration)
using HindranceInfoBloodlust = WingmanData::HindranceInfoBloodlust;
FIELDS(HindranceInfoBloodlust, HindranceInfo, shootingSpeedUpModifier, explosionTime, startTime, movementSectorExtent,
       bombDamage, calmDownRate, enrageRate, calmDownRadius)
using HindranceInfoEnraged = WingmanData::HindranceInfoEnraged;
FIELDS(HindranceInfoEnraged, HindranceInfo, shootingRateModifier, outrageTime, enragedMovementSectorExtent)
using HindranceInfoHallucination = WingmanData::HindranceInfoHallucination;
FIELDS(HindranceInfoHallucination, HindranceInfo, neededItems, hallucinationRadius, hallucinationTtl,
       hallucinationTtlRnd, spawnTiming, spawnTimingRnd, spawnMin, spawnMax)
using HindranceInfoNarcolepsy = WingmanData::HindranceInfoNarcolepsy;
FIELDS(HindranceInfoNarcolepsy, HindranceInfo, baseExtent)
using HindranceInfoNightBlind = WingmanData::HindranceInfoNightBlind;
FIELDS(HindranceInfoNightBlind, HindranceInfo, blindnessFactor, slowdownFactor, fxShowRate)
using HindranceInfoSchizo = WingmanData::HindranceInfoSchizo;
FIELDS(HindranceInfoSchizo, HindranceInfo, schizoSwitchDuration, returnPause)
using WingmanInfo = WingmanData::WingmanInfo;
// The hindrance fields are optional, and one that isn't set makes GetSpecificHindranceInfo return
// null. `wingmanHindrance` is never returned by it.
FIELDS(WingmanInfo, void, wingmanName, wingmanFaction, wingmanHindrance, hindrancePoison, hindranceAcrophobia,
       hindranceBloodLust, hindranceEnraged, hindranceHallucination, hindranceNarcolepsy, hindranceNightBlind,
       hindranceSchizo, wingmanStartAircraft, mNpcUpgradePathID)
FIELDS(WingmanData, DatabaseItem, availableWingmanInfos)

const WingmanData::WingmanInfo* WingmanData::GetSpecificWingmanInfo(WINGMAN_NAME pilot) const {
    // If a pilot has several entries, the first one counts.
    auto found = std::ranges::find(availableWingmanInfos, pilot, &WingmanInfo::wingmanName);
    return found == availableWingmanInfos.end() ? nullptr : &*found;
}

// Picks the pilot's entry first and the settings second, without going back to an earlier entry.
// If the last entry has no `hindrancePoison`, the result for POISONED is null even if an earlier
// one has it.
const WingmanData::HindranceInfo* WingmanData::GetSpecificHindranceInfo(WINGMAN_NAME pilot, HINDRANCE_TYPE type) const {
    // If a pilot has several entries, the last one counts, unlike in GetSpecificWingmanInfo.
    auto info = std::find_if(availableWingmanInfos.rbegin(), availableWingmanInfos.rend(),
                             [&](const WingmanInfo& entry) { return entry.wingmanName == pilot; });
    if (info == availableWingmanInfos.rend()) return nullptr;
    // Turns each kind of optional into a pointer to the common base. The parameter must be a
    // reference: with a copy, the pointer would dangle after the return.
    auto given = [](const auto& settings) -> const HindranceInfo* { return settings ? &*settings : nullptr; };
    // HindranceInfo has no virtual functions, so dynamic_cast can't tell the class of the result.
    // Callers have to cast according to the `type` they passed, and a new case must return the
    // field of the matching class.
    switch (type) {
        case HINDRANCE_TYPE::POISONED: return given(info->hindrancePoison);
        case HINDRANCE_TYPE::ENRAGED: return given(info->hindranceEnraged);
        case HINDRANCE_TYPE::ACROPHOBIA: return given(info->hindranceAcrophobia);
        case HINDRANCE_TYPE::NARCOLEPSY: return given(info->hindranceNarcolepsy);
        case HINDRANCE_TYPE::HALLUCINATING: return given(info->hindranceHallucination);
        case HINDRANCE_TYPE::NIGHTBLIND: return given(info->hindranceNightBlind);
        case HINDRANCE_TYPE::BLOOD_LUST: return given(info->hindranceBloodLust);
        case HINDRANCE_TYPE::SCHIZOPHRENIA: return given(info->hindranceSchizo);
        default: return nullptr;
    }
}

} // namespace Vask
