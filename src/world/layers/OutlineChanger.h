#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class Renderer; }

namespace Vask {

class Wingman;

/// Draws the outline of an aircraft with particles.
class OutlineChanger : public Component {
public:
    /// Without a wingman it is the one it hangs on; without particles they are those of its own object.
    void SetupOutlineSprites(Wingman* myWingman, engine::Renderer* myRenderer = nullptr) const;
};

} // namespace Vask
