#pragma once

#include "engine/ui/PointerEvent.h"

#include <vector>

namespace engine {

/// Fingers and the mouse on the interface. Several work at once, each for itself. What got the down gets the up,
/// wherever that happens; a click comes after it, if both hit the same.
class Pointer {
public:
    /// Tells widgets what has happened since the last frame.
    static void Dispatch();
    static void Reset();

    /// All that catches pointers at a pixel, the top-most first.
    static std::vector<SceneObject*> Raycast(Vec2 pixel);
    /// The top-most one; null for none.
    static SceneObject* ObjectAt(Vec2 pixel);
    /// Whether a finger, or the mouse with its button, is down.
    static bool IsPressing(int pointerId);
    /// Whether any pointer is over the object or something below it.
    static bool IsOver(const SceneObject& object);

    /// A finger that is down lets go of what it holds, and takes what is below it now.
    static void PressAnew(int pointerId);
    /// Gives an event to the nearest handler of its kind, as if a pointer had caused it. False when there is none.
    static bool Send(SceneObject* target, const PointerEvent& event);
};

} // namespace engine
