#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/WorldTypes.h"

#include <string>
#include <vector>

namespace engine {
class CanvasGroup;
class ParticleSystem;
class RectTransform;
}

namespace Vask {

/// Frames around the picture: blood that beats like a heart, fire, aircraft that circle at both sides, and the stars of
/// a reward. Times are seconds, lengths are units of the canvas.
class VignetteOverlay : public Component {
public:
    struct VignetteObject {
        VignetteType vignetteType = VignetteType::BLOODFRAME;
        Ref<SceneObject> vignetteGameObject;
        Ref<engine::ParticleSystem> vignetteFx;
    };

    std::vector<VignetteObject> vignetteObjects;
    Ref<engine::CanvasGroup> specialBackground;
    Ref<SceneObject> flameFxHolder;

    int bloodFrameHeartbeats = 2;               // one of this many beats is slow
    float bloodFrameHeartRate = 1;              // seconds to brighten, and as many to fade
    float bloodFrameHeartSlowDownMod = 0.5f;
    float bloodFrameMinAlphaDefault = 0.25f;
    float bloodFrameMinAlphaHeartbeat = 0.5f;

    // Each path names the template for the left edge; the one for the right edge has "Right" in place of "Left".
    // The parents of their copies are named the other way round: `aircraftRight` is at the left edge.
    std::string aircaftAlliesObjectPath, aircraftAxisObjectPath;
    Ref<SceneObject> aircraftLeft, aircraftRight;
    float aircraftFrameCircleStart = 1.35f;     // seconds of their entry, before they circle
    float aircraftFrameCircleRadius = 1;
    float aircraftFrameCircleSpeed = 1;         // radians a second
    float aircraftReachCircleTime = 1;
    Vec2 aircraftLeftMoveDirection, aircraftRightMoveDirection;
    float aircraftMovementSpeed = 0;            // as they fly away: units a frame
    float aircraftAcceleration = 0;

    /// Called once per level.
    void InitializeVignettes();
    /// Does nothing if the scene lacks this frame.
    void StartVignette(VignetteType type);
    /// Starts the frame of blood in another colour.
    void StartVignetteFrame(Color vignetteFrameColor);
    /// Fades all frames out, and lets flames burn down.
    void StopVignettes();
    void StopFire();
    void ShowSpecialBackground(bool show);
    /// Fades the clouds of the aircraft within `time` seconds, then lets the aircraft fly away.
    void FadeOutAircraft(float time);
    /// Despite its name, opens the screen with the level's results, after `delay` seconds.
    Routine FadeOutResluts(float delay);

    /// Null when there is none.
    engine::ParticleSystem* GetVignetteFx(VignetteType type) const;
    SceneObject* GetVignetteObject(VignetteType type) const;

    void Tick() override;

private:
    struct Fade {
        Ref<engine::CanvasGroup> group;         // null while no fade runs
        float from = 0, to = 0;
        float timer = 0;

        void Update(float step);
    };
    struct CirclingAircraft {
        Ref<engine::RectTransform> place;
        float reach = 1;                        // factor on the radius
        Vec2 center;
    };

    void SwitchFramesOff();
    void AddAircraft(const std::string& path, SceneObject* holder);
    void SetEntryAnimated(bool animated) const;
    void UpdateCircling(float step);
    void UpdatePulse(float step);
    void StopPulse();
    Routine FadeClouds(float time);
    Routine FlyOut(float delay);

    Ref<engine::CanvasGroup> vignetteCanvasGroup;
    Fade overallFade, specialBackgroundFade;

    Ref<engine::CanvasGroup> bloodFrameCanvasGroup;
    bool showPulsatingFrame = false;
    bool isPulseRising = true;
    float pulsatingTimer = 0;
    float pulsatingTimerMod = 1;
    int simulatedHeartBeat = 0;

    std::vector<CirclingAircraft> aircraft;
    std::vector<Ref<engine::CanvasGroup>> aircraftCloudCanvasGroup;
    bool showAircraftCircling = false;
    bool initialPositionsSet = false;
    float aircraftCirclingTimer = 0;
    float aircraftCurrentRadius = 0;
};

} // namespace Vask
