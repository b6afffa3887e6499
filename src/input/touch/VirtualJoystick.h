#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/ui/PointerEvent.h"

#include <vector>

namespace engine {
class Image;
class RectTransform;
}

namespace Vask {

/// A joystick on the touch screen. It appears under a finger that touches `InteractionArea`, and fades out when the finger is
/// lifted. A finger that goes down while players may not steer gets the joystick as soon as they may. A fixed joystick stays in
/// its place, and has to be grabbed there.
class VirtualJoystick : public Component, public engine::PointerHandler {
public:
    Ref<SceneObject> InteractionArea;                           // receives the touches; a child of this object
    Ref<engine::RectTransform> MyRectTransform;                 // the stick's base; a finger at its rim is full deflection
    Ref<engine::RectTransform> Joystick;                        // its knob, a child of the base
    std::vector<Ref<engine::Image>> VisualRepresentation;       // images that fade with the joystick
    float StickDeltaAngle = 45;                                 // degrees by which the knob tilts in depth at full deflection
    float FadingDuration = 0.333f;                              // seconds; at once when 0
    float scaleFactorBig = 1.333f;
    bool UseSteepAcceleration = false;                          // lets small movements of the knob steer more finely
    float InputAccelerationFactor = 1;

    /// Only the first call does anything.
    void Initialize();
    void ActivateAutoRepositionJoystick(bool bigJoystick);
    /// Activates the fixed joystick. It fades in, or appears at once if `instant` is set.
    void ActivateNormalJoystick(bool instant);
    /// Switches the joystick off. It fades out, or vanishes at once if `instant` is set.
    void DeactivateJoystick(bool instant);
    /// Continues a fade, and lets a waiting finger take hold. Called once a frame.
    void UpdateMe(float deltaTime);
    void ToggleInteractability(bool interactionAllowed);
    void ToggleVisibility(bool visible) { SetVisibility(visible ? 1 : 0); }

    bool IsVisible() const { return visibility > 0; }
    bool IsTouched() const { return isHeld; }
    /// Returns the direction in which the stick is pushed. The length is 0 in the middle and 1 at full deflection.
    Vec2 JoystickDeviation() const { return deviation; }

    bool Handles(engine::PointerEventKind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;

private:
    static constexpr int none = -666;

    static bool IsBlocked();
    bool LandsOnBase(Vec2 place);
    void FollowFinger();
    bool TakeHold();
    void ComeToFinger();
    void Deflect();
    void LetGo();
    void ForgetFinger();
    void SetVisibility(float newVisibility);

    bool isInitialized = false;
    bool isFixed = false;
    int inputID = none;                                         // the finger that holds the knob, or waits until it may
    bool isHeld = false;
    Vec2 finger{0};                                             // pixels
    // From the middle of a fixed joystick to where the finger grabbed the knob; 0 if the finger landed beside the knob.
    Vec2 grip{0};
    Vec2 deviation{0};
    float visibility = 0;
    Vec3 defaultSize{1};                                        // the base's scale
};

} // namespace Vask
