/*
 * Looks up the level's boss anew for each animation event and calls the matching method on it, or
 * plays a sound at its own object.
 */
#include "bosses/satellite/SateliteAnimatorHelper.h"

#include "audio/Sounds.h"
#include "bosses/satellite/Boss_Satellite.h"
#include "core/types/SoundFxLabel.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

FIELDS(SateliteAnimatorHelper, Component)
METHODS(SateliteAnimatorHelper, PanelsReady, GunUnfolded, PlayWingFlipSound)

static Ref<Boss_Satellite> SatelliteOfLevel() {
    Ref preloader = BossPreloader::Instance();
    return preloader ? preloader->bossReference.As<Boss_Satellite>() : nullptr;
}

void SateliteAnimatorHelper::PanelsReady() {
    if (Ref satellite = SatelliteOfLevel()) satellite->PanelsReady();
}

void SateliteAnimatorHelper::GunUnfolded() {
    if (Ref satellite = SatelliteOfLevel()) satellite->GunUnfoldedSignal();
}

void SateliteAnimatorHelper::PlayWingFlipSound() {
    if (SatelliteOfLevel()) Sounds::Play(SoundFxLabel::BossSpecial, {.source = object, .alwaysHearable = true});
}

} // namespace Vask
