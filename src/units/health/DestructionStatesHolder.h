#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace Vask {

/// The looks of a target on the ground, from whole to destroyed.
class DestructionStatesHolder : public Component {
public:
    std::vector<Ref<SceneObject>> destructionStates;
};

} // namespace Vask
