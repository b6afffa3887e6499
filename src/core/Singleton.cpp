#include "core/Singleton.h"

#include "engine/object/ClassInfo.h"

namespace Vask {

engine::Component* FindManager(const std::type_info& type) {
    for (const engine::ClassInfo* kind : engine::ClassInfo::Of(type).Family())
        for (engine::Component* component : kind->instances)
            if (component->object->IsActive()) return component;
    return nullptr;
}

void AddSingletonToParent(engine::SceneObject* object) {
    engine::SceneObject* parent = engine::FindObject("Singletons");
    if (!parent) parent = engine::SceneObject::Make("Singletons");
    object->SetParent(parent, engine::KeepWorld);
}

} // namespace Vask
