#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class Renderer; }

namespace Vask {

class Wingman;

/// Makes the particles of an effect look like the outline of an aircraft.
class OutlineChanger : public Component {
public:
    /// Null means the wingman among this object's parents, and the particles on this object.
    void SetupOutlineSprites(Wingman* myWingman, engine::Renderer* myRenderer = nullptr) const;
};

} // namespace Vask
