#pragma once

#include "core/types/EngineTypes.h"
#include "engine/base/Curve.h"

#include <memory>

namespace Vask {

class CameraSystem;

/// What moves the game camera for a while, on top of where it looks. The camera takes it off its list once it is INACTIVE.
class CameraPattern {
public:
    enum class ModifierState : std::uint8_t { INACTIVE, ACTIVE, ENDING };

    virtual ~CameraPattern() = default;

    ModifierState state = ModifierState::INACTIVE;

    /// False, and nothing happens, while it is running.
    bool Start();
    virtual void Update(float deltaTime) = 0;

protected:
    virtual void OnStart() = 0;
};

/// Widens the view (above 1) or narrows it, and brings it back unless it is a single way.
class CameraZoom final : public CameraPattern {
public:
    /// Seconds. A relative zoom multiplies with others, an absolute one overrides them.
    CameraZoom(CameraSystem& cameraSystem, float finalZoomFactor, float zoomInDuration, float zoomStayDuration, float zoomOutDuration,
               bool relativeZoom);

    bool isSingleWayZoom = false;

    void Update(float deltaTime) override;
    bool IsAbsolute() const { return !relativeZoom && state == ModifierState::ACTIVE; }

private:
    enum class Zooming : std::uint8_t { ZOOM_IN, ZOOM_STAY, ZOOM_OUT };

    void OnStart() override;
    void Apply(float factor);
    // Eased from one to the other; the other at once when there is no time.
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

/// Shoves the camera about within a radius. The map shakes with it.
class CameraShake final : public CameraPattern {
public:
    /// Seconds, units, units a second. Without an ending time it ends with a jerk, else it glides back.
    CameraShake(float duration, float radius, float speed, float endingDuration) { Change(duration, radius, speed, endingDuration); }

    void Change(float newDuration, float newRadius, float newSpeed, float newEndingDuration);
    void Update(float deltaTime) override;

    /// How far the camera is off because of it.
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

    /// Seconds; the shiver takes the last one to fade.
    CameraFreeHand(CameraSystem& cameraSystem, float duration, float shakeSpeed, float shakeStrength, bool zoomEnabled,
                   engine::Curve zoomCurve);

    void Update(float deltaTime) override;
    /// At once; its zoom goes on.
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
    float zoomTimer = -1;           // until the next step
    float shiverFadingTimer = 0;
    float totalTimer = 0;
};

} // namespace Vask
