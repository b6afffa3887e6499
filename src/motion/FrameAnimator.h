#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class Image;
class Sprite;
class SpriteRenderer;
}

namespace Vask {

/// Shows one sprite after the other, on a renderer or else on an image.
class FrameAnimator : public Component {
public:
    Ref<engine::SpriteRenderer> frameRenderer;
    Ref<engine::Image> frameImageRenderer;
    float framesPerSecond = 1;
    bool pingPong = false;                      // to the end and back
    std::vector<Ref<engine::Sprite>> animationSprites;
    bool onHold = false;                        // pauses the animation; set by other classes, such as Weapon

    /// Shows the first sprite.
    void Initialize();
    /// Advances the animation by so many seconds, but by one sprite at most.
    void SimulateAnimation(float simDelta);
    /// Begins the animation anew, but leaves the current sprite until the next change. `forceSpriteChange` changes it at once:
    /// to the first, or to the second if the first is shown.
    void ResetAnimation(bool forceSpriteChange);

    void OnCreate() override { Initialize(); }
    void Tick() override;

private:
    bool HasTarget() const { return frameRenderer || frameImageRenderer; }
    Ref<engine::Sprite> Shown() const;
    void Show(int index);
    void Advance();

    float animationTimer = 0;                   // seconds since the last change
    int currentFrameIndex = 0;
    bool backwards = false;
};

} // namespace Vask
