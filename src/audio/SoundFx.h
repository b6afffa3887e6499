#pragma once

#include "audio/SoundInstance.h"
#include "core/types/AudioTypes.h"

#include <memory>
#include <vector>

namespace engine {
class Data;
class FieldReader;
}

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// What a SoundFxLabel plays: one sound group for the start, one for the loop, and one for the end. A sound group is a sound with
/// all its variations. Where a name is empty, nothing is played.
struct SoundFx {
    std::string startFxName;
    std::string loopFxName;
    std::string endFxName;
    float volumePercentage = 1;

    // Null while the sound bank that contains them is not loaded.
    Ref<engine::SoundGroup> startSoundGroup;
    Ref<engine::SoundGroup> loopSoundGroup;
    Ref<engine::SoundGroup> endSoundGroup;
    bool isInitialized = false;             // all groups are loaded
    std::vector<std::shared_ptr<SoundInstance>> instances;      // the playing sounds of this label

    /// Looks up the groups by their names. Returns false while a group is missing.
    bool Initialize();
    /// Clears `isInitialized` if a group was unloaded with its bank.
    void Reset();

    // These two play the sound at an object or a place. They return null while the game's sounds are not loaded.
    SoundInstanceRef ForcePlay(SceneObject* source, bool follow, bool alwaysHearable);
    SoundInstanceRef ForcePlayWithAnchor(Vec3 position, bool alwaysHearable);
    void StopAllInstances();

private:
    struct Phase {
        std::string SoundFx::*name;
        Ref<engine::SoundGroup> SoundFx::*group;
    };
    static const Phase phases[3];
};

/// A row of the sound table. In content, the label alone is enough if it plays the sound group of the same name.
struct SoundFxEntry {
    SoundFxLabel soundFxLabel{};
    SoundFx soundFx;

    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask
