/*
 * Names the stored fields of a boss record and looks up its phases by difficulty. The lookup for
 * phases builds on the one for an exact match and adds a fallback. Both return pointers into
 * `bossDifficulties`, which hold only as long as that list is not changed.
 */
#include "database/units/BossData.h"

#include "engine/object/Fields.h"

namespace Vask {

using PowerUpDropHurdle = BossData::PowerUpDropHurdle;
// The alias lets the nested type be passed to FIELDS without `BossData::`, as with the two types
// below.
FIELDS(PowerUpDropHurdle, void, healthValues, gameDifficulty)
using BossPhaseData = BossData::BossPhaseData;
FIELDS(BossPhaseData, void, weakSpotData, colliderData, effectData, flightTypeDBItemIDs, flightVariantIDs,
       flightVariantBaseSpeed, _weaponSlotData, weaponVariantCount, inactivePhaseObjects, difficultyModule)
using BossDifficulty = BossData::BossDifficulty;
FIELDS(BossDifficulty, void, gameDifficulty, phases)
FIELDS(BossData, DatabaseItem, prefabPath, altitudeEnum, idleSpeed, maxTilt, hoverValue, baseScorePoints, radius, health,
       bossIdentity, useNormalProgress, powerUpDropHurdles, bossDifficulties, immunities, dropConfiguration)

const BossData::BossDifficulty* BossData::GetBossDifficulty(GameDifficulty difficulty) const {
    // If a difficulty is listed twice, the first entry wins.
    auto found = std::ranges::find(bossDifficulties, difficulty, &BossDifficulty::gameDifficulty);
    return found == bossDifficulties.end() ? nullptr : &*found;
}

const std::vector<BossData::BossPhaseData>* BossData::GetPhaseDataByDifficulty(GameDifficulty difficulty) const {
    if (const BossDifficulty* found = GetBossDifficulty(difficulty)) return &found->phases;
    // With only EASY and NORMAL listed, HARD gets NORMAL's phases, so the order of the list
    // matters.
    return bossDifficulties.empty() ? nullptr : &bossDifficulties.back().phases;
}

} // namespace Vask
