#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"

namespace Vask {

/// Draws pickups to a player. So far it only knows how far it is to reach.
class Attractor : public Component {
public:
    bool attractsAll = false;
    engine::Event<> onCollect;      // something has come within its reach

    void ToggleAttractorRadius(bool attractAll) { attractsAll = attractAll; }
};

} // namespace Vask
