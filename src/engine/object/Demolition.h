#pragma once

#include "engine/object/Ref.h"

#include <vector>

namespace engine {

class Component;
class Scene;
class SceneObject;

/// Takes objects down: callbacks first, then every reference to them reads as none.
class Demolition {
public:
    static void Plan(SceneObject& object, float seconds);
    static void Plan(Component& component);
    /// At the end of a frame: what was planned and is due.
    static void Run();
    static void Forget();

    static void Now(SceneObject& object);
    static void Now(Component& component);
    static void Now(Scene& scene);

private:
    struct Due {
        Ref<SceneObject> object;
        double time;
    };
    static void TearDown(Component& component);
    static void Collect(SceneObject& object, std::vector<SceneObject*>& tree);
    static void Bury(SceneObject& object);

    static std::vector<Due> objects;
    static std::vector<Ref<Component>> components;
};

} // namespace engine
