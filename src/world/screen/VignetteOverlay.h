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
/// a reward. It has a canvas group. Times are seconds, lengths units of its canvas.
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

    int bloodFrameHeartbeats = 2;               // one of so many is slow
    float bloodFrameHeartRate = 1;              // up, and as long down
    float bloodFrameHeartSlowDownMod = 0.5f;
    float bloodFrameMinAlphaDefault = 0.25f;
    float bloodFrameMinAlphaHeartbeat = 0.5f;

    // Each path names a template with "Left" in its name, which has a twin with "Right". They enter from that side of their
    // holders: the first hangs on `aircraftRight`, the second on `aircraftLeft`.
    std::string aircaftAlliesObjectPath, aircraftAxisObjectPath;
    Ref<SceneObject> aircraftLeft, aircraftRight;
    float aircraftFrameCircleStart = 1.35f;     // their entry lasts so long
    float aircraftFrameCircleRadius = 1;
    float aircraftFrameCircleSpeed = 1;         // radians a second
    float aircraftReachCircleTime = 1;
    Vec2 aircraftLeftMoveDirection, aircraftRightMoveDirection;
    float aircraftMovementSpeed = 0;            // on their way out, by the frame
    float aircraftAcceleration = 0;

    /// Once a level.
    void InitializeVignettes();
    /// Nothing happens for a frame that the scene lacks.
    void StartVignette(VignetteType type);
    /// The frame of blood, in any colour.
    void StartVignetteFrame(Color vignetteFrameColor);
    /// They fade, and flames burn down.
    void StopVignettes();
    void StopFire();
    void ShowSpecialBackground(bool show);
    /// Their clouds fade for so long, and then they fly away.
    void FadeOutAircraft(float time);
    /// Waits, and shows the results of the level.
    Routine FadeOutResluts(float delay);

    /// Null when there is none.
    engine::ParticleSystem* GetVignetteFx(VignetteType type) const;
    SceneObject* GetVignetteObject(VignetteType type) const;

    void Tick() override;

private:
    struct Fade {
        Ref<engine::CanvasGroup> group;         // none while it does not run
        float from = 0, to = 0;
        float timer = 0;

        void Update(float step);
    };
    struct CirclingAircraft {
        Ref<engine::RectTransform> place;
        float reach = 1;                        // times the radius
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
