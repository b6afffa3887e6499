/*
 * Links objects into trees and keeps their scene, pose and on-off state right when a tree changes.
 * Siblings form a doubly linked list whose links lie in the objects themselves, so an object is in
 * one list at a time: its parent's children or its scene's roots. After a new parent or a switched
 * flag, UpdateActive carries the change of state down the branch and calls the components.
 * Searches walk the same lists, each object before its children.
 */
#include "engine/object/SceneObject.h"

#include "engine/object/ClassInfo.h"
#include "engine/object/Scene.h"

namespace engine {

// ---- lists of siblings

void ObjectList::Insert(SceneObject& child, SceneObject* before) {
    // With `before` null, the child goes to the end. Where a neighbour is missing, the list's own
    // `first` or `last` takes the link instead.
    SceneObject* after = before ? before->previous : last;
    child.previous = after;
    child.next = before;
    (after ? after->next : first) = &child;
    (before ? before->previous : last) = &child;
    ++count;
}

void ObjectList::Remove(SceneObject& child) {
    (child.previous ? child.previous->next : first) = child.next;
    (child.next ? child.next->previous : last) = child.previous;
    // A loop over the list still goes on, because its iterator read `next` when it arrived at the
    // child.
    child.previous = child.next = nullptr;
    --count;
}

SceneObject* ObjectList::At(int index) const {
    if (index < 0 || index >= count) return nullptr;
    SceneObject* at = first;
    while (index-- > 0) at = at->next;
    return at;
}

// ---- the tree

SceneObject* SceneObject::Make(engine::Name name, SceneObject* parent) {
    engine::Scene& scene = parent && parent->scene ? *parent->scene : Scene::Active();
    return scene.MakeObject(name, parent);
}

ObjectList& SceneObject::Siblings() { return parent ? parent->children : scene->roots; }

void SceneObject::SetParent(SceneObject* newParent, Keep keep) {
    if (newParent == parent) return;
    // Prevents a cycle. IsChildOf is true for the object itself, so it cannot become its own
    // parent either.
    if (newParent && newParent->IsChildOf(*this)) return;
    Vec3 oldPosition = Position(), oldScale = Scale();
    Quat oldRotation = Rotation();
    Quat oldParentRotation = parent ? parent->Rotation() : Quat(1, 0, 0, 0);

    // Siblings() depends on `parent` and `scene`: the removal must come before they change, the
    // insertion after.
    Siblings().Remove(*this);
    parent = newParent;
    if (newParent) SetScene(*newParent->scene);
    Siblings().Insert(*this, nullptr);
    isMoved = false;
    MarkMoved();

    if (keep == KeepWorld) {
        // Only if the new parent is rotated differently, because SetRotation computes new angles. Those may differ from the ones
        // that were set before, although they mean the same rotation.
        if ((parent ? parent->Rotation() : Quat(1, 0, 0, 0)) != oldParentRotation) SetRotation(oldRotation);
        // A world scale of 6 below a parent of scale 2 becomes a local scale of 3.
        Vec3 parentScale = parent ? parent->Scale() : Vec3(1);
        // Below a parent of scale 0, the object keeps its own size, to be seen once the parent grows.
        for (int i = 0; i < 3; ++i) localScale[i] = parentScale[i] == 0 ? oldScale[i] : oldScale[i] / parentScale[i];
        SetPosition(oldPosition);
    }
    UpdateActive();
}

void SceneObject::MoveToScene(engine::Scene& other) {
    SetParent(nullptr, KeepWorld);
    if (scene == &other) return;
    Siblings().Remove(*this);
    SetScene(other);
    Siblings().Insert(*this, nullptr);
}

void SceneObject::SetScene(engine::Scene& other) {
    if (scene == &other) return;
    scene = &other;
    for (SceneObject& child : children) child.SetScene(other);
}

int SceneObject::SiblingIndex() const {
    int index = 0;
    for (const SceneObject* at = previous; at; at = at->previous) ++index;
    return index;
}

void SceneObject::SetSiblingIndex(int index) {
    ObjectList& siblings = Siblings();
    siblings.Remove(*this);
    // The index counts the other siblings, since this object is out of the list by now. In A B C
    // D, moving B to 2 leaves A C D, finds D and gives A C B D. A negative index means 0; for one
    // past the end, At returns null, which puts the object last.
    siblings.Insert(*this, siblings.At(std::max(index, 0)));
}

void SceneObject::SetAsLastSibling() {
    ObjectList& siblings = Siblings();
    siblings.Remove(*this);
    siblings.Insert(*this, nullptr);
}

bool SceneObject::IsChildOf(const SceneObject& ancestor) const {
    for (const SceneObject* at = this; at; at = at->parent)
        if (at == &ancestor) return true;
    return false;
}

SceneObject& SceneObject::Root() {
    SceneObject* at = this;
    while (at->parent) at = at->parent;
    return *at;
}

Scene* SceneObject::Scene() const { return scene && !scene->IsPattern() ? scene : nullptr; }

SceneObject* SceneObject::Find(std::string_view path) const {
    if (path.empty()) return const_cast<SceneObject*>(this);
    std::size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    std::string_view rest = slash == std::string_view::npos ? "" : path.substr(slash + 1);
    // Several children may share a name: if the first "Wing" has no "Gun", the next "Wing" is
    // tried.
    for (SceneObject& child : children)
        if (child.name == first)
            if (SceneObject* found = child.Find(rest)) return found;
    return nullptr;
}

SceneObject* SceneObject::FindInChildren(std::string_view wantedName, Search search) const {
    if (search == ActiveOnly && !isActive) return nullptr;
    if (name == wantedName) return const_cast<SceneObject*>(this);
    for (SceneObject& child : children)
        if (SceneObject* found = child.FindInChildren(wantedName, search)) return found;
    return nullptr;
}

void SceneObject::SetLayerOfAll(int newLayer) {
    SetLayer(newLayer);
    for (SceneObject& child : children) child.SetLayerOfAll(newLayer);
}

// ---- activating and deactivating

void SceneObject::SetActive(bool active) {
    if (isActiveSelf == active) return;
    isActiveSelf = active;
    UpdateActive();
}

void SceneObject::CollectChanged(bool parentIsActive, std::vector<SceneObject*>& changed) {
    bool shouldBe = parentIsActive && isActiveSelf;
    if (shouldBe == isActive) return;       // then its children stay as they are, too
    isActive = shouldBe;
    if (!isActive) ++timesOff;
    changed.push_back(this);
    for (SceneObject& child : children) child.CollectChanged(isActive, changed);
}

void SceneObject::UpdateActive() {
    if (scene->isPattern || scene->isBuilding) return;
    // Callbacks may switch or move other objects of the list, so the state of each is looked up when its turn comes.
    static std::vector<SceneObject*> changed;
    // A callback may lead to another UpdateActive while this one is at work. The inner call
    // appends behind `end` and cuts the list back to its own `begin`, so the entries here survive.
    // The list may move in memory meanwhile, hence indices instead of iterators.
    std::size_t begin = changed.size();
    CollectChanged(!parent || parent->isActive, changed);
    std::size_t end = changed.size();
    for (std::size_t i = begin; i < end; ++i)
        for (Component* component = changed[i]->components; component; component = component->next)
            if (changed[i]->isActive) component->Create();
    for (std::size_t i = begin; i < end; ++i) {
        for (Component* component = changed[i]->components; component; component = component->next) {
            component->UpdateOn();
            // Asked only now, because UpdateOn may have led to another switch. A component that is
            // merely disabled is not stopped here.
            if (!changed[i]->isActive) component->StopAll();
        }
    }
    changed.resize(begin);
}

// ---- components

const ClassInfo& SceneObject::ClassOf(const std::type_info& type) { return ClassInfo::Of(type); }

Component* SceneObject::Add(const ClassInfo& type) {
    if (!type.construct) throw std::logic_error(std::string(type.name) + " is abstract, no object can have one");
    Component* component = scene->MakeComponent(*this, type);
    // On an inactive object, Create is left to UpdateActive or Wake, once the object is switched
    // on.
    if (isActive) component->Create();
    component->UpdateOn();
    return component;
}

// False means that the visitor ended the search, not that nothing was found. VisitTree passes it
// up to stop the whole walk.
bool SceneObject::VisitOwn(const ComponentVisitor& visitor) const {
    for (Component* component = components; component; component = component->next)
        if ((!visitor.type || component->type->Is(*visitor.type)) && !visitor.see(visitor.context, *component)) return false;
    return true;
}

bool SceneObject::VisitTree(const ComponentVisitor& visitor, Search search) const {
    // True, so that the search goes on with the siblings of this branch.
    if (search == ActiveOnly && !isActive) return true;
    if (!VisitOwn(visitor)) return false;
    for (SceneObject& child : children)
        if (!child.VisitTree(visitor, search)) return false;
    return true;
}

} // namespace engine
