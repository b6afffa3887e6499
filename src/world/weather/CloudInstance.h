#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/WorldTypes.h"
#include "world/layers/IHaveRenderer.h"

namespace engine {
class Sprite;
class SpriteRenderer;
}

namespace Vask {

class CloudSpace;

/// One cloud. It is visible only while the camera is at its altitude and the clouds of its CloudSpace are dense enough. An
/// invisible cloud costs no time. Durations are seconds.
class CloudInstance : public Component, public IHaveRenderer {
public:
    /// Must be called before Initialize. Both ranges go from least to most. `alpha` is between 0 and 1, `size` in percent of the
    /// sprite's own size.
    void SetAlphaSizeRangeAndColor(Vec2 alpha, Vec2 size, Color color);
    void Initialize(engine::Sprite* cloudSprite, CloudSpace* cloudSpace, ALTITUDE_ENUM altitude);
    /// Sets the colour for the next fade. The opacity stays.
    void SetVisibleColor(Color newColor);
    /// Chooses the opacity, the size and the mirroring at random.
    void Randomize();

    // ---- when the density changes. A cloud that has already faded in or out does so again only with `force`.
    void FadeIn(float duration, bool force, bool randomize);
    void FadeOut(float duration, bool force);
    // ---- when the camera changes its altitude
    void LayerChangeHide(float duration);
    /// `isVisible` tells whether the clouds are dense enough for this one to appear.
    void LayerChangeShow(float duration, bool isVisible);

    /// Advances the fade by a frame. Returns false once it is over.
    bool UpdateCloud();

    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }
    SortingKind GetSortingKind() const override { return SortingKind::CLOUD; }

private:
    static constexpr Color invisible{1, 1, 1, 0};

    void StartFading(float duration);
    Color TargetColor() const { return m_IsVisible && !m_IsHidden ? m_VisibleColor : invisible; }
    void Show(Color color) const;

    Ref<CloudSpace> m_CloudSpace;
    Ref<engine::SpriteRenderer> m_SpriteRenderer;
    ALTITUDE* altitude = nullptr;
    Vec2 m_AlphaRange{1}, m_SizeRange{1};
    Color m_VisibleColor;
    bool m_IsVisible = false;
    bool m_IsHidden = false;

    bool m_IsFading = false;
    Color m_StartColor;
    float m_FadingTimer = 0;
    float m_FadingDuration = 0;
};

} // namespace Vask
