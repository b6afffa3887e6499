#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Draws pickups to a player. So far it only knows how far it is to reach.
class Attractor : public Component {
public:
    bool attractsAll = false;

    void ToggleAttractorRadius(bool attractAll) { attractsAll = attractAll; }
};

} // namespace Vask
