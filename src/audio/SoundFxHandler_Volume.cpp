/*
 * Sets and fades volumes of the audio mixer, with one fade record for the effects and one for the
 * master. A request goes through StartFade, which either sets the volume at once or notes where
 * the fade begins and ends. UpdateVolume then has to be called again and again with the time that
 * has passed, or the fade does not move. A duration of 0 marks a record as idle.
 */
#include "audio/SoundFxHandler.h"

#include "engine/base/Log.h"
#include "engine/sound/AudioMixer.h"
#include "flow/game/GlobalController.h"

#include <algorithm>

namespace Vask {

static constexpr std::string_view eventVolumes[] = {"EventSfxVolume_0", "EventSfxVolume_1"};
static constexpr std::string_view masterVolume[] = {"Master"};

static engine::AudioMixer* Mixer() {
    Ref global = GlobalController::Instance();
    return global ? global->realAudioMixer.Get() : nullptr;
}

static void TellUnexposed(std::string_view name, std::string_view mixerName) {
    if (name == masterVolume[0]) engine::LogInfo("You have to expose the Volume parameter of the PreMasterSumme mixer (generalMasterVolume)");
    else engine::LogInfo("You have to expose the Volume parameter of the ", mixerName, " mixer (", name, ")");
}

static void Set(std::span<const std::string_view> names, float decibels) {
    engine::AudioMixer* mixer = Mixer();
    for (std::string_view name : names)
        if (!mixer || !mixer->Set(name, decibels)) TellUnexposed(name, "soundFx");
}

void SoundFxHandler::ChangeGeneralVolume(float targetVolume, float fadingTime) {
    if (fadingTime < 0) return;
    // The effects volume found at the first accepted call becomes the ceiling for later ones. It
    // is read only once, because a later reading could return a volume that a fade has already
    // lowered.
    if (!loudestEffects) {
        loudestEffects = 0;
        if (const engine::AudioMixer* mixer = Mixer()) mixer->Get(eventVolumes[0], *loudestEffects);
    }
    // A target of 0 to 1 spans -80 to 20 dB, so 0.8 means 0 dB.
    StartFade(effectsFade, eventVolumes, std::min(engine::Lerp(-80, 20, targetVolume), *loudestEffects), fadingTime);
}

void SoundFxHandler::ChangeGeneralMASTERVolume(float decibels, float fadingTime) {
    if (fadingTime >= 0) StartFade(masterFade, masterVolume, decibels, fadingTime);
}

void SoundFxHandler::CancelVolumeChange() {
    if (effectsFade.duration > 0) StartFade(effectsFade, eventVolumes, effectsFade.to, 0);
}

void SoundFxHandler::StartFade(VolumeFade& fade, std::span<const std::string_view> names, float decibels, float seconds) {
    // CancelVolumeChange passes the target of this very record. It arrives as a copy, so
    // overwriting the record does not lose it.
    fade = {.names = names, .from = decibels, .to = decibels, .duration = engine::Approximately(seconds, 0) ? 0 : seconds};
    if (fade.duration == 0) return Set(names, decibels);
    const engine::AudioMixer* mixer = Mixer();
    for (std::string_view name : names)
        if (!mixer || !mixer->Get(name, fade.from)) TellUnexposed(name, "sound");
}

void SoundFxHandler::UpdateVolume(float step) {
    for (VolumeFade* fade : {&effectsFade, &masterFade}) {
        if (fade->duration <= 0) continue;
        fade->timer += step;
        Set(fade->names, engine::Lerp(fade->from, fade->to, fade->timer / fade->duration));
        if (fade->timer >= fade->duration) fade->duration = 0;
    }
}

} // namespace Vask
