#pragma once

#include "core/types/ComponentTypes.h"

#include <map>
#include <string>

namespace Vask {

/// Finds freedoms that are never given back: a pilot who stays immortal, a side that never fires again. Events, scenes and
/// hindrances take such freedoms for a while. One that is still missing after a minute of open fight is logged as an error.
class FreedomWatch {
public:
    /// Call it once a frame.
    void Look();

private:
    struct Loss {
        std::int64_t since = 0;     // the frame
        int frames = 0;             // of open fight
    };
    void Note(const std::string& who, const char* loss, bool isLost);

    std::map<std::pair<std::string, const char*>, Loss> losses;
};

} // namespace Vask
