#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class SpriteRenderer;
}

namespace Vask {

/// A blinking arrow beside its parent object. The arrow points to the leader, and bobs in that direction. Its picture
/// points down. The template is Prefabs/UI/LeaderArrow.
class ArrowRotator : public Component {
public:
    static constexpr float START_BLINKING_RATE = 0.5f;      // seconds that each fade takes

    Ref<SceneObject> targetTransform;
    Ref<engine::SpriteRenderer> myRenderer;                 // the part that blinks
    bool blink = true;
    Color invisibleColor{1, 1, 1, 0}, visibleColor{1, 1, 1, 1};
    Vec3 offLocalPos{0, -0.8f, 0};                          // the arrow's local position after Restart

    void Initialize();
    void Restart();
    /// Sets how fast the arrow blinks: at 0 as slowly as after Restart, at 1 fastest.
    void IncreaseBlinkingRate(float percentageValue);
    /// A paused arrow cannot be seen.
    void PauseArrow(bool pause);
    bool GetIsPaused() const { return isPaused; }

    void Tick() override;

private:
    void Blink(float step);

    std::vector<Ref<engine::SpriteRenderer>> objectSpriteRenderers;
    float blinkingRate = START_BLINKING_RATE;
    float blinkingTimer = 0;
    bool fadeIn = true;
    bool arrowIsMoving = false;
    float arrowMovementTimer = 0;
    bool isPaused = false;
};

} // namespace Vask
