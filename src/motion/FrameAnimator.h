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
    bool onHold = false;                        // its owner has stopped it

    /// Shows the first sprite.
    void Initialize();
    /// One step of this length, whatever the game's time does.
    void SimulateAnimation(float simDelta);
    /// From the beginning. When that is what it shows, the second sprite comes, so that everybody sees the restart.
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
