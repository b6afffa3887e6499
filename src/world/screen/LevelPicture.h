#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class Image;
}

namespace Vask {

/// What lies behind the name of a level as it begins: its picture on the map, in several layers that soften it. It comes
/// and goes with that title, and has a canvas group.
class LevelPicture : public Component {
public:
    Ref<SceneObject> title;
    std::vector<Ref<engine::Image>> layers;

    void Tick() override;
};

} // namespace Vask
