/*
 * Remembers the target of the latest Focus call in `focusTarget`, replacing the one before; a null
 * target is stored, too.
 */
#include "world/CameraSystem.h"

#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CameraSystem, UpdateBaseMono, gameCamera, BattleAreaFocusAnchor)

void CameraSystem::Focus(SceneObject* target, float, float, float, bool) { focusTarget = target; }
void CameraSystem::AddZoomPattern(float, float, float, float, bool) {}

} // namespace Vask
