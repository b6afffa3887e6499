/*
 * Moves the audio mixer between snapshots as the game's situation changes, and sets two mixer
 * parameters directly: master pitch and effects volume. A change is first checked against the
 * current situation, then recorded, and only then passed on to the mixer.
 */
#include "audio/MixerSnapshotManager.h"

#include "audio/SoundFxHandler.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioMixer.h"

#include <algorithm>

namespace Vask {

FIELDS(MixerSnapshotManager::Situation, void, type, snapshot, transitionTime, preMasterSFX)
FIELDS(MixerSnapshotManager, UpdateBaseMono, mixer, situations)

static constexpr char pitchIsNotExposed[] = "You have to expose the Pitch parameter of the Master mixer";

void MixerSnapshotManager::OnCreate() {
    Singleton::OnCreate();
    // Remembers the pitch that the mixer starts with, which ResetMasterPitch writes back later.
    if (mixer && !mixer->Get("MasterPitch", basePitch)) engine::LogInfo(pitchIsNotExposed);
}

void MixerSnapshotManager::ChangeMasterPitch(float newValue) {
    if (!mixer || !mixer->Set("MasterPitch", newValue)) engine::LogInfo(pitchIsNotExposed);
}

bool MixerSnapshotManager::ChangeMixerSnapshot(SnapshotType newSnapshotType) {
    if (newSnapshotType == currentSnapshotType) return false;
    const bool isPartOfGameplay = newSnapshotType == SnapshotType::STEALTH || newSnapshotType == SnapshotType::SLOW_DOWN;
    // From PAUSE, for example, a change to STEALTH is refused and the current type stays PAUSE.
    if (isPartOfGameplay && currentSnapshotType != SnapshotType::GAMEPLAY) return false;
    const auto situation = std::ranges::find(situations, newSnapshotType, &Situation::type);
    if (situation == situations.end() || !situation->snapshot) return false;

    // Recorded before the mixer is checked, so the situation is tracked and true is returned even
    // without a mixer.
    currentSnapshotType = newSnapshotType;
    if (newSnapshotType != SnapshotType::PAUSE) unpausedSnapshotType = newSnapshotType;
    if (!mixer) return true;
    mixer->TransitionTo(situation->snapshot.Get(), std::max(0.0f, situation->transitionTime));
    ResetPreMasterSFX(situation->preMasterSFX);
    return true;
}

void MixerSnapshotManager::ResetPreMasterSFX(float newVolume) {
    // The running fade has to end first, or its next step would overwrite the volume set below.
    if (Ref sounds = SoundFxHandler::Instance()) sounds->CancelVolumeChange();
    if (!mixer || !mixer->Set("soundFxVolume", newVolume))
        engine::LogInfo("You have to expose the Volume parameter of the soundFx mixer (soundFxVolume)");
}

} // namespace Vask
