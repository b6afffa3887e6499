#pragma once

#include "engine/object/Component.h"

namespace engine {

/// Cuts off the object's children at the edges of its rectangle. Outside, they do not react to fingers or the mouse either.
class Mask final : public Component {
public:
    void OnAttached();
};

} // namespace engine
