#pragma once

#include "engine/base/BlockCount.h"

#include <vector>

namespace Vask {

class Wingman;

/// For as long as a fight changes its place: the squad holds its fire, and can be kept from harm. Its end gives back exactly
/// what it has taken, wherever a skip cuts in.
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
