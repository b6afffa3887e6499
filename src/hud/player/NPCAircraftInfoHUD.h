#pragma once

#include "core/types/ComponentTypes.h"
#include "hud/player/DamageTrail.h"

namespace engine {
class CanvasGroup;
class Image;
}

namespace Vask {

class HealthHandler;
class VaskModularUnit;

/// A health bar beside a unit on the screen, such as a wingman, a boss's weak spot or a target of the mission. The bar shows for
/// a while after every change of the unit's health.
class NPCAircraftInfoHUD : public Component {
public:
    Ref<engine::Image> healthBar, damageBar;            // what is left, and behind it what was just lost
    Ref<engine::CanvasGroup> canvasGroup;

    /// Adds a health bar to the HUD.
    static NPCAircraftInfoHUD* Make();
    /// Lets the bar follow `visibleReference`, or the unit if that is null, at a distance of `barOffset` canvas units.
    /// `sizeFactor` multiplies the bar's usual size. The unit must have a HealthHandler. After a change the bar shows for
    /// `tempShowDur` seconds, or if that is 0, as long as the unit is damaged.
    void SetupDisplay(VaskModularUnit& vaskUnit, Vec2 barOffset, float sizeFactor, float tempShowDur, SceneObject* visibleReference);
    void UpdateHealth();

    /// Keeps the bar visible after more calls with true than with false, and hidden after more with false. When the unit dies,
    /// the calls with true no longer count.
    void ForceVisibility(bool forced) { forcedVisibility += forced ? 1 : -1; }
    void ResetForcedVisibility() { forcedVisibility = 0; }
    /// Hides the bar, whatever ForceVisibility says.
    void SetForcedInvisibility(bool invisibility) { forcedInvisibility = invisibility; }

    void LateTick() override;

private:
    bool ShowsNow();
    void FollowUnit();

    Ref<VaskModularUnit> unitReference;
    Ref<HealthHandler> unitHealthHandler;
    Ref<SceneObject> visibleTransform;
    Vec2 offset;
    float scaleFactor = 1;
    DamageTrail damage;
    bool tempShow = true;
    float tempShowTimer = 0;
    float tempShowDuration = 0;                         // seconds
    int forcedVisibility = 0;
    bool forcedInvisibility = false;
};

} // namespace Vask
