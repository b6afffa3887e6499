#pragma once

#include "engine/object/SceneObject.h"

#include <memory>
#include <string>

namespace engine {

class ObjectMemory;

/// A tree of objects that comes and goes as one. Objects and components live in its memory until it is unloaded,
/// destroyed ones too.
class Scene final : public Living {
public:
    /// Opens an empty scene beside the others.
    static Scene& Open(std::string_view path);
    /// Objects in it are patterns for others: they stand still, and nothing of theirs is called or found.
    static std::unique_ptr<Scene> MakePattern(std::string_view path);
    ~Scene() override;

    const std::string path;
    /// The path's last part, without its ending.
    const std::string name;

    const ObjectList& Roots() const { return roots; }
    bool IsPattern() const { return isPattern; }

    /// While a scene is being built its objects are asleep. Wakes those that are active: OnCreate of all, then
    /// OnActivated of all.
    void BeginBuilding() { isBuilding = true; }
    void Wake();

    /// Ends its objects and routines, and frees their memory.
    void Unload();

    // ---- all of them
    /// In the order in which they were opened; without the kept one.
    static const std::vector<Scene*>& All();
    /// The one that survives scene changes.
    static Scene& Kept();
    /// Where new objects go.
    static Scene& Active();
    static void SetActive(Scene& scene);
    /// By its path or the last part of it; null when it is not open.
    static Scene* Find(std::string_view pathOrName);
    /// Ends every scene, the kept one too.
    static void UnloadAll();

    SceneObject* MakeObject(Name objectName, SceneObject* parent = nullptr);

    Scene(const Scene&) = delete;
    Scene& operator=(const Scene&) = delete;

private:
    friend class Component;
    friend class Frame;
    friend class SceneObject;

    Scene(std::string_view scenePath, bool isPattern);

    void* Allocate(std::size_t size, std::size_t alignment);
    // The object and its components are dead; their memory follows when the scene goes, or for the kept scene
    // with the next scene change.
    void Bury(SceneObject& object);
    void Bury(Component& component);
    void FreeBuried();
    friend void TakeDown(SceneObject& object);

    ObjectList roots;
    std::unique_ptr<ObjectMemory> memory;
    std::vector<SceneObject*> buriedObjects;
    std::vector<Component*> buriedComponents;
    bool isPattern = false;
    bool isBuilding = false;
};

} // namespace engine
