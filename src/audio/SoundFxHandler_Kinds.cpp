/*
 * Turns a kind of shot, hit, engine, formation or prewarm into a SoundFxLabel and plays it. The
 * mappings are tables of SoundOf rows, which LookUp searches, giving an empty result if no row
 * fits. The methods that play a kind hand their label to Play, which passes it on to PlaySound.
 * What a missing row means depends on the table: shots fall back on the label of the same name,
 * hits on ProjectileImpact, and the others stay silent.
 */
#include "audio/SoundFxHandler.h"

#include "core/types/SoundFxLabel.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace Vask {

namespace {

template<class Kind>
struct SoundOf {
    Kind kind;
    SoundFxLabel label;
};

// The search runs from the top, so the first row of a kind wins and a second one would have no
// effect. The compiler takes count from the array, so tables of different lengths share this
// function.
template<class Kind, std::size_t count>
std::optional<SoundFxLabel> LookUp(const SoundOf<Kind> (&table)[count], Kind kind) {
    const auto* row = std::ranges::find(table, kind, &SoundOf<Kind>::kind);
    return row == std::end(table) ? std::nullopt : std::optional(row->label);
}

// The sounds of shots. A value of WeaponSounds that is missing here plays the label of the same name.
constexpr SoundOf<WeaponSounds> shots[] = {
    {WeaponSounds::Wingman, SoundFxLabel::WingmanShot},
    {WeaponSounds::EbombShots, SoundFxLabel::WeaponEbombShots},
    {WeaponSounds::MissileShort, SoundFxLabel::WeaponMissileShort},
    {WeaponSounds::Flak, SoundFxLabel::FlakExplosion},
    {WeaponSounds::GermanBasicShot, SoundFxLabel::WeaponGermanBullets},
    {WeaponSounds::GermanMinigun, SoundFxLabel::WeaponGermanMinigun},
    {WeaponSounds::GermanPoisonShot, SoundFxLabel::WeaponPoisonShot},
    {WeaponSounds::GermanFireTrail, SoundFxLabel::WeaponFireTrail},
    {WeaponSounds::GermanLaser, SoundFxLabel::WeaponGermanLaser},
    {WeaponSounds::GermanWingmanShot, SoundFxLabel::WeaponGermanWingman},
    {WeaponSounds::GermanDarkHell, SoundFxLabel::WeaponDarkhellShot},
    {WeaponSounds::GermanNailbomb, SoundFxLabel::WeaponNailbomb},
    {WeaponSounds::GermanNailbombExplosion, SoundFxLabel::WeaponNailbombExplosion},
    {WeaponSounds::GermanRotatingLaser, SoundFxLabel::WeaponRotatingLaser},
    {WeaponSounds::FireColumn, SoundFxLabel::PilotSkill_FireColumn},
    {WeaponSounds::CrowGatling, SoundFxLabel::Crow_Gatling},
    {WeaponSounds::CrowSpreadShot, SoundFxLabel::Crow_Spreadshot},
};

// The sounds of hits. A value of WeaponSounds that is missing here plays ProjectileImpact.
constexpr SoundOf<WeaponSounds> impacts[] = {
    {WeaponSounds::LaserNightmare, SoundFxLabel::ImactLaserNightmare},
    {WeaponSounds::Missile, SoundFxLabel::RocketImpact},
    {WeaponSounds::SonicRing, SoundFxLabel::SonicRingImpact},
    {WeaponSounds::BossLaser, SoundFxLabel::BossLaserImpact},
    {WeaponSounds::BossWindShot, SoundFxLabel::BossWindShot},
    {WeaponSounds::BossCanon, SoundFxLabel::BossCanonImpact},
    {WeaponSounds::BossPoisonShot, SoundFxLabel::BossPoisonShotImpact},
    {WeaponSounds::BossMineShot, SoundFxLabel::BossMineExplosion},
    {WeaponSounds::BossIceShot, SoundFxLabel::BossIceShotImpact},
    {WeaponSounds::BossMeteorShot, SoundFxLabel::BossMeteorShotImpact},
};

// Both propeller types share the light sounds. An engine type without a row, such as GHOST, makes
// no sound when it starts.
constexpr SoundOf<EngineType> engineStarts[] = {
    {EngineType::PROPELLER_LIGHT, SoundFxLabel::EnginePropLightStart},
    {EngineType::PROPELLER_HEAVY, SoundFxLabel::EnginePropLightStart},
    {EngineType::JET_LIGHT, SoundFxLabel::EngineJetLightStart},
    {EngineType::JET_HEAVY, SoundFxLabel::EngineJetHeavyStart},
    {EngineType::HELICOPTER, SoundFxLabel::EngineHelicopterStart},
    {EngineType::UFO_SMALL, SoundFxLabel::EngineUfoStart},
};
constexpr SoundOf<EngineType> engineEnds[] = {
    {EngineType::PROPELLER_LIGHT, SoundFxLabel::EnginePropLightEnd},
    {EngineType::PROPELLER_HEAVY, SoundFxLabel::EnginePropLightEnd},
    {EngineType::JET_LIGHT, SoundFxLabel::EngineJetLightEnd},
    {EngineType::JET_HEAVY, SoundFxLabel::EngineJetHeavyEnd},
    {EngineType::HELICOPTER, SoundFxLabel::EngineHelicopterEnd},
    {EngineType::UFO_SMALL, SoundFxLabel::EngineUfoEnd},
};
// UFO_SMALL has rows for start and end but none here or in descents, so it climbs and dives in
// silence.
constexpr SoundOf<EngineType> climbs[] = {
    {EngineType::PROPELLER_LIGHT, SoundFxLabel::EnginePropAscending},
    {EngineType::PROPELLER_HEAVY, SoundFxLabel::EnginePropAscending},
    {EngineType::JET_LIGHT, SoundFxLabel::EngineJetAscending},
    {EngineType::JET_HEAVY, SoundFxLabel::EngineJetAscending},
    {EngineType::HELICOPTER, SoundFxLabel::EngineHelicopterAscending},
};
constexpr SoundOf<EngineType> descents[] = {
    {EngineType::PROPELLER_LIGHT, SoundFxLabel::EngineJPropDescending},
    {EngineType::PROPELLER_HEAVY, SoundFxLabel::EngineJPropDescending},
    {EngineType::JET_LIGHT, SoundFxLabel::EngineJetDescending},
    {EngineType::JET_HEAVY, SoundFxLabel::EngineJetDescending},
    {EngineType::HELICOPTER, SoundFxLabel::EngineHelicopterDescending},
};
// GHOST has a row here but in none of the other engine tables. HELICOPTER and UFO_SMALL have none,
// so their formations pass without a sound.
constexpr SoundOf<EngineType> flyBys[] = {
    {EngineType::PROPELLER_LIGHT, SoundFxLabel::FormationPropeller},
    {EngineType::PROPELLER_HEAVY, SoundFxLabel::FormationPropeller},
    {EngineType::JET_LIGHT, SoundFxLabel::FormationJet},
    {EngineType::JET_HEAVY, SoundFxLabel::FormationJet},
    {EngineType::GHOST, SoundFxLabel::Ghost_Formation},
};
constexpr SoundOf<PrewarmSounds> prewarms[] = {
    {PrewarmSounds::BossPrewarm, SoundFxLabel::BossPrewarm},
    {PrewarmSounds::BossPrewarmSpecial, SoundFxLabel::BossPrewarmSpecial},
};

// SELECT gives the same label whatever the engine type. The return after the switch covers values
// that no case names.
std::optional<SoundFxLabel> LabelOf(EngineSound engineSound, EngineType engineType) {
    switch (engineSound) {
        case EngineSound::START: return LookUp(engineStarts, engineType);
        case EngineSound::END: return LookUp(engineEnds, engineType);
        case EngineSound::ASCENDING: return LookUp(climbs, engineType);
        case EngineSound::DESCENDING: return LookUp(descents, engineType);
        case EngineSound::SELECT: return SoundFxLabel::EnginePropLightSelect;
    }
    return {};
}

} // namespace

// The table is asked before the names, so a row in shots wins even if a label with the same name
// as the weapon sound exists.
std::optional<SoundFxLabel> SoundFxHandler::GetSoundLabelForWeaponSounds(WeaponSounds soundType) {
    // None stands for silence, so it leaves here, before the name match could report it as
    // unknown.
    if (soundType == WeaponSounds::None) return {};
    if (const auto special = LookUp(shots, soundType)) return special;
    SoundFxLabel label{};
    // BossWindShot, for example, has no row in shots, but SoundFxLabel has a value spelled the
    // same, which is found here. Since the match goes by spelling, renaming a value in just one of
    // the two enums breaks it without a compile error: the shot falls silent and the error below
    // is logged.
    if (engine::FromName(engine::NameOf(soundType), label)) return label;
    engine::LogError("Unknown WeaponSound ", std::int32_t(soundType));
    return {};
}

// Without a label the result is null, so callers can get null both for an intended silence and for
// a kind that has no sound.
SoundInstanceRef SoundFxHandler::Play(std::optional<SoundFxLabel> label, SceneObject* source, bool alwaysHearable) {
    return label ? PlaySound(*label, source, true, alwaysHearable) : nullptr;
}

SoundInstanceRef SoundFxHandler::PlayWeaponSound(WeaponSounds soundType, SceneObject* source, bool alwaysHearable) {
    return Play(GetSoundLabelForWeaponSounds(soundType), source, alwaysHearable);
}

// The fallback gives a hit a label in any case: even None, which is silent as a shot, plays
// ProjectileImpact here.
SoundInstanceRef SoundFxHandler::PlayImpactSound(WeaponSounds soundType, SceneObject* source) {
    return Play(LookUp(impacts, soundType).value_or(SoundFxLabel::ProjectileImpact), source, false);
}

SoundInstanceRef SoundFxHandler::PlayEngineSound(SceneObject* source, EngineSound engineSound, EngineType engineType, bool alwaysHearable) {
    return Play(LabelOf(engineSound, engineType), source, alwaysHearable);
}

// Formations pass true for alwaysHearable, while hits and prewarms pass false; the callers of
// these three cannot choose.
SoundInstanceRef SoundFxHandler::PlayFormationSound(SceneObject* source, EngineType engineType) {
    return Play(LookUp(flyBys, engineType), source, true);
}

SoundInstanceRef SoundFxHandler::PlayPrewarmSound(PrewarmSounds soundType, SceneObject* source) {
    return Play(LookUp(prewarms, soundType), source, false);
}

} // namespace Vask
