#pragma once

#include "core/Singleton.h"
#include "core/types/AudioTypes.h"

#include <vector>

namespace engine {
class AudioMixer;
class MixerSnapshot;
}

namespace Vask {

/// Moves the mixer with the situation of the game.
class MixerSnapshotManager : public Singleton<MixerSnapshotManager> {
public:
    struct Situation {
        SnapshotType type = SnapshotType::GAMEPLAY;
        Ref<engine::MixerSnapshot> snapshot;
        float transitionTime = 0.5f;        // seconds
        float preMasterSFX = 0;             // decibels of all sound effects
    };

    Ref<engine::AudioMixer> mixer;
    std::vector<Situation> situations;

    SnapshotType currentSnapshotType = SnapshotType::GAMEPLAY;
    SnapshotType unpausedSnapshotType = SnapshotType::GAMEPLAY;      // the last one other than PAUSE, which comes back after it

    /// False when it stays as it is. STEALTH and SLOW_DOWN follow only upon GAMEPLAY.
    bool ChangeMixerSnapshot(SnapshotType newSnapshotType);
    /// Decibels of all sound effects. A fade of theirs arrives at once.
    void ResetPreMasterSFX(float newVolume);

    /// Of everything that is heard.
    void ChangeMasterPitch(float newValue);
    void ResetMasterPitch() { ChangeMasterPitch(basePitch); }

    void OnCreate() override;

private:
    float basePitch = 1;
};

} // namespace Vask
