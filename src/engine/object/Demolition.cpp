/*
 * Destroys objects and components, either at once or when Run finds them due. Plan only lists
 * them; Run takes the components first, then the objects. Now switches its target off, tears it
 * down while it is still linked, then unlinks it and lets it die. No memory is freed here: the
 * dead are handed to their scene's deadComponents and deadObjects.
 */
#include "engine/object/Demolition.h"

#include "engine/object/Callback.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/Scene.h"
#include "engine/object/Time.h"

namespace engine {

std::vector<Demolition::Due> Demolition::objects;
std::vector<Ref<Component>> Demolition::components;

void Destroy(SceneObject* object, float seconds) {
    if (object) Demolition::Plan(*object, seconds);
}
void Destroy(Component* component) {
    if (component) Demolition::Plan(*component);
}
void DestroyNow(SceneObject* object) {
    if (object) Demolition::Now(*object);
}

void Demolition::Plan(SceneObject& object, float seconds) {
    // An object doomed without delay is not listed again. A delayed one is not doomed yet, so a
    // delay of 5 followed by one of 0 gives two entries; the earlier one destroys it.
    if (object.isDoomed && seconds <= 0) return;
    object.isDoomed = seconds <= 0;
    objects.push_back({&object, Time::realTime + seconds});
}

void Demolition::Plan(Component& component) { components.emplace_back(&component); }

void Demolition::Run() {
    // By index, because OnTeardown may add to these lists.
    for (std::size_t i = 0; i < components.size(); ++i)
        if (Component* component = components[i].Get()) Now(*component);
    components.clear();
    // Components planned during this loop wait for the next Run, as their list is already done.
    // Objects planned with a delay of 0 still go in this one, since their time equals realTime.
    for (std::size_t i = 0; i < objects.size(); ++i) {
        if (objects[i].time > Time::realTime) continue;
        if (SceneObject* object = objects[i].object.Get()) Now(*object);
    }
    std::erase_if(objects, [](const Due& due) { return !due.object; });
}

void Demolition::Forget() {
    objects.clear();
    components.clear();
}

void Demolition::Now(SceneObject& object) {
    if (!object.IsAlive()) return;
    // First, so that children that leave the object in their OnDeactivated live on.
    object.SetActive(false);
    std::vector<SceneObject*> tree;
    Collect(object, tree);
    // Parents get OnTeardown before their children, and the whole tree gets it before Bury starts.
    for (SceneObject* one : tree)
        for (Component* component = one->components; component; component = component->next) TearDown(*component);
    // An OnTeardown may have destroyed this object already; a second Bury would list it twice
    // among the dead.
    if (object.IsAlive()) Bury(object);
}

void Demolition::Now(Component& component) {
    if (!component.IsAlive()) return;
    SceneObject& object = *component.object;
    component.isEnabled = false;
    component.UpdateOn();
    TearDown(component);
    // Walks the links themselves, so that removing the first component needs no special case. The
    // component's own next stays as it was, so a loop standing at it can go on.
    Component** link = &object.components;
    while (*link != &component) link = &(*link)->next;
    *link = component.next;
    component.Die();
    object.scene->deadComponents.push_back(&component);
}

void Demolition::Now(Scene& scene) {
    for (SceneObject& root : scene.roots) root.SetActive(false);
    while (SceneObject* root = scene.roots.First()) Now(*root);
}

void Demolition::TearDown(Component& component) {
    component.StopAll();
    if (component.isCreated) {
        // Cleared first, so that a nested destruction does not call OnTeardown twice. UpdateOn
        // cannot switch the component on while this is false.
        component.isCreated = false;
        try {
            component.OnTeardown();
        } catch (...) {
            LogCaught(&component, "OnTeardown");
        }
    }
    std::vector<Component*>& instances = component.type->instances;
    // After an earlier teardown the index is stale; without this test, another component would be
    // removed instead.
    if (component.indexInClass >= instances.size() || instances[component.indexInClass] != &component) return;
    // The last instance fills the gap: of five, removing index 1 moves index 4 there. The order is
    // not kept.
    instances[component.indexInClass] = instances.back();
    instances[component.indexInClass]->indexInClass = component.indexInClass;
    instances.pop_back();
}

void Demolition::Collect(SceneObject& object, std::vector<SceneObject*>& tree) {
    tree.push_back(&object);
    for (SceneObject& child : object.children) Collect(child, tree);
}

void Demolition::Bury(SceneObject& object) {
    while (SceneObject* child = object.children.First()) Bury(*child);
    for (Component* component = object.components; component; component = component->next) {
        component->Die();
        object.scene->deadComponents.push_back(component);
    }
    object.Siblings().Remove(object);
    object.Die();
    object.scene->deadObjects.push_back(&object);
}

} // namespace engine
