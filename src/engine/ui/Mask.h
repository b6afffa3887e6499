#pragma once

#include "engine/object/Component.h"

namespace engine {

/// Widgets below this object are seen, and catch pointers, only within its rectangle.
class Mask final : public Component {
public:
    void OnAttached();
};

} // namespace engine
