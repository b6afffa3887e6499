#pragma once

#include <functional>

namespace engine {

/// Work of an AsyncOp. It is done in the frame after it was asked for, in runs without a screen as with one, so that
/// both go alike.
class Pending {
public:
    /// `work` gives false when it is to be asked again in the next frame.
    static void Add(std::function<bool()> work);
};

} // namespace engine
