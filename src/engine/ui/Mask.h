#pragma once

#include "engine/object/Component.h"

namespace engine {

/// What is below the object shows, and catches pointers, only within its rectangle.
class Mask final : public Component {
public:
    void OnAttached();
};

} // namespace engine
