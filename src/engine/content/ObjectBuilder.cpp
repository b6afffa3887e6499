/*
 * Turns a tree of `Data` into objects and components in two passes. The first pass makes the whole
 * tree and notes which components have fields; the second reads those fields, with `current`
 * naming the component at work. References are resolved only in the second pass, by searches that
 * widen from the referring object to its enclosing `use` trees, the roots and then the whole
 * scene. Two name indexes, filled when first needed, keep these searches quick.
 */
#include "engine/content/ObjectBuilder.h"

#include "engine/content/SmallValues.h"

#include "engine/base/Log.h"
#include "engine/draw/Layers.h"
#include "engine/object/Fields.h"

#include <charconv>

namespace engine {

namespace {

const std::vector<std::string_view> objectKeys = {"name", "at", "angle", "angles", "scale", "tag", "layer", "active",
                                                  "components", "children", "use"};

} // namespace

void ObjectBuilder::Build(std::span<const Data> objects) {
    for (const Data& object : objects) Make(object, nullptr);
    // The notes point into `objects`, so that data must stay alive until this loop ends.
    for (const Pending& one : std::exchange(pending, {})) {
        current = one.component;
        const ClassInfo& type = current->Class();
        // `Read` wants the address where the whole object begins. The `Living` part may lie
        // further in, by `livingOffset` bytes, so that is subtracted.
        Read(*one.fields, type, reinterpret_cast<char*>(static_cast<Living*>(current)) - type.livingOffset);
    }
    current = nullptr;
}

void ObjectBuilder::Make(const Data& data, SceneObject* parent) {
    if (!data.IsMap()) return Report(data, "an object is expected, {name: …, components: …}");
    SceneObject* object = scene.MakeObject(data["name"].Text(), parent);
    if (const Data* tag = data.Find("tag")) object->tag = tag->Text();
    if (const Data* active = data.Find("active")) object->SetActive(active->Bool(true));
    if (const Data* layer = data.Find("layer")) SetLayer(*object, *layer);
    // `Find` treats such an object as the top of its own small tree and searches it before the
    // rest of the scene.
    if (data.Find("use")) tops.insert(object);
    SetPose(*object, data);
    // Unknown keys are looked for only if someone collects problems; otherwise they are skipped
    // silently.
    if (problems)
        for (const auto& [key, value] : data.Members())
            if (std::find(objectKeys.begin(), objectKeys.end(), key.Text()) == objectKeys.end()) {
                Report(value, ToText("an object has no \"", key.Text(), "\"", Suggest(key.Text(), objectKeys)));
            }
    for (const Data& component : data["components"]) MakeComponent(*object, component);
    for (const Data& child : data["children"]) Make(child, object);
}

// Takes a layer by name or by number. A negative result, which is also the default for data that
// is no integer, is reported and leaves the layer as it was.
void ObjectBuilder::SetLayer(SceneObject& object, const Data& layer) {
    int number = layer.IsText() ? LayerNames::Find(layer.Text()) : int(layer.Integer(-1));
    if (number >= 0) object.SetLayer(number);
    else Report(layer, ToText("there is no layer \"", layer.Text(), "\""));
}

// Starts from the pose the object already has, so that a missing or unreadable key changes
// nothing.
void ObjectBuilder::SetPose(SceneObject& object, const Data& data) {
    Vec3 position = object.LocalPosition(), angles = object.LocalAngles(), scale = object.LocalScale();
    auto read = [&](std::string_view key, FieldKind kind, void* value) {
        const Data* found = data.Find(key);
        if (!found) return;
        // A single number is a valid scale but not a valid vector, so it is passed over here
        // without a report and applied to all three axes below.
        std::string_view expected = found->IsNumber() && key == "scale" ? "" : ReadSmallValue(*found, kind, value);
        if (!expected.empty()) Report(*found, ToText(key, ": ", expected, " is expected"));
    };
    read("at", FieldKind::Vec3, &position);
    read("angles", FieldKind::Vec3, &angles);
    read("scale", FieldKind::Vec3, &scale);
    // `angle` is read after `angles` and wins for z: with angles [10, 20, 30] and angle 90 the
    // result is (10, 20, 90).
    angles.z = data["angle"].Float(angles.z);
    if (data["scale"].IsNumber()) scale = Vec3(data["scale"].Float());
    object.SetLocalPosition(position);
    object.SetLocalAngles(angles);
    object.SetLocalScale(scale);
}

// Accepts a bare name, or a map with the name as its single key. The component is made at once,
// but its fields wait in `pending`. A name is refused if its class is unknown, is no component or
// can't be constructed.
void ObjectBuilder::MakeComponent(SceneObject& object, const Data& data) {
    bool hasFields = data.IsMap() && data.Count() == 1;
    if (!hasFields && !data.IsText()) return Report(data, "a component is expected, \"- Name: {field: value, …}\"");
    std::string_view name = hasFields ? data.Members()[0].key.Text() : data.Text();
    static const ClassInfo& component = ClassInfo::Of<Component>();
    const ClassInfo* type = ClassInfo::Find(name);
    if (type && type->Is(component) && type->construct) {
        pending.push_back({scene.MakeComponent(object, *type), hasFields ? &data.Members()[0].value : &data});
        // A component given by its bare name has no fields to read, so its note is dropped again.
        if (!hasFields) pending.pop_back();
        return;
    }
    if (!problems) return LogWarning(object.Describe(), ": there is no component ", name);
    std::vector<std::string_view> names;
    for (const ClassInfo* known : component.Family())
        if (known->construct) names.push_back(known->name);
    Report(data, ToText("there is no component \"", name, "\"", Suggest(name, names)));
}

// Handles `enabled`, which is set through a method of the component. Returning false tells the
// caller that the key is not known here either.
bool ObjectBuilder::ReadOther(std::string_view key, const Data& value, void*) {
    if (key != "enabled") return false;
    current->SetEnabled(value.Bool(true));
    return true;
}

// Splits "Gun#1" into the path "Gun" and the number 1 of matching components to skip. Without a
// mark, or without digits after it, the number stays 0 and the first match is meant. A path that
// leads to no object is tried as a template.
void ObjectBuilder::ReadReference(const Data& data, const FieldType& type, void* reference) {
    if (!data.IsText()) return Report(data, "the path of an object is expected");
    std::string_view text = data.Text();
    int skipped = 0;
    if (std::size_t mark = text.rfind('#'); mark != text.npos) {
        std::from_chars(text.data() + mark + 1, text.data() + text.size(), skipped);
        text = text.substr(0, mark);
    }
    SceneObject* object = Find(data, text);
    if (!object) return ReadTemplate(data, type, reference);
    if (!AimAt(*object, skipped, type, reference)) Report(data, ToText("\"", text, "\" has no component of this type"));
}

/// As `from.Find(path)`, but quick for objects with thousands of children, such as maps.
SceneObject* ObjectBuilder::Descend(SceneObject& from, std::string_view path) {
    constexpr int many = 50;
    if (path.empty()) return &from;
    // "Ship/Gun" gives `first` "Ship" and `rest` "Gun"; "Gun" alone gives an empty `rest`, which
    // ends the descent at that child.
    const std::string_view first = path.substr(0, path.find('/'));
    const std::string_view rest = first.size() < path.size() ? path.substr(first.size() + 1) : std::string_view();
    if (from.Children().Count() < many) {
        for (SceneObject& child : from.Children())
            if (child.name == first)
                if (SceneObject* found = Descend(child, rest)) return found;
        return nullptr;
    }
    // The recursion below may add entries to `childrenOfWide`, but references to elements of an
    // unordered_map survive that.
    ObjectsByName& children = childrenOfWide[&from];
    // Filled at the first search through this object. Children added or renamed later would be
    // missed, which is why all objects must exist before fields are read.
    if (children.empty())
        for (SceneObject& child : from.Children()) children[&child.name.Text()].push_back(&child);
    // The keys are addresses of strings and not their letters, so this relies on equal `Name`s
    // sharing one text.
    const auto named = children.find(&Name(first).Text());
    if (named == children.end()) return nullptr;
    for (SceneObject* child : named->second)
        if (SceneObject* found = Descend(*child, rest)) return found;
    return nullptr;
}

// Tries the nearest meaning first: a path from the object that refers, then each enclosing `use`
// tree from the inside out, then the roots whose name begins the path, and last a name anywhere.
// The order decides which object wins when several would fit.
SceneObject* ObjectBuilder::Find(const Data& path, std::string_view text) {
    if (SceneObject* found = Descend(*current->object, text)) return found;
    for (SceneObject* top = current->object; top; top = top->Parent())
        if (tops.contains(top))
            if (SceneObject* found = FindBelow(top, text, path)) return found;
    for (SceneObject& top : scene.Roots())
        if (top.name == text.substr(0, text.find('/')))
            if (SceneObject* found = FindBelow(&top, text, path)) return found;
    // With a single root the path may also leave that root's name out; with several roots, null
    // makes `FindBelow` search the names of the whole scene.
    return FindBelow(scene.Roots().Count() == 1 ? scene.Roots().First() : nullptr, text, path);
}

/// Finds an object by its path from `top`, which may begin with the top's own name. If that finds none, the path may begin with
/// the name of any object below `top`, or in the whole scene if `top` is null. Reports the name if several objects have it.
SceneObject* ObjectBuilder::FindBelow(SceneObject* top, std::string_view text, const Data& path) {
    std::string_view first = text.substr(0, text.find('/'));
    std::string_view rest = first.size() < text.size() ? text.substr(first.size() + 1) : std::string_view();
    if (top && top->name == first)
        if (SceneObject* found = Descend(*top, rest)) return found;
    if (top)
        if (SceneObject* found = Descend(*top, text)) return found;
    // Built once from the whole scene, even if `top` is given; the loop below then filters by
    // parent.
    if (byName.empty())
        for (SceneObject& root : scene.Roots()) CollectNames(root);
    auto named = byName.find(&Name(first).Text());
    if (named == byName.end()) return nullptr;
    SceneObject* only = nullptr;
    int count = 0;
    for (SceneObject* object : named->second)
        if (!top || object->IsChildOf(*top))
            if (count++ == 0) only = object;
    // An ambiguous name is reported, but the first object found is still used.
    if (count > 1) Report(path, ToText(count, " objects are called \"", first, "\"; give the path of one"));
    return only ? only->Find(rest) : nullptr;
}

void ObjectBuilder::CollectNames(SceneObject& object) {
    byName[&object.name.Text()].push_back(&object);
    for (SceneObject& child : object.Children()) CollectNames(child);
}

} // namespace engine
