/*
 * Keeps the set of open scenes, builds the objects and components in them, and searches across
 * them. Unload ends a scene but only parks it in a list; FreeUnloaded destroys it later.
 * MakeObject and MakeComponent construct in pieces taken from the scene's ObjectMemory, so
 * FreeDead has to call the destructors by hand. The searches go through the instance lists that
 * MakeComponent fills, or down from the roots, and put open scenes before the kept one.
 */
#include "engine/object/Scene.h"

#include "engine/object/Calls.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/Demolition.h"
#include "engine/object/ObjectMemory.h"

#include <algorithm>
#include <unordered_map>

namespace engine {

namespace {

// The pointers in `open`, `active` and `kept` own nothing. A scene gets its owner when Unload
// hands it to `unloaded`.
struct Scenes {
    std::vector<Scene*> open;
    Scene* active = nullptr;
    Scene* kept = nullptr;
    std::vector<std::unique_ptr<Scene>> unloaded;
};
Scenes scenes;

// Gives "Mine" for "Levels/Mine.scene". The folders are cut off first, so a dot in a folder's name
// does no harm.
std::string LastPart(std::string_view path) {
    std::size_t slash = path.rfind('/');
    if (slash != std::string_view::npos) path.remove_prefix(slash + 1);
    return std::string(path.substr(0, path.find('.')));
}

// Makes keys that sort by order first and by creation second. Adding 0x8000 lifts a signed 16-bit
// order into the unsigned top 16 bits: order -1 gives 0x7FFF there, order 0 gives 0x8000. Orders
// outside -32768 to 32767 would not fit.
std::uint64_t NextCallKey(int order) {
    static std::uint64_t created = 0;
    return std::uint64_t(order + 0x8000) << 48 | ++created;
}

} // namespace

Scene::Scene(std::string_view scenePath, bool pattern)
    : path(scenePath), name(LastPart(scenePath)), memory(new ObjectMemory), isPattern(pattern) {}

Scene::~Scene() {
    Demolition::Now(*this);
    FreeDead();
}

Scene& Scene::Open(std::string_view path) {
    auto* scene = new Scene(path, false);
    scenes.open.push_back(scene);
    if (!scenes.active) scenes.active = scene;
    return *scene;
}

std::unique_ptr<Scene> Scene::MakePattern(std::string_view path) { return std::unique_ptr<Scene>(new Scene(path, true)); }

void Scene::Wake() {
    isBuilding = false;
    // All components get OnCreate before the first one gets OnActivated.
    std::vector<SceneObject*> changed;
    // MakeObject left isActive false while the scene was being built, so the objects that should
    // be on now count as changed.
    for (SceneObject& root : roots) root.CollectChanged(true, changed);
    for (SceneObject* object : changed)
        for (Component* component = object->components; component; component = component->next)
            if (object->isActive) component->Create();
    for (SceneObject* object : changed)
        for (Component* component = object->components; component; component = component->next) component->UpdateOn();
}

void Scene::Unload() {
    // Without this, a second call would give two unique_ptrs in `unloaded` the same scene.
    if (!IsAlive()) return;
    Demolition::Now(*this);
    Die();
    std::erase(scenes.open, this);
    // The oldest open scene takes over. If none is left, the next call of Active() opens a new
    // one.
    if (scenes.active == this) scenes.active = scenes.open.empty() ? nullptr : scenes.open.front();
    if (scenes.kept == this) scenes.kept = nullptr;
    scenes.unloaded.emplace_back(this);
}

void Scene::FreeUnloaded() {
    if (scenes.unloaded.empty()) return;
    Calls::Tidy();
    if (scenes.kept) scenes.kept->FreeDead();
    scenes.unloaded.clear();
}

void Scene::FreeDead() {
    for (Component* component : deadComponents) {
        // Undoes the offset that MakeComponent added: with a livingOffset of 16 and a piece at
        // 1000, Living lies at 1016, and Return must get 1000. It comes before the destructor
        // because `type` is read from the component.
        void* piece = reinterpret_cast<char*>(static_cast<Living*>(component)) - component->type->livingOffset;
        component->~Component();
        ObjectMemory::Return(piece);
    }
    deadComponents.clear();
    for (SceneObject* object : deadObjects) {
        object->~SceneObject();
        ObjectMemory::Return(object);
    }
    deadObjects.clear();
}

const std::vector<Scene*>& Scene::All() { return scenes.open; }

// Made on first use, and again after Unload has cleared `kept`. It is not put into `open`, so All
// and Find leave it out.
Scene& Scene::Kept() {
    if (!scenes.kept) scenes.kept = new Scene("Kept", false);
    return *scenes.kept;
}

Scene& Scene::Active() { return scenes.active ? *scenes.active : Open("Untitled"); }

void Scene::SetActive(Scene& scene) { scenes.active = &scene; }

Scene* Scene::Find(std::string_view pathOrName) {
    for (Scene* scene : scenes.open)
        if (scene->path == pathOrName || scene->name == pathOrName) return scene;
    return nullptr;
}

void Scene::UnloadAll() {
    while (!scenes.open.empty()) scenes.open.back()->Unload();
    if (scenes.kept) scenes.kept->Unload();
    FreeUnloaded();
}

SceneObject* Scene::MakeObject(engine::Name objectName, SceneObject* parent) {
    auto* object = new (memory->Take(sizeof(SceneObject))) SceneObject;
    object->name = objectName;
    object->scene = this;
    object->parent = parent;
    // Siblings() looks at `parent` and `scene`, so both must be set by now.
    object->Siblings().Insert(*object, nullptr);
    object->isActive = !isPattern && !isBuilding && (!parent || parent->isActive);
    return object;
}

Component* Scene::MakeComponent(SceneObject& object, const ClassInfo& type) {
    if (type.isSingle)
        for (Component* present = object.components; present; present = present->next)
            if (present->type == &type) return present;
    char* piece = static_cast<char*>(memory->Take(type.size));
    type.construct(piece);
    auto* component = static_cast<Component*>(reinterpret_cast<Living*>(piece + type.livingOffset));
    // The constructor has already run and could not use these members; `attached`, called last,
    // can.
    component->object = &object;
    component->type = &type;
    component->callKey = NextCallKey(type.Order());
    Component** link = &object.components;
    while (*link) link = &(*link)->next;
    *link = component;
    // Components of patterns stay out of `instances`, and so out of FindComponent and
    // FindComponents.
    if (!isPattern) {
        component->indexInClass = std::uint32_t(type.instances.size());
        type.instances.push_back(component);
    }
    if (type.attached) type.attached(piece);
    return component;
}

void KeepAcrossScenes(SceneObject* object) { object->MoveToScene(Scene::Kept()); }

// ---- searches over all scenes

namespace {

/// Remembers the indices of a parent's children, because some parents have thousands, and a search compares many of them.
class SiblingIndices {
public:
    // The first question about a child numbers all its siblings in one walk. The numbers hold only
    // while the tree stays unchanged, so each search makes its own SiblingIndices.
    int Of(const SceneObject* object) {
        if (!object->Parent()) return object->SiblingIndex();
        if (!known.contains(object)) {
            int index = 0;
            for (const SceneObject& sibling : object->Parent()->Children()) known[&sibling] = index++;
        }
        return known[object];
    }

private:
    std::unordered_map<const SceneObject*, int> known;
};

// Whether `a` comes before `b` in a search: scenes are searched in the order of opening, Scene::Kept() last, each depth first.
bool ComesBefore(const SceneObject* a, const SceneObject* b, SiblingIndices& indices) {
    auto depth = [](const SceneObject* at) {
        int count = 0;
        while ((at = at->Parent())) ++count;
        return count;
    };
    int depthA = depth(a), depthB = depth(b);
    const SceneObject* atA = a;
    const SceneObject* atB = b;
    for (int i = depthB; i < depthA; ++i) atA = atA->Parent();
    for (int i = depthA; i < depthB; ++i) atB = atB->Parent();
    // One is above the other, or both are the same object. The upper one comes first; for the same
    // object the result is false, as std::sort requires.
    if (atA == atB) return depthA < depthB;
    while (atA->Parent() != atB->Parent()) {
        atA = atA->Parent();
        atB = atB->Parent();
    }
    if (atA->Scene() != atB->Scene()) {
        // The kept scene is not in `open`, so std::find returns end() for it, which lies behind
        // every open scene.
        auto place = [](const SceneObject* at) { return std::find(scenes.open.begin(), scenes.open.end(), at->Scene()); };
        return place(atA) < place(atB);
    }
    return indices.Of(atA) < indices.Of(atB);
}

} // namespace

Component* FindComponent(const ClassInfo& type, Search search) {
    Component* first = nullptr;
    SiblingIndices indices;
    for (const ClassInfo* member : type.Family())
        for (Component* component : member->instances) {
            if (search == ActiveOnly && !component->object->IsActive()) continue;
            // Keeps the earliest object so far, which saves sorting all candidates. Of several
            // matches on one object, the one met first stays.
            if (!first || (component->object != first->object && ComesBefore(component->object, first->object, indices))) first = component;
        }
    return first;
}

std::vector<Component*> FindComponents(const ClassInfo& type, Search search) {
    std::vector<Component*> found;
    for (const ClassInfo* member : type.Family())
        for (Component* component : member->instances)
            if (search == WithInactive || component->object->IsActive()) found.push_back(component);
    SiblingIndices indices;
    std::sort(found.begin(), found.end(), [&](const Component* a, const Component* b) {
        return a->object != b->object && ComesBefore(a->object, b->object, indices);
    });
    return found;
}

const ClassInfo& ClassOfType(const std::type_info& type) { return ClassInfo::Of(type); }

namespace {

template<class See>
void EachRoot(const See& see) {
    for (Scene* scene : scenes.open)
        for (SceneObject& root : scene->Roots()) see(root);
    if (scenes.kept)
        for (SceneObject& root : scenes.kept->Roots()) see(root);
}

void CollectTagged(SceneObject& object, std::string_view tag, std::vector<SceneObject*>& found) {
    // Everything below an inactive object is inactive, too, so the whole branch can be skipped.
    if (!object.IsActive()) return;
    if (object.tag == tag) found.push_back(&object);
    for (SceneObject& child : object.Children()) CollectTagged(child, tag, found);
}

} // namespace

SceneObject* FindObject(std::string_view name) {
    SceneObject* found = nullptr;
    EachRoot([&](SceneObject& root) {
        // EachRoot cannot be stopped, so the remaining roots are passed over once something is
        // found.
        if (!found) found = root.FindInChildren(name, ActiveOnly);
    });
    return found;
}

std::vector<SceneObject*> FindObjectsWithTag(std::string_view tag) {
    std::vector<SceneObject*> found;
    EachRoot([&](SceneObject& root) { CollectTagged(root, tag, found); });
    return found;
}

} // namespace engine
