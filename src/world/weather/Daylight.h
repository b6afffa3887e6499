#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class SpriteRenderer; }

namespace Vask {

class LevelBackgroundManager;
struct SkyLight;

/// Lights the map for the time of day that the level asks for.
class Daylight : public Component {
public:
    Ref<engine::SpriteRenderer> sunGlow;

    /// Called once the map is set up. In plain daylight the map keeps its colours.
    void Shine(const SkyLight& light, LevelBackgroundManager& background) const;
};

} // namespace Vask
