#include "missions/mapobjects/FocusObjectGameplayRepresentation.h"

#include "engine/object/Fields.h"
#include "world/background/SpecialInterestObject.h"

namespace Vask {

FIELDS(FocusObjectGameplayRepresentation, InteractiveMapObject)

void FocusObjectGameplayRepresentation::Initialize(SceneObject* graphic, float colliderSizeOverwrite) {
    InteractiveMapObject::Initialize(graphic, colliderSizeOverwrite);
    objectOnMap = graphic->Get<SpecialInterestObject>();
}

} // namespace Vask
