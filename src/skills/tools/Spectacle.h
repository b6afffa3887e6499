#pragma once

#include "core/types/ComponentTypes.h"
#include "skills/tools/Changes.h"

namespace Vask {

class ScreenFxCanvas;
struct ALTITUDE;

// For the skills that fill the whole picture.

/// A routine's own changes. They are undone at its end, and when it is cut off.
struct RoutineChanges : Changes {
    RoutineChanges() = default;
    RoutineChanges(const RoutineChanges&) = delete;
    ~RoutineChanges() { Undo(); }
};

/// Where it flies; for a dead one, where the camera is.
ALTITUDE* AltitudeOf(const Wingman& wingman);

ScreenFxCanvas& ScreenCanvas();
/// It fades in, and goes after so many seconds or when these changes are undone.
void TintGround(Changes& until, Color color, float fadeSeconds, float seconds);
/// Particles that were made for a view 16 units high play in the middle of the battle area. When these changes are undone
/// no new ones come.
void PlayOverBattleArea(Changes& until, SceneObject* effect);

} // namespace Vask
