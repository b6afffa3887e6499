#pragma once

#include "engine/ui/PointerEvent.h"

#include <vector>

namespace engine {

/// Sends events to widgets when a pointer, which is a finger or the mouse, does something to them. Several fingers can be used at
/// once. The widget that got the Down event also gets the Up event, even if the finger has left it. A Click follows if the finger
/// is still over the widget that it pressed, and has not dragged a list in which the widget lies.
class Pointer {
public:
    /// Tells widgets what has happened since the last frame.
    static void Dispatch();
    static void Reset();

    /// Returns all objects that a pointer at this pixel could hit, the top-most first.
    static std::vector<SceneObject*> Raycast(Vec2 pixel);
    /// Returns only the top-most of these objects; null if there is none.
    static SceneObject* ObjectAt(Vec2 pixel);
    /// Whether this finger is on the screen or, for Touch::mouse, the left mouse button is down.
    static bool IsPressing(int pointerId);
    /// Whether any pointer is over the object or something below it.
    static bool IsOver(const SceneObject& object);

    /// Acts as if a finger that is down were lifted and put down again at the same place. The widget that it pressed gets Up, and
    /// Click if the finger is still over it. A widget that has appeared under the finger gets Down.
    static void PressAnew(int pointerId);
    /// Sends an event to `target` or, if it does not handle events of this kind, to its nearest parent that does. Returns false
    /// if there is none.
    static bool Send(SceneObject* target, const PointerEvent& event);
};

} // namespace engine
