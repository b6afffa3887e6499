#include "missions/MissionResultsEffect.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace Vask {

FIELDS(MissionResultsEffect, Component)

void MissionResultsEffect::Initialize() {
    for (SceneObject& part : object->Children()) part.SetActive(false);
}

} // namespace Vask
