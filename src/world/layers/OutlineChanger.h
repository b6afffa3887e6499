#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class Renderer; }

namespace Vask {

class Wingman;

/// Draws the outline of an aircraft with particles.
class OutlineChanger : public Component {
public:
    /// Null stands for the wingman above this object, and for the particles on it.
    void SetupOutlineSprites(Wingman* myWingman, engine::Renderer* myRenderer = nullptr) const;
};

} // namespace Vask
