#include "missions/mapobjects/FocusObjectGameplayRepresentation.h"

#include "engine/object/Fields.h"
#include "world/background/SpecialInterestObject.h"

namespace Vask {

FIELDS(FocusObjectGameplayRepresentation, Component)

void FocusObjectGameplayRepresentation::Initialize(SceneObject* graphicalRepresentation, float) {
    objectOnMap = graphicalRepresentation->Get<SpecialInterestObject>();
}

} // namespace Vask
