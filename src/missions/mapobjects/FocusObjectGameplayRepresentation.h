#pragma once

#include "missions/mapobjects/InteractiveMapObject.h"

namespace Vask {

class SpecialInterestObject;

/// Represents an object of the map in the battle, so that cameras and sounds find it there. Contacts with it, and switching it on
/// or off, have no effect.
class FocusObjectGameplayRepresentation : public InteractiveMapObject {
public:
    Ref<SpecialInterestObject> objectOnMap;

    void Initialize(SceneObject* graphic, float colliderSizeOverwrite) override;
    void Activate() override {}
    void Deactivate(bool) override {}
};

} // namespace Vask
