#pragma once

#include "engine/object/Ref.h"

#include <vector>

namespace engine {

class Component;
class Scene;
class SceneObject;

/// The work behind Destroy: calls OnDeactivated and OnTeardown, then lets objects die.
class Demolition {
public:
    static void Plan(SceneObject& object, float seconds);
    static void Plan(Component& component);
    /// Destroys all that was planned and whose time has come. Called at the end of each frame.
    static void Run();
    static void Forget();

    static void Now(SceneObject& object);
    static void Now(Component& component);
    static void Now(Scene& scene);

private:
    struct Due {
        Ref<SceneObject> object;
        double time;        // on Time::realTime
    };
    static void TearDown(Component& component);
    static void Collect(SceneObject& object, std::vector<SceneObject*>& tree);
    static void Bury(SceneObject& object);

    static std::vector<Due> objects;
    static std::vector<Ref<Component>> components;
};

} // namespace engine
