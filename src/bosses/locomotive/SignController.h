#pragma once

#include "audio/HeldSound.h"
#include "core/types/ComponentTypes.h"
#include "engine/base/Curve.h"

#include <optional>

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// A sign on the HUD that tells where an attack will come from: it pops in, blinks, and pops out.
class SignController : public Component {
public:
    enum class SignState : std::uint8_t { START, ONGOING, END, INACTIVE };

    engine::Curve popAnim = engine::Curve::Linear();    // the sign's scale while it pops in; runs backwards as it pops out
    Ref<SceneObject> highlightObject;
    Ref<SceneObject> pointerObject;                     // an arrow; at 0 degrees it points down

    SignState state = SignState::INACTIVE;
    Vec2 place{0};                                      // in the world, where the attack comes from, unless the sign is a decoy
    bool trainStart = false;                            // true from half a second before the blinking ends

    /// Starts the sign, or starts it anew. It blinks for a second at least.
    void ActivateSign(Vec2 pointingDirection, float displayDuration, float newPopDuration, std::optional<SoundFxLabel> label, float frequency);

    void Tick() override;

private:
    void Pop(float step);
    void End();

    float blinkingFrequency = 0;                        // blinks a second
    float blinkDuration = 0, popDuration = 0, timer = 0;
    std::optional<SoundFxLabel> soundLabel;
    HeldSound sound;
};

} // namespace Vask
