/*
 * Turns a tree of live scene objects into nested data in two passes. The first descends from the
 * top object and writes each component as its difference from a fresh component of the same class.
 * References become paths, and writing a path can rename the objects along it. The second pass
 * therefore adds the names once no path is left to write, and it needs the children in the same
 * order as the first.
 */
#include "packer/maps/TemplateWriter.h"

#include "engine/base/Text.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"
#include "engine/object/Scene.h"

#include <map>
#include <set>

namespace packer {

using engine::Component;
using engine::Data;
using engine::FieldKind;
using engine::SceneObject;

namespace {

class TemplateWriter {
public:
    explicit TemplateWriter(SceneObject& top) : top(top) {}

    Data Write() {
        Data whole = Object(top);
        Rename(whole, top);
        return whole;
    }

private:
    Data Object(SceneObject& object) {
        Data data = Data::EmptyMap();
        // A vector is left out only if all three parts equal `plain`. A scale of (1, 2, 1) is
        // written whole, as [1, 2, 1].
        const auto vector = [&](std::string_view key, engine::Vec3 value, float plain) {
            if (value != engine::Vec3(plain)) data.Set(key, Data::List{value.x, value.y, value.z});
        };
        vector("at", object.LocalPosition(), 0);
        vector("angles", object.LocalAngles(), 0);
        vector("scale", object.LocalScale(), 1);
        if (object.tag != "Untagged") data.Set("tag", object.tag.Text());
        if (object.Layer() != 0) data.Set("layer", object.Layer());
        if (!object.IsActiveSelf()) data.Set("active", false);
        Data::List components, children;
        for (Component* component : object.GetAll<Component>()) components.push_back(Data::Map{{component->Class().name, Changes(*component)}});
        for (SceneObject& child : object.Children()) children.push_back(Object(child));
        if (!components.empty()) data.Set("components", std::move(components));
        if (!children.empty()) data.Set("children", std::move(children));
        return data;
    }

    // Writes the names last, because PathOf renames objects while the references are written.
    static void Rename(Data& data, const SceneObject& object) {
        data.Set("name", object.name.Text());
        std::size_t index = 0;
        // Object wrote one entry for each child, in this order, so a running index pairs them.
        // "children" exists whenever this loop has a child to visit.
        for (const SceneObject& child : object.Children()) Rename(data.Find("children")->Items()[index++], child);
    }

    Data Changes(Component& component) {
        const engine::ClassInfo& type = component.Class();
        Data& plain = defaults[&type];
        // The first component of a class creates the default to compare with. The cast to void*
        // gives the start of the complete object, to which Fields adds its offsets.
        if (plain.IsNone()) plain = Fields(type, dynamic_cast<void*>(patterns->MakeObject("")->Add(type)));
        Data fields = Fields(type, dynamic_cast<void*>(&component));
        // Only whole fields are compared: if one member of a record differs, the entire record is
        // written.
        std::erase_if(fields.Members(), [&](const Data::Member& field) { return field.value == plain[field.key.Text()]; });
        if (!component.IsEnabled()) fields.Set("enabled", false);
        return fields;
    }

    Data Fields(const engine::ClassInfo& type, void* object) {
        Data::Map fields;
        type.EachField([&](const engine::Field& field, std::ptrdiff_t offset) {
            Data value = Value(*field.type, static_cast<char*>(object) + offset);
            if (!value.IsNone()) fields.push_back({field.name, std::move(value)});
        });
        return fields;
    }

    Data Value(const engine::FieldType& type, void* value) {
        if (type.kind == FieldKind::Record) return Fields(type.record(), value);
        if (type.kind == FieldKind::List && type.at) {
            Data::List items;
            // Unlike a field, an empty reference in a list is kept, so that later items keep their
            // positions.
            for (std::size_t i = 0; i < type.count(value); ++i) items.push_back(Value(*type.element(), type.at(value, i)));
            return items;
        }
        if (type.kind != FieldKind::Reference) return engine::WriteValue(type, value);
        engine::Living* target = static_cast<engine::AnyRef*>(value)->Owner();
        auto* component = dynamic_cast<Component*>(target);
        SceneObject* object = component ? component->object : dynamic_cast<SceneObject*>(target);
        // Objects outside the tree must be dropped here, because the climb in PathOf ends only at
        // `top`.
        return object && object->IsChildOf(top) ? Data(PathOf(*object)) : Data();
    }

    std::string PathOf(SceneObject& object) {
        if (&object == &top) return top.name;
        // An object is checked against its siblings only on its first visit, so paths written
        // earlier stay right. The number is the count of objects settled so far: the third one,
        // "Lamp", becomes "Lamp 3".
        if (settled.insert(&object).second)
            for (const SceneObject& sibling : object.Parent()->Children())
                if (&sibling != &object && sibling.name == object.name) object.name = engine::ToText(object.name.Text(), " ", settled.size());
        return PathOf(*object.Parent()) + "/" + object.name.Text();
    }

    SceneObject& top;
    std::unique_ptr<engine::Scene> patterns = engine::Scene::MakePattern("defaults");
    std::map<const engine::ClassInfo*, Data> defaults;
    std::set<const SceneObject*> settled;
};

} // namespace

Data WriteTemplate(SceneObject& top) { return TemplateWriter(top).Write(); }

} // namespace packer
