#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Template;
}

namespace Vask {

/// Stands at the top of a level's scene and lays a painted map below it. The object's own children stand on that map:
/// ground units, mission objects and the like are found among them.
class LevelMap : public Component {
public:
    Ref<engine::Template> map;

    void OnCreate() override;
};

} // namespace Vask
