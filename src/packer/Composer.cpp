#include "packer/Composer.h"

#include "packer/Checker.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/FieldData.h"
#include "engine/content/Template.h"

#include <map>

namespace packer {

using engine::Data;
using engine::ToText;

namespace {

/// Finds a component by name among the first `count`, after `skipped` others of this name. Null if there is none.
Data* FindComponent(Data& components, std::size_t count, std::string_view name, int skipped) {
    for (std::size_t i = 0; i < count; ++i)
        if (ComponentName(components.Items()[i]) == name && skipped-- == 0) return &components.Items()[i];
    return nullptr;
}

/// Returns whether the fields of a component stand beside its name, or are no map. Such a component is left to the checker, which
/// reports it.
bool IsMisshapen(const Data& component) {
    if (!component.IsMap() || component.Count() == 0) return false;
    const Data& fields = component.Members()[0].value;
    return component.Count() > 1 || !(fields.IsMap() || fields.IsNone());
}

/// Components of one name belong together by their order: the second gun in `change` changes the second gun in `base`.
void MergeComponents(Data& base, Data change) {
    const std::size_t own = base.Count();
    std::map<std::string, int, std::less<>> counts;
    for (Data& component : change.Items()) {
        const std::string name(ComponentName(component));
        Data* same = FindComponent(base, own, name, counts[name]++);
        if (!same || IsMisshapen(component)) base.Add(std::move(component));
        else if (!same->IsMap() || !same->Members()[0].value.IsMap()) *same = std::move(component);
        else if (component.IsMap())
            for (auto& [field, value] : component.Members()[0].value.Members())
                same->Members()[0].value.Set(field.Text(), std::move(value));
    }
}

/// Finds an object by a path like "Wing/Flap", which begins with the name of one of `objects`. Returns null if there is none.
Data* FindObject(Data& objects, std::string_view path) {
    std::size_t slash = path.find('/');
    for (Data& object : objects.Items()) {
        if (object["name"].Text() != path.substr(0, slash)) continue;
        if (slash == path.npos) return &object;
        Data* children = object.Find("children");
        if (Data* found = children ? FindObject(*children, path.substr(slash + 1)) : nullptr) return found;
    }
    return nullptr;
}

/// Reports anything but a list in this field. Otherwise Data::Items would drop it without a word.
void DemandList(const Data& object, std::string_view field, engine::Problems& problems) {
    const Data& list = object[field];
    if (!list.IsList() && !list.IsNone()) problems.Add(list, ToText(field, ": a list is expected; begin each entry with a dash"));
}

} // namespace

std::string_view ComponentName(const Data& component) {
    if (component.IsText()) return component.Text();
    return component.IsMap() && component.Count() > 0 ? std::string_view(component.Members()[0].key.Text()) : std::string_view();
}

void Composer::Compose(Item& item) {
    if (!states.emplace(&item, State::BEGUN).second) return;
    for (const std::string& path : item.bases)      // first, because the checker tells a mistake only where it was made
        if (Item* base = items.Find(path)) Compose(*base);
    DemandList(item.data, "objects", problems);
    if (item.className == "Template") ComposeObject(item.data, item);
    else if (Data* objects = item.data.Find("objects")) ComposeList(*objects, item);
    if (states[&item] == State::INCOMPLETE) return;
    checker.Check(item);
    states[&item] = State::DONE;
}

void Composer::ComposeList(Data& objects, Item& item) {
    for (Data& object : objects.Items()) ComposeObject(object, item);
    Data::List all = std::exchange(objects.Items(), {});
    for (bool isChange : {false, true})         // new objects first, because changes may name them
        for (Data& object : all)
            if (bool(object.Find("change")) == isChange) Add(objects, std::move(object), item);
}

void Composer::ComposeObject(Data& object, Item& item) {
    for (const char* field : {"components", "children"}) DemandList(object, field, problems);
    const Data* use = object.Find("use");
    // If this object has a `use` or `change`, a child's `change` may mean an object of the template, or of the changed object.
    // `object` does not contain these objects yet, so such a child is left to Merge.
    if (Data* children = object.Find("children")) {
        if (use || object.Find("change")) for (Data& child : children->Items()) ComposeObject(child, item);
        else ComposeList(*children, item);
    }
    if (!use) return;
    Items::Search search = items.Find(use->Text(), typeid(engine::Template), item.package);
    if (search.found.size() != 1) {
        problems.Add(*use, search.Complaint("template", use->Text()));
        return void(states[&item] = State::INCOMPLETE);
    }
    Item& base = *search.found[0];
    Compose(base);
    if (states[&base] == State::BEGUN) problems.Add(*use, ToText("\"", base.path, "\" uses itself, by way of ", item.path));
    if (states[&base] != State::DONE) return void(states[&item] = State::INCOMPLETE);
    Data whole = base.data;
    whole.file = object.file;
    whole.line = object.line;
    if (&object != &item.data && !whole.Find("name")) whole.Set("name", engine::PathName(base.Stem()));
    Merge(whole, std::move(object), item);
    object = std::move(whole);
}

void Composer::Merge(Data& base, Data change, const Item& item) {
    for (auto& [key, value] : change.Members()) {
        bool isList = key == "children" || key == "components";
        if (isList && !base.Find(key.Text())) base.Set(key.Text(), Data::EmptyList());
        if (key == "components") MergeComponents(*base.Find(key.Text()), std::move(value));
        else if (key == "children") for (Data& child : value.Items()) Add(*base.Find(key.Text()), std::move(child), item);
        else if (key != "change") base.Set(key.Text(), std::move(value));
    }
}

void Composer::Add(Data& objects, Data object, const Item& item) {
    const Data* path = object.Find("change");
    if (!path) return void(objects.Add(std::move(object)));
    if (Data* target = FindObject(objects, path->Text())) Merge(*target, std::move(object), item);
    else if (states[&item] != State::INCOMPLETE) problems.Add(*path, ToText("there is no object \"", path->Text(), "\" to change"));
}

} // namespace packer
