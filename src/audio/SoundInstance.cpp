/*
 * Carries one sound effect through its start, loop and end clips and decides when it is over.
 * Setup plays the start clip, or the loop if there is none, and CheckIfFinished goes on to the
 * next clip when the start clip has ended. EndSound, StopSound and StopSoundNow break in from
 * outside by changing the state that the next check reads. They share the handle of the playing
 * clip: once it is cleared in the END state, the check reports the sound as finished.
 */
#include "audio/SoundInstance.h"

#include "audio/SoundFx.h"
#include "engine/base/Log.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GlobalController.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

static constexpr float longFade = 1;            // seconds
static constexpr float shortFade = 0.1f;
// Once its source has left the battle, a sound ends as soon as its clip has reached this position, in seconds.
static constexpr float outOfSightEnd = 1.25f;

void SoundInstance::Setup(const SoundFx& soundFxType, SceneObject* newSource, bool follow, bool isAlwaysHearable) {
    names[Starting] = soundFxType.startFxName;
    names[Looping] = soundFxType.loopFxName;
    names[Ending] = soundFxType.endFxName;
    groups[Starting] = soundFxType.startSoundGroup;
    groups[Looping] = soundFxType.loopSoundGroup;
    groups[Ending] = soundFxType.endSoundGroup;
    volumePercentage = soundFxType.volumePercentage;
    source = newSource;
    followTransform = follow;
    alwaysHearable = isAlwaysHearable;
    alreadyFadingOut = false;
    inUse = true;
    currentSoundVariation = {};
    endTime = 0;

    if (groups[Starting]) {
        state = SoundInstanceState::START;
        Play(Starting);
    } else if (groups[Looping]) {
        state = SoundInstanceState::LOOP;
        Play(Looping);
    } else {
        state = SoundInstanceState::END;
    }
}

bool SoundInstance::Play(Phase phase) {
    playsItsEnd = phase == Ending;
    currentSoundVariation = engine::Sound::Play(groups[phase].Get(), source.Get(), followTransform, volumePercentage);
    if (!currentSoundVariation) return false;
    const engine::AudioClip* clip = currentSoundVariation.Clip();
    // HasEnded compares the playing position with this length. Without a clip the old value stays,
    // which is why Setup and EndSound put 0 there first: any position then counts as the end.
    if (clip) endTime = clip->Length();
    else engine::LogError(phase == Ending ? "No clip set for " : "No Clip Set For ", names[phase]);
    return true;
}

bool SoundInstance::IsOutOfSight() {
    // Without a controller the game counts as being in the main menu, where no sound is out of
    // sight.
    const GameState game = GlobalController::Instance() ? GlobalController::Instance()->InternalCurrentGameState : GameState::MAIN_MENU;
    if (game == GameState::MAIN_MENU || game == GameState::STORYBOOK || !source) return false;
    if (!camSysInstance) camSysInstance = CameraSystem::Instance();
    if (!battleAreaInstance) battleAreaInstance = BattleArea::Instance();
    if (!camSysInstance || !battleAreaInstance) return false;
    const Vec3 place = source->Position();
    return !camSysInstance->gameCameraBounds.Contains2D(place) && !battleAreaInstance->battleAreaBounds.Contains2D(place);
}

bool SoundInstance::CheckIfFinished() {
    if (!inUse) return true;
    if (!alwaysHearable && !alreadyFadingOut && currentSoundVariation && IsOutOfSight()) {
        FadeToVolume(0, longFade);
        // The limit is a position in the clip, not a time from now. At normal pitch, a clip at 0.5
        // s goes on for 0.75 s more, while one already at 3 s counts as over in this same call.
        endTime = outOfSightEnd;
        alreadyFadingOut = true;
        state = SoundInstanceState::END;
    }

    if (state == SoundInstanceState::END) return HasEnded();
    // The end position is not asked for here, since a loop goes past it again and again. Only a
    // lost source or a silent clip finishes it.
    if (state == SoundInstanceState::LOOP) return !source || !IsStillPlaying();

    const Phase next = groups[Looping] ? Looping : Ending;
    if (!groups[next]) return HasEnded();
    if (HasEnded()) {
        if (alreadyFadingOut) currentSoundVariation = {};
        const bool goesOn = !alreadyFadingOut && Play(next);
        // LOOP needs a loop clip that really started. With an end clip, or if Play failed, the
        // state is END, and later calls only wait for the clip to end.
        state = goesOn && next == Looping ? SoundInstanceState::LOOP : SoundInstanceState::END;
    }
    return !IsStillPlaying();
}

void SoundInstance::EndSound(SceneObject* endFxPosition, bool forcedStop, bool hardCut) {
    if (state == SoundInstanceState::END) return;
    if (forcedStop) StopSound(false);
    else if (state == SoundInstanceState::LOOP) StopSound(!hardCut && !groups[Ending]);
    state = SoundInstanceState::END;
    if (!groups[Ending] || alreadyFadingOut) return;
    source = endFxPosition;
    // The end clip plays at the instance's own object, because `endFxPosition` may be destroyed before the clip is over.
    if (endFxPosition && soundAnchor) {
        soundAnchor->SetPosition(endFxPosition->Position());
        source = soundAnchor;
    }
    endTime = 0;
    Play(Ending);
}

void SoundInstance::StopSound(bool fadeOut) {
    if (HasNoPhase()) return;
    if (IsStillPlaying()) currentSoundVariation.FadeOut(fadeOut ? longFade : shortFade);
    state = SoundInstanceState::END;
    // After a long fade the handle stays, so the instance counts as busy until the clip is over.
    // After a short one it is free at the next check, unless EndSound plays an end clip.
    if (!fadeOut) currentSoundVariation = {};
}

void SoundInstance::StopSoundNow() {
    if (HasNoPhase()) return;
    currentSoundVariation.Stop();
    currentSoundVariation = {};
    state = SoundInstanceState::END;
    inUse = false;
}

bool SoundInstance::FadeToVolume(float newVolume, float fadingTime) const {
    if (!IsStillPlaying()) return false;
    currentSoundVariation.FadeTo(newVolume * currentSoundVariation.BaseVolume(), fadingTime);
    return true;
}

void SoundInstance::Renew() {
    // Copied out first, because destroying the object also destroys this member, and the new
    // object would start without its anchor.
    const Ref<SceneObject> anchor = soundAnchor;
    std::destroy_at(this);
    std::construct_at(this)->soundAnchor = anchor;
}

} // namespace Vask
