#pragma once

#include "core/types/ComponentTypes.h"
#include "world/background/IToggled.h"

namespace Vask {

/// Something on the map that a mission counts.
class InteractiveMapObject : public Component, public IToggled {
public:
    bool isActive = false;
    bool hasMissionProperty = true;

    void Activate() override { isActive = true; }
    void Deactivate(bool /*disableGraphic*/) override { isActive = false; }
    void RemoveMissionProperty(bool /*includeFx*/) override { hasMissionProperty = false; }
};

} // namespace Vask
