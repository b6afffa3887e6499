/*
 * Fades one cloud's sprite between its own colour and full transparency. Two flags decide the
 * target, one set by density and one by the camera's altitude, and the cloud shows only if both
 * allow it. StartFading notes the current colour and registers the cloud with its CloudSpace,
 * which then calls UpdateCloud until that returns false. The target is worked out anew at each
 * update, so a flag that changes during a fade redirects it.
 */
#include "world/weather/CloudInstance.h"

#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/LayerManager.h"
#include "world/weather/CloudSpace.h"

namespace Vask {

FIELDS(CloudInstance, Component)

void CloudInstance::SetAlphaSizeRangeAndColor(Vec2 alpha, Vec2 size, Color color) {
    // The colour's own alpha scales the range: 0.4 to 0.8 with an alpha of 0.5 gives 0.2 to 0.4.
    // Randomize later picks the opacity from it.
    m_AlphaRange = alpha * color.a;
    m_SizeRange = size;
    m_VisibleColor = color;
}

void CloudInstance::Initialize(engine::Sprite* cloudSprite, CloudSpace* cloudSpace, ALTITUDE_ENUM at) {
    m_CloudSpace = cloudSpace;
    altitude = ALTITUDE::GetAltitudeFromEnum(at);
    m_SpriteRenderer = object->GetOrAdd<engine::SpriteRenderer>();
    m_SpriteRenderer->sprite = cloudSprite;
    Randomize();
    Show(invisible);
    // Draws the cloud below all that flies at its altitude, so that it never hides the battle.
    LayerManager::SetupBaseRenderers(*this, object);
    LayerManager::Sort(this, at == ALTITUDE_ENUM::HIGH ? SortingLayers::ALTITUDE_MIDDLE : SortingLayers::ALTITUDE_LOW, false);
}

void CloudInstance::SetVisibleColor(Color newColor) { m_VisibleColor = newColor.WithAlpha(m_VisibleColor.a); }

void CloudInstance::Randomize() {
    engine::Random& random = engine::Random::Looks();
    m_VisibleColor.a = random.Float(m_AlphaRange.x, m_AlphaRange.y);
    const float size = random.Float(m_SizeRange.x, m_SizeRange.y) / 100;
    object->SetLocalScale({random.Value() < 0.5f ? -size : size, size, size});
}

void CloudInstance::FadeIn(float duration, bool force, bool randomize) {
    if (std::exchange(m_IsVisible, true) && !force) return;
    if (randomize) Randomize();
    StartFading(duration);
}

void CloudInstance::FadeOut(float duration, bool force) {
    if (std::exchange(m_IsVisible, false) || force) StartFading(duration);
}

void CloudInstance::LayerChangeHide(float duration) {
    m_IsHidden = true;
    StartFading(duration);
}

void CloudInstance::LayerChangeShow(float duration, bool isVisible) {
    m_IsHidden = false;
    if (isVisible) FadeIn(duration, true, !m_SpriteRenderer->IsEnabled());      // a visible cloud would jump if randomized
    else FadeOut(duration, true);
}

void CloudInstance::StartFading(float duration) {
    m_StartColor = m_SpriteRenderer->color;
    m_FadingTimer = 0;
    m_FadingDuration = duration;
    // A cloud that is already fading is still registered, and a second entry would advance it
    // twice a frame; the new start colour and timer are enough. Between two transparent states
    // there is nothing to show.
    if (m_IsFading || (m_StartColor.a == 0 && TargetColor().a == 0)) return;
    m_IsFading = true;
    m_CloudSpace->StartUpdating(this);
}

bool CloudInstance::UpdateCloud() {
    m_FadingTimer += VaskTime::gameplayAndFX.deltaTime;
    // The last update shows the exact target. A duration of 0 ends here at once, so the division
    // below is not reached.
    m_IsFading = m_FadingTimer < m_FadingDuration;
    Show(m_IsFading ? engine::Lerp(m_StartColor, TargetColor(), m_FadingTimer / m_FadingDuration) : TargetColor());
    return m_IsFading;
}

void CloudInstance::Show(Color color) const {
    m_SpriteRenderer->color = color;
    m_SpriteRenderer->SetEnabled(color.a > 0);
}

} // namespace Vask
