#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class AudioClip;
}

namespace Vask {

/// Gets the sounds of all sources below it ready to be heard.
class SfxBackgroundLoader : public Component {
public:
    bool AllClipsLoaded = false;
    float Progress = 0;             // 0 to 1

    /// Gives the number of sources.
    int StartCounting();

private:
    Routine LoadAllSounds(std::vector<Ref<engine::AudioClip>> clips);
};

} // namespace Vask
