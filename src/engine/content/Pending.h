#pragma once

#include <functional>

namespace engine {

/// The work of an AsyncOp. It begins in the frame after it was added.
class Pending {
public:
    /// `work` returns false to be called again in the next frame.
    static void Add(std::function<bool()> work);
};

} // namespace engine
