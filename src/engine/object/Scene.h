#pragma once

#include "engine/object/SceneObject.h"

#include <memory>
#include <string>

namespace engine {

class ObjectMemory;

/// A tree of objects that is opened and unloaded as one. Destroyed objects keep their memory until their scene is unloaded.
/// Those of the Kept() scene keep it until any other scene is unloaded.
class Scene final : public Living {
public:
    /// Opens an empty scene beside the others.
    static Scene& Open(std::string_view path);
    /// Makes a scene for a template. Its objects are only there to be copied: they get none of Component's callbacks, and no
    /// search finds them.
    static std::unique_ptr<Scene> MakePattern(std::string_view path);
    ~Scene() override;

    const std::string path;
    const std::string name;     // the path's last part, without its ending

    const ObjectList& Roots() const { return roots; }
    bool IsPattern() const { return isPattern; }

    /// Between BeginBuilding and Wake none of Component's callbacks are called. Wake calls OnCreate of all components on active
    /// objects, then OnActivated of those that are enabled.
    void BeginBuilding() { isBuilding = true; }
    void Wake();

    /// Ends its objects and routines now; the memory goes at the end of the frame.
    void Unload();

    /// The open scenes in the order of opening, without the kept one.
    static const std::vector<Scene*>& All();
    /// The scene that survives scene changes.
    static Scene& Kept();
    /// The scene that gets new objects without a parent.
    static Scene& Active();
    static void SetActive(Scene& scene);
    /// Finds an open scene by its path or name; null if there is none.
    static Scene* Find(std::string_view pathOrName);
    /// Ends every scene, the kept one too.
    static void UnloadAll();
    /// Frees the memory of unloaded scenes. If there are any, frees that of destroyed objects in the kept scene, too.
    static void FreeUnloaded();

    SceneObject* MakeObject(Name objectName, SceneObject* parent = nullptr);
    Component* MakeComponent(SceneObject& object, const ClassInfo& type);

    Scene(const Scene&) = delete;
    Scene& operator=(const Scene&) = delete;

private:
    friend class Demolition;
    friend class SceneObject;

    Scene(std::string_view scenePath, bool isPattern);
    void FreeDead();

    ObjectList roots;
    std::unique_ptr<ObjectMemory> memory;
    std::vector<SceneObject*> deadObjects;
    std::vector<Component*> deadComponents;
    bool isPattern = false;
    bool isBuilding = false;
};

} // namespace engine
