#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Curve.h"
#include "weapons/guns/HeldSound.h"

#include <optional>

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// A sign on the HUD that tells where an attack will come from: it pops in, blinks, and pops out.
class SignController : public Component {
public:
    enum class SignState : std::uint8_t { START, ONGOING, END, INACTIVE };

    engine::Curve popAnim = engine::Curve::Linear();    // its scale
    Ref<SceneObject> highlightObject;
    Ref<SceneObject> pointerObject;                     // drawn pointing down

    SignState state = SignState::INACTIVE;
    bool trainStart = false;                            // from shortly before the blinking ends

    /// It blinks for a second at least. One that is showing begins anew.
    void ActivateSign(Vec2 pointingDirection, float displayDuration, float newPopDuration, std::optional<SoundFxLabel> label, float frequency);
    /// It shows a place of the battle, at least so far from the HUD's edges, and goes along when the camera moves.
    void StandAt(Vec2 battlePlace, Vec2 edgeDistance);
    void MoveTo(Vec2 battlePlace) { place = battlePlace; }

    void Tick() override;

private:
    void FollowCamera();
    void Pop(float step);
    void End();

    Vec2 place{0}, edge{0};
    float blinkingFrequency = 0;                        // a second
    float blinkDuration = 0, popDuration = 0, timer = 0;
    std::optional<SoundFxLabel> soundLabel;
    HeldSound sound;
};

} // namespace Vask
