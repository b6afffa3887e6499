#pragma once

#include "engine/base/Math.h"
#include "engine/object/Enum.h"
#include "engine/object/Ref.h"

namespace engine {

class SceneObject;

ENUM(PointerEventKind, Enter, Exit, Down, Up, Click, Drag, Scroll,
     Submit)        // never caused by a pointer; code can send it

/// What a pointer does to a widget. A pointer is a finger, or the mouse with its left button.
struct PointerEvent {
    PointerEventKind kind = PointerEventKind::Enter;
    int pointerId = 0;              // Touch::mouse, or the id of the finger
    Vec2 position;                  // pixels from the lower left corner
    Vec2 movement;                  // since the last frame
    Vec2 pressPosition;             // where the pointer went down
    float wheel = 0;                // notches, up is positive
    bool isDragging = false;        // the pointer has dragged something since it went down
    Ref<SceneObject> pressed;       // the object that gets this press's Up event; null if there is none
    Ref<SceneObject> hit;           // the object under the pointer now
};

/// A component that takes pointer events. An event goes to the object that was hit, or to its nearest parent with a handler for
/// it. Enter and Exit go to the object and all its parents.
class PointerHandler {
public:
    virtual ~PointerHandler() = default;
    virtual bool Handles(PointerEventKind kind) const = 0;
    virtual void OnPointer(const PointerEvent& event) = 0;
};

} // namespace engine
