#pragma once

#include "core/types/ComponentTypes.h"
#include "skills/tools/Changes.h"

namespace Vask {

class ScreenFxCanvas;
struct ALTITUDE;

// Tools for the skills that fill the whole screen.

/// Changes that a routine keeps in a local variable. They are undone when the routine ends or is stopped.
struct RoutineChanges : Changes {
    RoutineChanges() = default;
    RoutineChanges(const RoutineChanges&) = delete;
    ~RoutineChanges() { Undo(); }
};

/// Returns the wingman's altitude, or the camera's if the wingman is dead.
ALTITUDE* AltitudeOf(const Wingman& wingman);

ScreenFxCanvas& ScreenCanvas();
/// Tints the ground for `seconds`, or until the caller undoes `until`. In the first `fadeSeconds` of this time the tint fades in.
void TintGround(Changes& until, Color color, float fadeSeconds, float seconds);
/// Plays the effect's particles in the middle of the battle area until the caller undoes `until`. Particles are made for a battle
/// area 16 units high, and this scales them to the height at the current altitude.
void PlayOverBattleArea(Changes& until, SceneObject* effect);

} // namespace Vask
