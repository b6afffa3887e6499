#pragma once

#include "engine/object/Ref.h"

#include <string>
#include <vector>

namespace engine {

class SceneObject;

/// A call that content describes: `{target: Menu, method: Open, argument: OPTIONS}`. Classes list such methods in their
/// METHODS.
struct SceneCall {
    Ref<SceneObject> target;
    std::string method;
    std::string argument;       // converted to the type that the method takes

    void Run() const;
};

void RunAll(const std::vector<SceneCall>& calls);

} // namespace engine
