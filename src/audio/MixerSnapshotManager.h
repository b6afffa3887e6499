#pragma once

#include "core/Singleton.h"
#include "core/types/AudioTypes.h"

#include <vector>

namespace engine {
class AudioMixer;
class MixerSnapshot;
}

namespace Vask {

/// Changes the mixer's settings with the situation of the game: play, pause, stealth and so on.
class MixerSnapshotManager : public Singleton<MixerSnapshotManager> {
public:
    struct Situation {
        SnapshotType type = SnapshotType::GAMEPLAY;
        Ref<engine::MixerSnapshot> snapshot;
        float transitionTime = 0.5f;        // seconds
        float preMasterSFX = 0;             // volume of all sound effects, in decibels
    };

    Ref<engine::AudioMixer> mixer;
    std::vector<Situation> situations;

    SnapshotType currentSnapshotType = SnapshotType::GAMEPLAY;
    SnapshotType unpausedSnapshotType = SnapshotType::GAMEPLAY;      // the last one other than PAUSE, to return to after a pause

    /// Changes to the settings of a situation. Returns false if nothing changes. STEALTH and SLOW_DOWN can only follow GAMEPLAY,
    /// so after a pause, change to GAMEPLAY first.
    bool ChangeMixerSnapshot(SnapshotType newSnapshotType);
    /// Sets the volume of all sound effects, in decibels. Also ends a fade that SoundFxHandler::ChangeGeneralVolume has
    /// started: its new volume is reached at once.
    void ResetPreMasterSFX(float newVolume);

    /// Sets the pitch of everything that is heard, as a factor.
    void ChangeMasterPitch(float newValue);
    void ResetMasterPitch() { ChangeMasterPitch(basePitch); }

    void OnCreate() override;

private:
    float basePitch = 1;
};

} // namespace Vask
