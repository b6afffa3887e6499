#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/SceneObject.h"

namespace Vask {

/// Stays where it stands from another object, however that one turns.
class KeepRelativePosition : public Component {
public:
    Ref<SceneObject> reference;                 // or its parent
    Vec3 relativeWorldPosition;

    /// From here on it keeps the distance that it has now.
    void Initialize() { relativeWorldPosition = object->Position() - reference->Position(); }
    void LateTick() override {
        const SceneObject* from = reference ? reference.Get() : object->Parent();
        if (from) object->SetPosition(from->Position() + relativeWorldPosition);
    }
};

} // namespace Vask
