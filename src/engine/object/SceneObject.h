#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/object/Name.h"

#include <span>
#include <type_traits>
#include <vector>

namespace engine {

class Scene;
class SceneObject;

/// Every search says which objects it looks at.
enum Search : std::uint8_t { ActiveOnly, WithInactive };

/// How SetParent treats the pose: the object stays where it is in the world, or keeps its numbers.
enum Keep : std::uint8_t { KeepWorld, KeepLocal };

/// Works out an object's local position from something else, as rectangles of the interface do.
class Placement {
public:
    virtual ~Placement() = default;
    virtual Vec3 LocalPosition() const = 0;
    virtual void SetLocalPosition(Vec3 position) = 0;
};

/// The children of an object, or the roots of a scene, in order. While they are walked the current one may leave.
class ObjectList {
public:
    class Iterator {
    public:
        explicit Iterator(SceneObject* first);
        SceneObject& operator*() const { return *current; }
        Iterator& operator++();
        bool operator!=(const Iterator& other) const { return current != other.current; }

    private:
        SceneObject* current;
        SceneObject* following;
    };

    Iterator begin() const { return Iterator(first); }
    Iterator end() const { return Iterator(nullptr); }
    int Count() const { return count; }
    SceneObject* First() const { return first; }
    SceneObject* At(int index) const;

private:
    friend class Demolition;
    friend class Scene;
    friend class SceneObject;
    void Insert(SceneObject& child, SceneObject* before);
    void Remove(SceneObject& child);

    SceneObject* first = nullptr;
    SceneObject* last = nullptr;
    int count = 0;
};

/// A named thing in a scene: its place in the tree, its pose, and the components that give it behaviour.
/// x points right, y up, and "up" is where a unit flies. Angles are degrees; z is applied first, then x, then y.
class SceneObject final : public Living {
public:
    // A new object is active and stands at the end of its parent's children (or of the scene's roots).
    static SceneObject* Make(Name name, SceneObject* parent = nullptr);

    Name name;
    Name tag = "Untagged";

    // ---- the tree
    SceneObject* Parent() const { return parent; }
    void SetParent(SceneObject* newParent, Keep keep);
    const ObjectList& Children() const { return children; }
    int ChildCount() const { return children.Count(); }
    SceneObject* Child(int index) const { return children.At(index); }
    /// It becomes the last root of the other scene.
    void MoveToScene(engine::Scene& other);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();
    bool IsChildOf(const SceneObject& ancestor) const;      // or is the ancestor itself
    SceneObject& Root();
    /// Where it lives; null in a template.
    engine::Scene* Scene() const;

    // ---- on and off
    void SetActive(bool active);
    bool IsActiveSelf() const { return isActiveSelf; }
    bool IsActive() const { return isActive; }              // in the hierarchy
    /// Tells those who were off themselves whether the object was, too.
    std::uint16_t TimesSwitchedOff() const { return timesOff; }

    /// Which cameras see it: the number of a layer named in Layers.
    int Layer() const { return layer; }
    void SetLayer(int newLayer) { layer = newLayer; }
    void SetLayerOfAll(int newLayer);

    // ---- components
    template<class T>
    T* Add() { return static_cast<T*>(Add(ClassOf(typeid(T)))); }
    Component* Add(const ClassInfo& type);
    template<class T>
    T* GetOrAdd() {
        T* found = Get<T>();
        return found ? found : Add<T>();
    }

    /// T may be an interface. Depth first, the object itself first, children and components in their order.
    template<class T>
    T* Get() const {
        T* found = nullptr;
        VisitOwn(Visitor<T>([&](T* hit) { found = hit; return false; }));
        return found;
    }
    template<class T>
    T* GetInChildren(Search search) const {
        T* found = nullptr;
        VisitTree(Visitor<T>([&](T* hit) { found = hit; return false; }), search);
        return found;
    }
    template<class T>
    T* GetInParents(Search search) const {
        for (const SceneObject* at = this; at; at = at->parent)
            if (T* found = search == WithInactive || at->isActive ? at->Get<T>() : nullptr) return found;
        return nullptr;
    }
    template<class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> all;
        VisitOwn(Visitor<T>([&](T* hit) { all.push_back(hit); return true; }));
        return all;
    }
    template<class T>
    std::vector<T*> GetAllInChildren(Search search) const {
        std::vector<T*> all;
        VisitTree(Visitor<T>([&](T* hit) { all.push_back(hit); return true; }), search);
        return all;
    }

    /// Below this one by path, "Wing/Gun"; an empty path is the object itself. Inactive ones included.
    SceneObject* Find(std::string_view path) const;
    /// The first with this name in the whole tree below, itself included.
    SceneObject* FindInChildren(std::string_view wantedName, Search search) const;

    // ---- pose below the parent
    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 position);
    /// Read back as written, each angle in [0, 360).
    Vec3 LocalAngles() const;
    void SetLocalAngles(Vec3 degrees);
    Quat LocalRotation() const;
    void SetLocalRotation(Quat rotation);
    Vec3 LocalScale() const { return localScale; }
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale(Vec3(scale)); }
    /// At the parent's origin, unturned, scale 1.
    void ResetLocalPose();

    // ---- pose in the world
    Vec3 Position() const;
    void SetPosition(Vec3 position);
    Vec3 Angles() const;
    void SetAngles(Vec3 degrees);
    Quat Rotation() const;
    void SetRotation(Quat rotation);
    /// With the signs of mirrored parents.
    Vec3 Scale() const;
    Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
    Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
    Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
    Vec3 ToWorld(Vec3 localPoint) const;
    Vec3 ToLocal(Vec3 worldPoint) const;
    Vec3 DirectionToWorld(Vec3 localDirection) const { return Rotation() * localDirection; }
    const Mat4& Matrix() const;
    /// Changes whenever the pose in the world has.
    std::uint32_t PoseVersion() const;

    /// From now on this one knows the local position; null gives it back to the object.
    void SetPlacement(Placement* newPlacement);
    Placement* GetPlacement() const { return placement; }
    /// What the pose depends on has changed.
    void MarkMoved();

    std::string Describe() const override { return name.Text(); }

private:
    friend class Cloner;
    friend class Component;
    friend class Demolition;
    friend class ObjectList;
    friend class engine::Scene;

    // Calls `see` with a component; it returns false to end the search.
    struct ComponentVisitor {
        const ClassInfo* type;      // null for an interface
        bool (*see)(void* context, Component& component);
        void* context;
    };
    template<class T, class Hit>
    struct TypedVisitor {
        explicit TypedVisitor(Hit hit) : onHit(hit) {}
        operator ComponentVisitor() {
            if constexpr (std::is_base_of_v<Component, T>)
                return {&ClassOf(typeid(T)), [](void* self, Component& component) {
                    return static_cast<TypedVisitor*>(self)->onHit(static_cast<T*>(&component));
                }, this};
            else
                return {nullptr, [](void* self, Component& component) {
                    T* hit = dynamic_cast<T*>(&component);
                    return !hit || static_cast<TypedVisitor*>(self)->onHit(hit);
                }, this};
        }
        Hit onHit;
    };
    template<class T, class Hit>
    static TypedVisitor<T, Hit> Visitor(Hit hit) { return TypedVisitor<T, Hit>(hit); }

    static const ClassInfo& ClassOf(const std::type_info& type);
    bool VisitOwn(const ComponentVisitor& visitor) const;
    bool VisitTree(const ComponentVisitor& visitor, Search search) const;

    SceneObject() = default;
    ~SceneObject() override = default;

    ObjectList& Siblings();
    void Resolve() const;
    // Brings isActive of the tree up to date and tells the components.
    void UpdateActive();
    void CollectChanged(bool parentIsActive, std::vector<SceneObject*>& changed);
    void SetScene(engine::Scene& other);

    engine::Scene* scene = nullptr;
    SceneObject* parent = nullptr;
    SceneObject* previous = nullptr;
    SceneObject* next = nullptr;
    ObjectList children;
    Component* components = nullptr;
    Placement* placement = nullptr;
    Vec3 localPosition{0};
    Vec3 localAngles{0};
    Vec3 localScale{1};
    mutable Quat localRotation{1, 0, 0, 0};
    mutable Mat4 matrix{1};
    mutable Quat rotation{1, 0, 0, 0};
    mutable Vec3 scale{1};
    mutable std::uint32_t poseVersion = 1;
    mutable bool isMoved = true;            // what follows from the local pose must be worked out again
    mutable bool isTurned = false;          // so must localRotation

    std::int16_t layer = 0;
    std::uint16_t timesOff = 0;
    bool isActiveSelf = true;
    bool isActive = false;
    bool isDoomed = false;                  // goes at the end of the frame
};

inline ObjectList::Iterator::Iterator(SceneObject* first)
    : current(first), following(first ? first->next : nullptr) {}
inline ObjectList::Iterator& ObjectList::Iterator::operator++() {
    current = following;
    following = current ? current->next : nullptr;
    return *this;
}

// ---- making and ending

/// A deep copy of a template's object or of a living one: the fields that scenes and templates set, not what happened
/// since. References inside the copied tree point into the copy. Its name gets "(Clone)".
struct Placing {
    SceneObject* parent = nullptr;
    Keep keep = KeepLocal;
    const Vec3* position = nullptr;     // in the world; set before OnCreate
    const Vec3* angles = nullptr;
};
SceneObject* Instantiate(const SceneObject* source, const Placing& placing = {});
inline SceneObject* Instantiate(const SceneObject* source, SceneObject* parent) {
    return Instantiate(source, Placing{.parent = parent});
}
SceneObject* Instantiate(const SceneObject* source, SceneObject* parent, Vec3 position, Vec3 angles = {0, 0, 0});
/// Only transforms, renderers, animators and particles.
SceneObject* InstantiateLook(const SceneObject* source, SceneObject* parent = nullptr);

/// At the end of the frame, or once `seconds` of real time have passed; until then everything still finds it.
void Destroy(SceneObject* object, float seconds = 0);
void Destroy(Component* component);
void DestroyNow(SceneObject* object);

/// Moves the object to the scene that survives scene changes.
void KeepAcrossScenes(SceneObject* object);

// ---- over all open scenes, the kept one last

Component* FindComponent(const ClassInfo& type, Search search);
std::vector<Component*> FindComponents(const ClassInfo& type, Search search);
const ClassInfo& ClassOfType(const std::type_info& type);
/// The first of a type, in the order of scenes and hierarchies.
template<class T>
T* FindAnywhere(Search search = ActiveOnly) {
    return static_cast<T*>(FindComponent(ClassOfType(typeid(T)), search));
}
template<class T>
std::vector<T*> FindAllAnywhere(Search search) {
    std::vector<T*> all;
    for (Component* component : FindComponents(ClassOfType(typeid(T)), search)) all.push_back(static_cast<T*>(component));
    return all;
}
SceneObject* FindObject(std::string_view name);                     // active ones only
std::vector<SceneObject*> FindObjectsWithTag(std::string_view tag); // active ones only

} // namespace engine
