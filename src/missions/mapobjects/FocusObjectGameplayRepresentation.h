#pragma once

#include "missions/mapobjects/InteractiveMapObject.h"

namespace Vask {

class SpecialInterestObject;

/// Stands in the battle for a thing on the map, so that cameras and sounds find it. Touching or switching it has no effect.
class FocusObjectGameplayRepresentation : public InteractiveMapObject {
public:
    Ref<SpecialInterestObject> objectOnMap;

    void Initialize(SceneObject* graphic, float colliderSizeOverwrite) override;
    void Activate() override {}
    void Deactivate(bool) override {}
};

} // namespace Vask
