#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class SpriteRenderer; }

namespace Vask {

class LevelBackgroundManager;
struct SkyLight;

/// Gives the map the hour that the level asks for.
class Daylight : public Component {
public:
    Ref<engine::SpriteRenderer> sunGlow;

    /// Once the map is set up. In plain daylight it keeps the colours that it has.
    void Shine(const SkyLight& light, LevelBackgroundManager& background) const;
};

} // namespace Vask
