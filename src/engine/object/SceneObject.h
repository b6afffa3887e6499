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

/// Which objects a search looks at.
enum Search : std::uint8_t { ActiveOnly, WithInactive };

/// What an object keeps when it gets another parent: its pose in the world, or its pose relative to the parent.
enum Keep : std::uint8_t { KeepWorld, KeepLocal };

/// Works out an object's local position from something else, as RectTransform does from anchors.
class Placement {
public:
    virtual ~Placement() = default;
    virtual Vec3 LocalPosition() const = 0;
    virtual void SetLocalPosition(Vec3 position) = 0;
};

/// The children of an object, or the roots of a scene, in order. A loop may remove the object that it is at.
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
/// x points right, y up; units fly towards their own Up(). Angles are degrees; z is applied first, then x, then y.
class SceneObject final : public Living {
public:
    /// Makes an active object, the last of its parent's children (or of the scene's roots).
    static SceneObject* Make(Name name, SceneObject* parent = nullptr);

    Name name;
    Name tag = "Untagged";

    // ---- the tree
    SceneObject* Parent() const { return parent; }
    void SetParent(SceneObject* newParent, Keep keep);
    const ObjectList& Children() const { return children; }
    int ChildCount() const { return children.Count(); }
    SceneObject* Child(int index) const { return children.At(index); }
    /// Makes this object the last root of the other scene.
    void MoveToScene(engine::Scene& other);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();
    bool IsChildOf(const SceneObject& ancestor) const;      // at any depth; true for the ancestor itself
    SceneObject& Root();
    /// Returns null for an object of a template.
    engine::Scene* Scene() const;

    // ---- on and off
    void SetActive(bool active);
    bool IsActiveSelf() const { return isActiveSelf; }
    bool IsActive() const { return isActive; }              // true if it and all its parents are set active; false in templates
    /// Returns how often the object has become inactive. If the number is the same in two calls of a component's OnActivated,
    /// only the component was disabled in between, not the object.
    std::uint16_t TimesSwitchedOff() const { return timesOff; }

    /// The number of an engine::Layer, which decides which cameras see the object.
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

    /// These return the first component of a type or interface, or all of them. `InChildren` searches this object and all below
    /// it, depth first; `InParents` this object and all above it.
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

    /// Finds an object below by its path, "Wing/Gun", active or not. An empty path means this object.
    SceneObject* Find(std::string_view path) const;
    /// Finds the first object of this name in the tree below, this one included.
    SceneObject* FindInChildren(std::string_view wantedName, Search search) const;

    // ---- pose relative to the parent
    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 position);
    /// Returns the angles that were set, each brought into [0, 360).
    Vec3 LocalAngles() const;
    void SetLocalAngles(Vec3 degrees);
    Quat LocalRotation() const;
    void SetLocalRotation(Quat rotation);
    Vec3 LocalScale() const { return localScale; }
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale(Vec3(scale)); }
    /// Puts the object at its parent's origin, unturned, with scale 1.
    void ResetLocalPose();

    // ---- pose in the world
    Vec3 Position() const;
    void SetPosition(Vec3 position);
    Vec3 Angles() const;
    void SetAngles(Vec3 degrees);
    Quat Rotation() const;
    void SetRotation(Quat rotation);
    /// Returns the object's own scale times those of all parents. It is negative for an axis along which the object is mirrored.
    Vec3 Scale() const;
    Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
    Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
    Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
    Vec3 ToWorld(Vec3 localPoint) const;
    Vec3 ToLocal(Vec3 worldPoint) const;
    Vec3 DirectionToWorld(Vec3 localDirection) const { return Rotation() * localDirection; }
    const Mat4& Matrix() const;
    /// Returns a number that changes whenever the pose in the world does.
    std::uint32_t PoseVersion() const;

    /// Lets `newPlacement` decide the local position from now on. With null, the object keeps its present local position
    /// until it is moved.
    void SetPlacement(Placement* newPlacement);
    Placement* GetPlacement() const { return placement; }
    /// Call it when something that the Placement depends on has changed.
    void MarkMoved();

    std::string Describe() const override { return name.Text(); }

private:
    friend class Cloner;
    friend class Component;
    friend class Demolition;
    friend class ObjectList;
    friend class engine::Scene;

    // `see` is called with each component of class `type`, and returns false to end the search. For an interface, which has no
    // ClassInfo, `type` is null: then `see` is called with every component, and picks out the right ones.
    struct ComponentVisitor {
        const ClassInfo* type;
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
    // Works out matrix, rotation and scale, if something has moved.
    void Resolve() const;
    // Brings isActive of this object and all below it up to date, and calls OnActivated and OnDeactivated of their components.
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
    mutable bool isMoved = true;            // matrix, rotation and scale must be worked out again
    mutable bool isTurned = false;          // localRotation must be worked out from localAngles

    std::int16_t layer = 0;
    std::uint16_t timesOff = 0;
    bool isActiveSelf = true;
    bool isActive = false;
    bool isDoomed = false;                  // destroyed at the end of the frame
};

inline ObjectList::Iterator::Iterator(SceneObject* first)
    : current(first), following(first ? first->next : nullptr) {}
inline ObjectList::Iterator& ObjectList::Iterator::operator++() {
    current = following;
    following = current ? current->next : nullptr;
    return *this;
}

// ---- copying and destroying

/// Where Instantiate puts the copy. With KeepLocal, the copy is there already when OnCreate of its components is called. If
/// `position` is null, the copy takes the numbers of the original's LocalPosition: with KeepLocal as its own LocalPosition, with
/// KeepWorld as its Position in the world. The same holds for `angles`.
struct Placing {
    SceneObject* parent = nullptr;
    Keep keep = KeepLocal;
    const Vec3* position = nullptr;     // in the world
    const Vec3* angles = nullptr;       // in the world, in degrees
};
/// Makes a copy of an object, of a template or a scene, with all objects below it. Of each component it copies the members that
/// the macro FIELDS lists in the source file of the class; the others get their initial values. Where the original refers to
/// itself or to something below it, the copy refers to the copied counterpart. The name gets "(Clone)" at its end.
SceneObject* Instantiate(const SceneObject* source, const Placing& placing = {});
inline SceneObject* Instantiate(const SceneObject* source, SceneObject* parent) {
    return Instantiate(source, Placing{.parent = parent});
}
SceneObject* Instantiate(const SceneObject* source, SceneObject* parent, Vec3 position, Vec3 angles = {0, 0, 0});
/// Copies only what is seen: the objects with their renderers, animators and particle systems.
SceneObject* InstantiateLook(const SceneObject* source, SceneObject* parent = nullptr);

/// Destroys the object at the end of the frame, or after `seconds` of real time. Until then it lives as before.
void Destroy(SceneObject* object, float seconds = 0);
void Destroy(Component* component);
void DestroyNow(SceneObject* object);

/// Moves the object to the scene that survives scene changes.
void KeepAcrossScenes(SceneObject* object);

// ---- searches in all open scenes, and last in the one that survives scene changes

Component* FindComponent(const ClassInfo& type, Search search);
std::vector<Component*> FindComponents(const ClassInfo& type, Search search);
const ClassInfo& ClassOfType(const std::type_info& type);
/// Returns the first component of a type, in the order of the scenes and their hierarchies; null if there is none.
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
