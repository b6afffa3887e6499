#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class SpecialInterestObject;

/// Stands in the battle for a thing on the map.
class FocusObjectGameplayRepresentation : public Component {
public:
    Ref<SpecialInterestObject> objectOnMap;

    /// With the collider's size, or -1 for its own.
    void Initialize(SceneObject* graphicalRepresentation, float colliderSizeOverwrite);
};

} // namespace Vask
