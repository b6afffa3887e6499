/*
 * Plays one sound on creation and, if asked to, starts a vibration whose curve is looked up by
 * name in the global data.
 */
#include "audio/PlaySfxOnAwake.h"

#include "audio/Sounds.h"
#include "core/types/InputTypes.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalData.h"
#include "engine/object/Fields.h"
#include "input/vibration/VibrationManager.h"
#include "level/timeline/EventDataPreloader.h"

namespace Vask {

FIELDS(PlaySfxOnAwake, Component, soundFx, soundAnchor, playVibration, levelVibrationName)

void PlaySfxOnAwake::OnCreate() {
    // Comes before the checks below, so the sound is heard even when there is no vibration to
    // play.
    Sounds::Play(soundFx, {.source = soundAnchor ? soundAnchor.Get() : object, .alwaysHearable = true});
    Ref events = EventDataPreloader::Instance();
    if (!playVibration || !events || !events->globalData) return;
    const VibrationCurve* curve = events->globalData->vibrationData.levelSpecific.Find(levelVibrationName);
    // A name without a curve means no vibration.
    if (curve) VibrationManager::PlayVibration(VibrationType::Misc_Cutscene, *curve, *curve);
}

} // namespace Vask
