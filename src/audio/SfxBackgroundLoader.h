#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class AudioClip;
}

namespace Vask {

/// Loads the clips of all audio sources on its object and below.
class SfxBackgroundLoader : public Component {
public:
    bool AllClipsLoaded = false;
    float Progress = 0;             // 0 to 1

    /// Starts to load, and returns the number of sources.
    int StartCounting();

private:
    Routine LoadAllSounds(std::vector<Ref<engine::AudioClip>> clips);
};

} // namespace Vask
