/*
 * Plays a list of sprites by time. Tick passes the frame's seconds to SimulateAnimation, which
 * waits until the current sprite has had its share, lets Advance choose the next index and has
 * Show display it. Show and Shown check neither target nor index, so their callers do.
 */
#include "motion/FrameAnimator.h"

#include "core/time/VaskTime.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/Image.h"

namespace Vask {

FIELDS(FrameAnimator, Component, frameRenderer, frameImageRenderer, framesPerSecond, pingPong, animationSprites, onHold)

void FrameAnimator::Initialize() {
    if (HasTarget() && !animationSprites.empty()) Show(0);
}

void FrameAnimator::Tick() { SimulateAnimation(VaskTime::gameplayAndFX.deltaTime); }

void FrameAnimator::SimulateAnimation(float simDelta) {
    if (onHold || !HasTarget() || animationSprites.empty()) return;
    // At 10 sprites a second this waits until 0.1 seconds are counted. The change comes with the
    // call after that, whose own time is not counted.
    if (animationTimer * framesPerSecond < 1) {
        animationTimer += simDelta;
        return;
    }
    animationTimer = 0;
    Advance();
    Show(currentFrameIndex);
}

void FrameAnimator::Advance() {
    const int count = int(animationSprites.size());
    currentFrameIndex += backwards ? -1 : 1;
    if (currentFrameIndex >= 0 && currentFrameIndex < count) return;
    // With 4 sprites, ping-pong gives 0 1 2 3 2 1 0 1.
    if (pingPong) backwards = !backwards;
    // A ping-pong animation does not repeat its first or last sprite when it turns.
    currentFrameIndex = !pingPong || count == 1 ? 0 : backwards ? count - 2 : 1;
}

void FrameAnimator::ResetAnimation(bool forceSpriteChange) {
    animationTimer = 0;
    currentFrameIndex = 0;
    if (!forceSpriteChange || !HasTarget() || animationSprites.size() < 2) return;
    if (Shown() == animationSprites[0]) currentFrameIndex = 1;
    Show(currentFrameIndex);
}

Ref<engine::Sprite> FrameAnimator::Shown() const { return frameRenderer ? frameRenderer->sprite : frameImageRenderer->sprite; }

void FrameAnimator::Show(int index) {
    const Ref<engine::Sprite>& sprite = animationSprites[std::size_t(index)];
    if (frameRenderer) frameRenderer->sprite = sprite;
    else frameImageRenderer->sprite = sprite;
}

} // namespace Vask
