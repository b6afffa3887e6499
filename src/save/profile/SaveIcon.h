#pragma once

#include "core/Singleton.h"
#include "core/types/EngineTypes.h"

namespace engine { class Image; }

namespace Vask {

/// Two rings that turn about a picture and pulse while the profile is being saved.
class SaveIcon : public Singleton<SaveIcon> {
public:
    Ref<engine::Image> imgCentre;
    Ref<engine::Image> imgRingInner;
    Ref<engine::Image> imgRingOuter;
    Ref<engine::SceneObject> saveIcon;          // the parent of the three images
    float ringRPS = 90;                         // degrees a second; the rings turn in opposite directions
    float fadeInSpeed = 0.5f;                   // seconds that each fade takes; a pulse is a fade down and one up
    // The picture and the rings pulse between these opacities.
    float fadeMaxCenterValue = 1;
    float fadeMinCenterValue = 0.5f;
    float fadeMaxInnerValue = 1;
    float fadeMinInnerValue = 0.5f;
    float fadeMaxOuterValue = 1;
    float fadeMinOuterValue = 0.5f;
    float minTime = 1;                          // seconds for which the icon is shown at least, before it fades out

    /// Shows the icon until StopAnimation, but for `minTime` at least.
    void StartAnimation();
    void StopAnimation() { requestStop = true; }

    void OnCreate() override;

private:
    enum Strength { Hidden, Least, Most };

    engine::Routine Animate();
    engine::Routine Fade(Strength from, Strength to);
    void Show(Strength from, Strength to, float part);
    void Place() const;

    bool requestStop = false;
    bool isWanted = false;                      // a save has begun since the icon last began to fade out
    float timer = 0;                            // seconds shown
    engine::RoutineHandle animation;
};

} // namespace Vask
