#pragma once

#include "engine/ui/PointerEvent.h"

#include <vector>

namespace engine {

/// Sends widgets what fingers and the mouse do. Several fingers work at once, each for itself. The widget that got the Down event
/// gets the Up event, wherever that happens. A Click follows if the finger is still over the widget that it pressed, and has not
/// dragged what lies behind it, such as a list.
class Pointer {
public:
    /// Tells widgets what has happened since the last frame.
    static void Dispatch();
    static void Reset();

    /// Returns all objects that catch pointers at a pixel, the top-most first.
    static std::vector<SceneObject*> Raycast(Vec2 pixel);
    /// Returns only the top-most of these objects; null if there is none.
    static SceneObject* ObjectAt(Vec2 pixel);
    /// Whether a finger, or the mouse with its button, is down.
    static bool IsPressing(int pointerId);
    /// Whether any pointer is over the object or something below it.
    static bool IsOver(const SceneObject& object);

    /// Lifts a finger that is down, and presses it again, on the widget that is below it now.
    static void PressAnew(int pointerId);
    /// Gives an event to the nearest handler of its kind, as if a pointer had caused it. False when there is none.
    static bool Send(SceneObject* target, const PointerEvent& event);
};

} // namespace engine
