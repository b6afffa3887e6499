#pragma once

namespace engine {

/// Loads that were asked for in earlier frames.
class Loading {
public:
    /// Called once a frame: what was asked for before this frame becomes visible, its OnCreates have run.
    static void Finish();
};

} // namespace engine
