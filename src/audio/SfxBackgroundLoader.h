#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

/// Gets the sounds of all sources below it ready to be heard.
class SfxBackgroundLoader : public Component {
public:
    bool AllClipsLoaded = false;
    float Progress = 0;

    /// Gives their number.
    int StartCounting();

private:
    Routine LoadClips();
};

} // namespace Vask
