#pragma once

#include "core/types/ComponentTypes.h"
#include "skills/tools/Changes.h"

namespace Vask {

class ScreenFxCanvas;
struct ALTITUDE;

// Tools for the skills that fill the whole screen.

/// A routine's own changes. They are undone at its end, and when it is cut off.
struct RoutineChanges : Changes {
    RoutineChanges() = default;
    RoutineChanges(const RoutineChanges&) = delete;
    ~RoutineChanges() { Undo(); }
};

/// Returns the wingman's altitude, or the camera's if the wingman is dead.
ALTITUDE* AltitudeOf(const Wingman& wingman);

ScreenFxCanvas& ScreenCanvas();
/// Tints the ground. The tint fades in within `fadeSeconds`, and goes after `seconds` or when the caller undoes `until`.
void TintGround(Changes& until, Color color, float fadeSeconds, float seconds);
/// Plays particles, made for a view 16 units high, in the middle of the battle area, until the caller undoes `until`.
void PlayOverBattleArea(Changes& until, SceneObject* effect);

} // namespace Vask
