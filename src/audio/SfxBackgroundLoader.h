#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class AudioClip;
}

namespace Vask {

/// Loads the clips of all audio sources on its object and the object's children.
class SfxBackgroundLoader : public Component {
public:
    bool AllClipsLoaded = false;
    float Progress = 0;             // 0 to 1

    /// Starts to load the clips, and returns the number of audio sources.
    int StartCounting();

private:
    Routine LoadAllSounds(std::vector<Ref<engine::AudioClip>> clips);
};

} // namespace Vask
