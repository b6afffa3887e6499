#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/ui/PointerEvent.h"

namespace engine {
class Image;
}

namespace Vask {

/// Lets players steer an aircraft with one finger, which may touch the screen anywhere except on buttons.
class DirectTouchInput : public Component, public engine::PointerHandler {
public:
    Ref<engine::Image> InteractionArea;         // receives touches between Activate and Deactivate

    /// Only the first call does anything.
    void Initialize(SceneObject* playerTransform);
    /// Sets the aircraft that the finger steers. A finger that steers already leads this aircraft to the place where it led
    /// the former one.
    void Follow(SceneObject* aircraft) { playerTransform = aircraft; }
    /// With relative positioning, the aircraft moves as the finger moves, and keeps the distance that it had from the finger at
    /// first. Otherwise it flies to the finger itself.
    void Activate(bool useRelativePositioning);
    void Deactivate() { ToggleActivity(false); }
    /// Called in every frame in which the player controls the aircraft. With relative positioning, a finger on the screen steers
    /// only after this call, and then until it is lifted.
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
