/*
 * Searches the live instances of a class's family for a manager, and gathers the managers' objects
 * under one parent.
 */
#include "core/Singleton.h"

#include "engine/object/ClassInfo.h"

namespace Vask {

Component* FindManager(const std::type_info& type) {
    // Objects that are not active are passed over. This also hides a second manager that
    // Singleton::OnCreate has deactivated but that is not destroyed yet.
    for (const engine::ClassInfo* kind : engine::ClassInfo::Of(type).Family())
        for (Component* component : kind->instances)
            if (component->object->IsActive()) return component;
    return nullptr;
}

void AddSingletonToParent(SceneObject* object) {
    SceneObject* parent = engine::FindObject("Singletons");
    if (!parent) parent = engine::SceneObject::Make("Singletons");
    object->SetParent(parent, engine::KeepWorld);
}

} // namespace Vask
