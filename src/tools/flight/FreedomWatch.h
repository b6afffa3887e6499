#pragma once

#include "core/types/ComponentTypes.h"

#include <map>
#include <string>

namespace Vask {

/// Notices who keeps what was taken or given: a pilot whom nothing can hurt, a side that never fires again. Events, scenes
/// and weaknesses take such things for a while; it is an error when they are still missing after a minute of open fight.
class FreedomWatch {
public:
    /// Once a frame.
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
