#pragma once

#include <functional>

namespace engine {

/// Work that is done in later frames, such as loading a scene. It begins in the frame after it was added.
class Pending {
public:
    /// `work` returns false to be called again in the next frame.
    static void Add(std::function<bool()> work);
};

} // namespace engine
