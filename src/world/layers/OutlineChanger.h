#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class Wingman;

/// Draws the outline of an aircraft with particles.
class OutlineChanger : public Component {
public:
    void SetupOutlineSprites(Wingman* wingman);

private:
    Ref<Wingman> myWingman;
};

} // namespace Vask
