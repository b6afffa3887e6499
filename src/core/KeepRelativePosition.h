#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/SceneObject.h"

namespace Vask {

/// Keeps its object at the same offset from another object, even while that one turns.
class KeepRelativePosition : public Component {
public:
    Ref<SceneObject> reference;                 // null: the object's parent
    Vec3 relativeWorldPosition;

    /// Keeps the present offset from `reference`, which must not be null.
    void Initialize() { relativeWorldPosition = object->Position() - reference->Position(); }
    void LateTick() override {
        const SceneObject* from = reference ? reference.Get() : object->Parent();
        if (from) object->SetPosition(from->Position() + relativeWorldPosition);
    }
};

} // namespace Vask
