#include "world/screen/ScreenFxCanvas.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ScreenFxCanvas, Component)

int ScreenFxCanvas::ColorizeFXBackground(ScreenFxPriority, float, float, Color) { return tints.emplace_back(++lastTint); }

SceneObject* ScreenFxCanvas::SetFxObject(const SceneObject* fxObject) {
    if (!fxObject) return nullptr;
    SceneObject* copy = engine::Instantiate(fxObject, object);
    copy->SetActive(false);
    return copy;
}

} // namespace Vask
