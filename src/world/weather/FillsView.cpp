/*
 * Scales the object by its parent camera's size on each tick: size 8 gives 1, size 4 gives 0.5.
 */
#include "world/weather/FillsView.h"

#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace Vask {

FIELDS(FillsView, Component)

void FillsView::OnCreate() { camera = object->GetInParents<engine::Camera>(engine::WithInactive); }

void FillsView::Tick() {
    if (camera) object->SetLocalScale(camera->size / 8);
}

} // namespace Vask
