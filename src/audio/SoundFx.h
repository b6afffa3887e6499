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

/// What a label sounds like: sound groups for its start, its loop and its end. Those without a name are left out.
struct SoundFx {
    std::string startFxName;
    std::string loopFxName;
    std::string endFxName;
    float volumePercentage = 1;

    // From the loaded banks.
    Ref<engine::SoundGroup> startSoundGroup;
    Ref<engine::SoundGroup> loopSoundGroup;
    Ref<engine::SoundGroup> endSoundGroup;
    bool isInitialized = false;             // all are there
    std::vector<std::shared_ptr<SoundInstance>> instances;      // that play

    /// Looks for its groups. False while one is missing.
    bool Initialize();
    /// After banks were unloaded.
    void Reset();

    /// None while there are no sounds at all.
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

/// A row of the sound table. Authors write just the label where it plays the group of the same name.
struct SoundFxEntry {
    SoundFxLabel soundFxLabel{};
    SoundFx soundFx;

    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask
