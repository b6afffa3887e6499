#pragma once

#include "engine/content/FieldData.h"
#include "engine/object/Component.h"
#include "engine/object/Scene.h"

#include <span>
#include <unordered_set>

namespace engine {

/// Makes objects with their components as templates and scenes describe them:
///
///     name: Fighter
///     at: [0, 3]                      # relative to its parent; x and y, and z where it matters
///     angle: 90                       # degrees about z; or angles: [x, y, z]
///     scale: 2                        # or [x, y, z]
///     tag: Player
///     layer: Gameplay
///     active: false
///     components:
///       - SpriteRenderer: {sprite: planes/fighter, sortingOrder: 3}
///       - Weapon: {muzzle: Gun, enabled: false}
///       - AudioListener
///     children:
///       - name: Gun
///
/// A reference to an object or component is the object's path, from the object that refers or from the top of the tree; or
/// just its name, if no other object has that. "Gun" means the first component of the right type there, "Gun#1" the second.
/// The path of a template means the object or component at its top. Objects that the packer copied from a template, by the key
/// `use`, look for names among themselves first, then in the tree around them.
class ObjectBuilder : public FieldReader {
public:
    /// `scene` must belong to a template, or be between its `BeginBuilding` and `Wake`, so that no callbacks are called
    /// meanwhile.
    explicit ObjectBuilder(Scene& scene, Problems* problems = nullptr) : FieldReader(problems), scene(scene) {}

    /// Makes all objects before it sets the first field, so that fields can refer to any of them.
    void Build(std::span<const Data> objects);

protected:
    void ReadReference(const Data& data, const FieldType& type, void* reference) override;
    bool ReadOther(std::string_view key, const Data& value, void* object) override;

    Component* current = nullptr;       // whose fields are being read

private:
    struct Pending {
        Component* component;
        const Data* fields;
    };

    void Make(const Data& data, SceneObject* parent);
    void SetLayer(SceneObject& object, const Data& layer);
    void SetPose(SceneObject& object, const Data& data);
    void MakeComponent(SceneObject& object, const Data& data);
    SceneObject* Descend(SceneObject& from, std::string_view path);
    SceneObject* Find(const Data& path, std::string_view text);
    SceneObject* FindBelow(SceneObject* top, std::string_view text, const Data& path);
    void CollectNames(SceneObject& object);

    Scene& scene;
    std::vector<Pending> pending;
    using ObjectsByName = std::unordered_map<const std::string*, std::vector<SceneObject*>>;
    ObjectsByName byName;
    std::unordered_map<const SceneObject*, ObjectsByName> childrenOfWide;      // of objects with many children
    std::unordered_set<const SceneObject*> tops;        // of templates that came into this tree with `use`
};

} // namespace engine
