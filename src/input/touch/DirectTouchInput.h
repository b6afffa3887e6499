#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/ui/PointerEvent.h"

namespace engine {
class Image;
}

namespace Vask {

/// Follows one finger anywhere on the screen, except on buttons.
class DirectTouchInput : public Component, public engine::PointerHandler {
public:
    Ref<engine::Image> InteractionArea;         // catches the finger while this way to steer is active

    /// Only the first call does anything.
    void Initialize(SceneObject* playerTransform);
    /// Sets the aircraft that the next finger takes hold of.
    void Follow(SceneObject* aircraft) { playerTransform = aircraft; }
    /// With relative positioning, the aircraft keeps its distance from the finger, wherever the finger goes down.
    void Activate(bool useRelativePositioning);
    void Deactivate() { ToggleActivity(false); }
    /// With relative positioning, a finger that has gone down only steers after this call. Then it steers until it is lifted.
    void TakeHold();

    bool IsTouched() const { return active && inputID != none && hasHold; }
    /// Returns the place in the world to which the finger steers the aircraft. Zero without a finger.
    Vec2 Input() const;

    bool Handles(engine::PointerEventKind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;

private:
    static constexpr int none = -666;

    void ToggleActivity(bool newActive);

    Ref<SceneObject> playerTransform;
    bool active = false;
    bool useRelativePositioning = false;
    int inputID = none;                         // the finger that steers, or waits until it may
    bool hasHold = false;
    Vec2 fingerPosition{0};                     // pixels
    Vec2 relativePositionOffset{0};             // pixels from the finger to the aircraft, when it took hold
};

} // namespace Vask
