#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Template;
}

namespace Vask {

/// Loads a level's painted map as a child of the top object of the level's scene. That object's other children, such as
/// ground units and mission objects, become children of the map.
class LevelMap : public Component {
public:
    Ref<engine::Template> map;

    void OnCreate() override;
};

} // namespace Vask
