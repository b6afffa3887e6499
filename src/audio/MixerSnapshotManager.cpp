#include "audio/MixerSnapshotManager.h"

#include "audio/SoundFxHandler.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioMixer.h"

#include <algorithm>

namespace Vask {

FIELDS(MixerSnapshotManager::Situation, void, type, snapshot, transitionTime, preMasterSFX)
FIELDS(MixerSnapshotManager, UpdateBaseMono, mixer, situations)

bool MixerSnapshotManager::ChangeMixerSnapshot(SnapshotType newSnapshotType) {
    if (newSnapshotType == currentSnapshotType) return false;
    const bool isPartOfGameplay = newSnapshotType == SnapshotType::STEALTH || newSnapshotType == SnapshotType::SLOW_DOWN;
    if (isPartOfGameplay && currentSnapshotType != SnapshotType::GAMEPLAY) return false;
    const auto situation = std::ranges::find(situations, newSnapshotType, &Situation::type);
    if (situation == situations.end() || !situation->snapshot) return false;

    currentSnapshotType = newSnapshotType;
    if (!mixer) return true;
    mixer->TransitionTo(situation->snapshot.Get(), std::max(0.0f, situation->transitionTime));
    if (Ref sounds = SoundFxHandler::Instance()) sounds->CancelVolumeChange();
    if (!mixer->Set("soundFxVolume", situation->preMasterSFX))
        engine::LogInfo("You have to expose the Volume parameter of the soundFx mixer (soundFxVolume)");
    return true;
}

} // namespace Vask
