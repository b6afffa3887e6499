#include "world/camera/CameraPatterns.h"

#include "core/constants/Camera.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "world/camera/CameraSystem.h"

#include <algorithm>
#include <cmath>

namespace Vask {

using engine::Lerp;

// Returns 1 for factors that would spoil the size of the view for good, such as 0.
static float UsableFactor(float factor) { return std::isfinite(factor) && factor > 0 ? factor : 1; }

bool CameraPattern::Start() {
    if (state != ModifierState::INACTIVE) return false;
    state = ModifierState::ACTIVE;
    OnStart();
    return true;
}

// ---- zoom

CameraZoom::CameraZoom(CameraSystem& cameraSystem, float finalZoomFactor, float zoomInDuration, float zoomStayDuration,
                       float zoomOutDuration, bool relativeZoom)
    : cameraSystem(&cameraSystem), finalZoomFactor(UsableFactor(finalZoomFactor)), zoomInDuration(std::max(0.0f, zoomInDuration)),
      zoomStayDuration(std::max(0.0f, zoomStayDuration)), zoomOutDuration(std::max(0.0f, zoomOutDuration)), relativeZoom(relativeZoom) {}

void CameraZoom::OnStart() {
    zooming = Zooming::ZOOM_IN;
    timer = 0;
    currentZoomFactor = 1;
    startZoomFactor = relativeZoom ? 1 : cameraSystem->currentZoomFactor;
}

// Ends a relative zoom when an absolute one runs, because the absolute zoom has replaced the relative zoom's factor. If the
// relative zoom took this factor back later, the view would get the wrong size.
void CameraZoom::Update(float deltaTime) {
    if (relativeZoom && cameraSystem->IsZoomingAbsolutely()) state = ModifierState::INACTIVE;
    if (state != ModifierState::ACTIVE) return;
    timer += deltaTime;
    if (zooming == Zooming::ZOOM_IN) {
        Apply(Between(startZoomFactor, finalZoomFactor, zoomInDuration));
        if (!HasPassed(zoomInDuration)) return;
        zooming = Zooming::ZOOM_STAY;
    }
    if (zooming == Zooming::ZOOM_STAY) {
        if (isSingleWayZoom) state = ModifierState::INACTIVE;
        if (isSingleWayZoom || !HasPassed(zoomStayDuration)) return;
        zooming = Zooming::ZOOM_OUT;
    }
    Apply(Between(finalZoomFactor, 1, zoomOutDuration));
    if (HasPassed(zoomOutDuration)) state = ModifierState::INACTIVE;
}

float CameraZoom::Between(float from, float to, float duration) const {
    return duration > 0 ? Lerp(from, to, cameraSystem->zoomEaseInOutCurve.Evaluate(timer / duration)) : to;
}

bool CameraZoom::HasPassed(float duration) {
    if (timer < duration) return false;
    timer -= duration;
    return true;
}

void CameraZoom::Apply(float factor) {
    cameraSystem->nextZoomFactor = relativeZoom ? cameraSystem->nextZoomFactor / currentZoomFactor * factor : factor;
    currentZoomFactor = factor;
}

// ---- shake

void CameraShake::Change(float newDuration, float newRadius, float newSpeed, float newEndingDuration) {
    duration = std::max(0.0f, newDuration);
    radius = newRadius;
    speed = std::max(0.0f, newSpeed);
    endingDuration = std::max(0.0f, newEndingDuration);
}

void CameraShake::OnStart() {
    timer = duration;
    currentDeviation = randomTarget = Vec2(0);
}

void CameraShake::Update(float deltaTime) {
    if (state == ModifierState::ACTIVE && timer <= 0) {
        state = endingDuration > 0 ? ModifierState::ENDING : ModifierState::INACTIVE;
        randomTarget = Vec2(0);
        if (state == ModifierState::INACTIVE) currentDeviation = Vec2(0);
    }
    if (state == ModifierState::INACTIVE) return;
    if (state == ModifierState::ACTIVE) {
        timer -= deltaTime;
        // Some units shake along with the view, which can decide who is hit. So this uses Random::Play, the random numbers that
        // are the same when a game is played again.
        if (engine::NearlyEqual(currentDeviation, randomTarget)) randomTarget = engine::Random::Play().OnCircle() * radius;
    }
    currentDeviation = engine::MoveTowards(currentDeviation, randomTarget, speed * deltaTime);
    if (state == ModifierState::ENDING && currentDeviation == Vec2(0)) state = ModifierState::INACTIVE;
}

// ---- hand-held camera

CameraFreeHand::CameraFreeHand(CameraSystem& cameraSystem, float duration, float shakeSpeed, float shakeStrength, bool zoomEnabled,
                               engine::Curve zoomCurve)
    : cameraSystem(&cameraSystem), nativeDuration(duration), duration(duration - SHIVER_FADING_DURATION), shiverSpeed(shakeSpeed),
      shiverStrength(shakeStrength), zoomEnabled(zoomEnabled), zoomCurve(std::move(zoomCurve)) {}

void CameraFreeHand::OnStart() {
    shiverFadingTimer = 0;
    currentDeviation = Vec2(0);
    zoomTimer = -1;
    if (zoomEnabled) Zoom(0);
}

void CameraFreeHand::Update(float deltaTime) {
    if (state == ModifierState::INACTIVE) return;
    totalTimer += deltaTime;
    if (state == ModifierState::ACTIVE) {
        if (zoomEnabled) Zoom(deltaTime);
        Shiver();
        if (totalTimer >= duration) state = ModifierState::ENDING;
        return;
    }
    shiverFadingTimer += deltaTime;
    shiverStrength = Lerp(shiverStrength, 0, shiverFadingTimer / SHIVER_FADING_DURATION);
    Shiver();
    if (currentDeviation == Vec2(0)) Stop();
}

void CameraFreeHand::Stop() {
    state = ModifierState::INACTIVE;
    currentDeviation = Vec2(0);
}

// Sets the shiver's offset, which grows with the view so that it looks equally strong at every altitude.
void CameraFreeHand::Shiver() {
    const float middleSize = GameConstants::Camera::MIDDLE * GameConstants::Camera::GAME_CAMERA_MAX_SIZE / 2;
    const float size = cameraSystem->gameCamera ? cameraSystem->gameCamera->size : middleSize;
    const float noiseTime = totalTimer * shiverSpeed;
    const Vec2 noise(engine::PerlinNoise(0, noiseTime), engine::PerlinNoise(0, noiseTime + 100));
    currentDeviation = (noise - 0.5f) * (shiverStrength * engine::Clamp01(totalTimer) * size / middleSize);
}

// Zooms to the curve's value at this moment, then waits until the curve has moved on from this value.
void CameraFreeHand::Zoom(float deltaTime) {
    zoomTimer -= deltaTime;
    if (zoomTimer > 0) return;
    constexpr float sameFor = 0.1f, sampleStep = 0.05f;
    const float magnification = zoomCurve.Evaluate(totalTimer);
    float next = totalTimer;
    while (next < nativeDuration && std::abs(zoomCurve.Evaluate(next) - magnification) <= sameFor) next += sampleStep;
    zoomTimer = std::max(totalTimer, std::min(next, nativeDuration)) - totalTimer;
    cameraSystem->AddZoomPattern(1 / UsableFactor(magnification), std::min(zoomTimer, ZOOM_TRANSITION_DURATION), false);
}

} // namespace Vask
