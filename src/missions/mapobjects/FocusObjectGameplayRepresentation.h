#pragma once

#include "missions/mapobjects/InteractiveMapObject.h"

namespace Vask {

class SpecialInterestObject;

/// Where cameras and sounds find a thing on the map. Nothing touches or switches it.
class FocusObjectGameplayRepresentation : public InteractiveMapObject {
public:
    Ref<SpecialInterestObject> objectOnMap;

    void Initialize(SceneObject* graphic, float colliderSizeOverwrite) override;
    void Activate() override {}
    void Deactivate(bool) override {}
};

} // namespace Vask
