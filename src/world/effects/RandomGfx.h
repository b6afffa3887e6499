#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace Vask {

/// Shows one of several looks, by chance.
class RandomGfx : public Component {
public:
    std::vector<Ref<SceneObject>> rendererCollections;

    void OnCreate() override;
};

} // namespace Vask
