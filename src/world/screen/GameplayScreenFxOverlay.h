#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class SpriteRenderer; }

namespace Vask {

/// A colour over the playfield. Its fades slow down and pause with the battle.
class GameplayScreenFxOverlay : public Component {
public:
    Ref<SceneObject> anchoredCamera;            // the overlay moves with this camera
    Ref<engine::SpriteRenderer> overlay;

    /// `changeDuration` is in seconds. With 0 or less the colour changes at once.
    void FadeToColor(Color newColor, float changeDuration);
    void FadeToAlpha(float newAlpha, float changeDuration) { FadeToColor(targetColor.WithAlpha(newAlpha), changeDuration); }

    void OnCreate() override;
    void Tick() override;

private:
    Color startColor, targetColor;
    float timer = 0;
    float changeDuration = 0;
};

} // namespace Vask
