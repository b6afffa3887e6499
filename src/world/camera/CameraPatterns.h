#pragma once

#include "core/types/EngineTypes.h"
#include "engine/base/Curve.h"

#include <memory>

namespace Vask {

class CameraSystem;

/// A zoom or shake that changes the view for a while, wherever the camera looks. CameraSystem drops it once it is INACTIVE.
class CameraPattern {
public:
    enum class ModifierState : std::uint8_t { INACTIVE, ACTIVE, ENDING };

    virtual ~CameraPattern() = default;

    ModifierState state = ModifierState::INACTIVE;

    /// Does nothing and returns false while the pattern is running.
    bool Start();
    virtual void Update(float deltaTime) = 0;

protected:
    virtual void OnStart() = 0;
};

/// Widens the view (factor above 1) or narrows it (below 1), then brings it back, unless `isSingleWayZoom`.
class CameraZoom final : public CameraPattern {
public:
    /// Durations are seconds. The factors of relative zooms multiply with each other. An absolute zoom sets the view's factor
    /// itself, and ends all relative ones. It goes back to a factor of 1, not to the factor before it.
    CameraZoom(CameraSystem& cameraSystem, float finalZoomFactor, float zoomInDuration, float zoomStayDuration, float zoomOutDuration,
               bool relativeZoom);

    bool isSingleWayZoom = false;

    void Update(float deltaTime) override;
    bool IsAbsolute() const { return !relativeZoom && state == ModifierState::ACTIVE; }

private:
    enum class Zooming : std::uint8_t { ZOOM_IN, ZOOM_STAY, ZOOM_OUT };

    void OnStart() override;
    void Apply(float factor);
    // Returns the factor for this moment of a smooth change from `from` to `to`. Returns `to` if `duration` is 0.
    float Between(float from, float to, float duration) const;
    bool HasPassed(float duration);

    Ref<CameraSystem> cameraSystem;
    float finalZoomFactor;
    float zoomInDuration;
    float zoomStayDuration;
    float zoomOutDuration;
    bool relativeZoom;
    Zooming zooming = Zooming::ZOOM_IN;
    float timer = 0;
    float startZoomFactor = 1;
    float currentZoomFactor = 1;
};

/// Shoves the camera about within a radius, and the map's own camera with it, so that both the aircraft and the map shake.
class CameraShake final : public CameraPattern {
public:
    /// `radius` is in units, `speed` in units a second, `duration` in seconds. At the end the camera jumps back if
    /// `endingDuration` is 0, otherwise it glides back at `speed`.
    CameraShake(float duration, float radius, float speed, float endingDuration) { Change(duration, radius, speed, endingDuration); }

    void Change(float newDuration, float newRadius, float newSpeed, float newEndingDuration);
    void Update(float deltaTime) override;

    /// The shake's part of the camera's position, in units.
    Vec2 currentDeviation{0};

private:
    void OnStart() override;

    float duration = 0;
    float radius = 0;
    float speed = 0;
    float endingDuration = 0;
    float timer = 0;
    Vec2 randomTarget{0};
};

/// A camera held by hand: it shivers, and zooms in steps as a curve says (2 shows everything at twice the size).
class CameraFreeHand final : public CameraPattern {
public:
    static constexpr float ZOOM_TRANSITION_DURATION = 0.5f;
    static constexpr float SHIVER_FADING_DURATION = 1;

    /// Lasts `duration` seconds; the shiver fades during the last one.
    CameraFreeHand(CameraSystem& cameraSystem, float duration, float shakeSpeed, float shakeStrength, bool zoomEnabled,
                   engine::Curve zoomCurve);

    void Update(float deltaTime) override;
    /// Stops the shiver at once; a zoom that has begun goes on.
    void Stop();

    Vec2 currentDeviation{0};

private:
    void OnStart() override;
    void Shiver();
    void Zoom(float deltaTime);

    Ref<CameraSystem> cameraSystem;
    float nativeDuration;
    float duration;
    float shiverSpeed;
    float shiverStrength;
    bool zoomEnabled;
    engine::Curve zoomCurve;
    float zoomTimer = -1;           // seconds until the next zoom, which starts at 0 or below
    float shiverFadingTimer = 0;
    float totalTimer = 0;
};

} // namespace Vask
