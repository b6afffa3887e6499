#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/ui/PointerEvent.h"

namespace engine {
class Image;
}

namespace Vask {

/// Follows one finger over the whole screen, as far as no button lies above it.
class DirectTouchInput : public Component, public engine::PointerHandler {
public:
    Ref<engine::Image> InteractionArea;         // catches the finger, while it is wanted

    /// Once.
    void Initialize(SceneObject* playerTransform);
    /// The next finger has hold of this aircraft.
    void Follow(SceneObject* aircraft) { playerTransform = aircraft; }
    /// With relative positioning the finger has hold of the aircraft, wherever it goes down.
    void Activate(bool useRelativePositioning);
    void Deactivate() { ToggleActivity(false); }
    /// With relative positioning, a finger that comes down waits for this. From then on it keeps its hold, until it is lifted.
    void TakeHold();

    bool IsTouched() const { return active && inputID != none && hasHold; }
    /// Where in the world of the game camera the finger points, or the aircraft's point that it has hold of; 0 without one.
    Vec2 Input() const;

    bool Handles(engine::PointerEventKind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;

private:
    static constexpr int none = -666;

    void ToggleActivity(bool newActive);

    Ref<SceneObject> playerTransform;
    bool active = false;
    bool useRelativePositioning = false;
    int inputID = none;                         // of the finger that has hold, or waits
    bool hasHold = false;
    Vec2 fingerPosition{0};                     // pixels
    Vec2 relativePositionOffset{0};             // pixels from the finger to the aircraft, when it took hold
};

} // namespace Vask
