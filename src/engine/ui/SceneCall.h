#pragma once

#include "engine/object/Ref.h"

#include <string>
#include <vector>

namespace engine {

class SceneObject;

/// A call of a component's method that a scene or template describes, such as what a button does:
/// `{target: Menu, method: Open, argument: OPTIONS}`. The component's class must list the method in its METHODS.
struct SceneCall {
    Ref<SceneObject> target;
    std::string method;
    std::string argument;       // converted to the type that the method takes

    void Run() const;
};

void RunAll(const std::vector<SceneCall>& calls);

} // namespace engine
