#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/ui/PointerEvent.h"

#include <vector>

namespace engine {
class Image;
class RectTransform;
}

namespace Vask {

/// A stick on the screen. It is not seen until a finger goes down, anywhere; then it comes up below it, and goes when the
/// finger does. A finger that comes while it cannot be held waits, and takes hold as soon as it can. A fixed one stays
/// where it is, and is grabbed there.
class VirtualJoystick : public Component, public engine::PointerHandler {
public:
    Ref<SceneObject> InteractionArea;                           // catches fingers; hangs below this object
    Ref<engine::RectTransform> MyRectTransform;                 // the stick's base, whose rim is full deflection
    Ref<engine::RectTransform> Joystick;                        // its knob, below the base
    std::vector<Ref<engine::Image>> VisualRepresentation;       // fade with it
    float StickDeltaAngle = 45;                                 // degrees that the knob leans at full deflection
    float FadingDuration = 0.333f;                              // seconds; at once when 0
    float scaleFactorBig = 1.333f;
    bool UseSteepAcceleration = false;                          // fine around the middle, coarse at the rim
    float InputAccelerationFactor = 1;

    /// Once.
    void Initialize();
    void ActivateAutoRepositionJoystick(bool bigJoystick);
    /// The fixed one. Unless instant it fades in.
    void ActivateNormalJoystick(bool instant);
    /// Unless instant it still fades out.
    void DeactivateJoystick(bool instant);
    /// Goes on fading, and gives itself to a finger that waits.
    void UpdateMe(float deltaTime);
    void ToggleInteractability(bool interactionAllowed);
    void ToggleVisibility(bool visible) { SetVisibility(visible ? 1 : 0); }

    bool IsVisible() const { return visibility > 0; }
    bool IsTouched() const { return isHeld; }
    /// No longer than 1.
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
    int inputID = none;                                         // of the finger that holds it, or waits
    bool isHeld = false;
    Vec2 finger{0};                                             // pixels
    Vec2 grip{0};                                               // where the finger took hold of a fixed knob; it counts from there
    Vec2 deviation{0};
    float visibility = 0;
    Vec3 defaultSize{1};                                        // the base's scale
};

} // namespace Vask
