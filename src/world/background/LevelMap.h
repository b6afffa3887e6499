#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

namespace engine {
class Template;
}

namespace Vask {

ENUM(MapLight, DAWN, DAY, NOON, DUSK, NIGHT, OVERCAST)

/// Stands at the top of a level's scene and lays a painted map below it. The object's own children stand on that map:
/// ground units, mission objects and the like are found among them.
class LevelMap : public Component {
public:
    Ref<engine::Template> map;
    MapLight light = MapLight::DAY;         // at dusk and at night the lamps are lit

    void OnCreate() override;
};

} // namespace Vask
