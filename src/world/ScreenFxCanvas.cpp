#include "world/ScreenFxCanvas.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ScreenFxCanvas, Component)

int ScreenFxCanvas::ColorizeFXBackground(ScreenFxPriority, float, float, Color) { return tints.emplace_back(++lastTint); }

} // namespace Vask
