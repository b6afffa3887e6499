#include "missions/mapobjects/FocusObjectGameplayRepresentation.h"

#include "engine/object/Fields.h"
#include "units/contacts/ColliderHandler.h"
#include "world/background/SpecialInterestObject.h"

namespace Vask {

FIELDS(FocusObjectGameplayRepresentation, InteractiveMapObject)

void FocusObjectGameplayRepresentation::Initialize(SceneObject* graphic, float colliderSizeOverwrite) {
    InteractiveMapObject::Initialize(graphic, colliderSizeOverwrite);
    colliderHandler->DisableAllColliders(false);        // otherwise the HUD fades over the object as over a mission's target
    objectOnMap = graphic->Get<SpecialInterestObject>();
}

} // namespace Vask
