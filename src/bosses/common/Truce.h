#pragma once

#include "engine/base/BlockCount.h"

#include <vector>

namespace Vask {

class Wingman;

/// Keeps the squad from firing, steering or being hurt while a fight moves to another place. `End` gives all of it back, and
/// so does the destructor.
class Truce {
public:
    void HoldFire();
    void HoldSteering();
    void Protect(const std::vector<Wingman*>& squad);
    void End() { taken.clear(); }

private:
    engine::Blocks taken;
};

} // namespace Vask
