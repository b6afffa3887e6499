/*
 * Blends the overlay's colour from a start to a target and keeps the overlay centred on the
 * camera. FadeToColor only sets up the fade; Tick advances it until the shown colour equals the
 * target.
 */
#include "world/screen/GameplayScreenFxOverlay.h"

#include "core/time/VaskTime.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace Vask {

FIELDS(GameplayScreenFxOverlay, Component, anchoredCamera, overlay)

void GameplayScreenFxOverlay::OnCreate() { startColor = targetColor = overlay->color; }

void GameplayScreenFxOverlay::FadeToColor(Color newColor, float seconds) {
    // With the colour set here, start and target become equal, so Tick has nothing left to blend.
    if (seconds <= 0) overlay->color = newColor;
    // A fade that interrupts another starts from the colour on screen, so nothing jumps.
    startColor = overlay->color;
    targetColor = newColor;
    timer = 0;
    changeDuration = seconds;
}

void GameplayScreenFxOverlay::Tick() {
    if (anchoredCamera) object->SetPosition(Vec3(Vec2(anchoredCamera->Position()), 0));
    if (overlay->color == targetColor) return;
    timer += VaskTime::gameplayAndFX.deltaTime;
    overlay->color = timer < changeDuration ? engine::Lerp(startColor, targetColor, timer / changeDuration) : targetColor;
}

} // namespace Vask
