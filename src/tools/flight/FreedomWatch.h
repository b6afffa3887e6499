#pragma once

#include "core/types/ComponentTypes.h"

#include <map>
#include <string>

namespace Vask {

/// Finds freedoms that are never given back, such as a side's freedom to fire or a pilot's to be hurt. Events, cutscenes and
/// hindrances take them for a while. If one is still missing after a minute of open fight, that is logged as an error.
class FreedomWatch {
public:
    /// Call it once a frame.
    void Look();

private:
    struct Loss {
        std::int64_t since = 0;     // the first frame of open fight without the freedom
        int frames = 0;             // of open fight since then
    };
    void Note(const std::string& who, const char* loss, bool isLost);

    std::map<std::pair<std::string, const char*>, Loss> losses;
};

} // namespace Vask
