#pragma once

#include "core/types/ComponentTypes.h"
#include "world/layers/IHaveRenderer.h"

#include <vector>

namespace Vask {

/// An icon that pops up over a unit, rises and fades. Skills also use it for their full-screen picture, which grows in the middle
/// of the battle area and fades there.
class TemporaryEffectDisplay : public Component, public IHaveRenderer {
public:
    struct Display {
        Vec3 targetLocation{0};                 // the icon's place in the world; zero: it follows the anchor
        float fixedDisplayDuration = 1;         // seconds in which it grows
        float fadeOutDuration = 1;              // seconds
        float initialFadeValue = 1;             // alpha while it grows
        float defaultFadeValue = 1;             // alpha from which it fades
        float floatingSpeed = 0;                // units a second, upwards
        float scale = 1;
    };

    /// Shows the icon on `newAnchor`. Does nothing while it still shows.
    void StartDisplaying(SceneObject* newAnchor, const Display& newDisplay);
    /// Hides the icon at once.
    void ResetEverything();

    void OnCreate() override;
    void Tick() override;

    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }

private:
    enum class DisplayState : std::uint8_t { INACTIVE, FIXED, FADE_OUT };

    void SetAlpha(float alpha);

    DisplayState state = DisplayState::INACTIVE;
    Display display;
    Ref<SceneObject> anchor;
    Vec3 targetSize{1};
    float timer = 0;
    float movementTimer = 0;
    ALTITUDE* altitude = nullptr;
};

} // namespace Vask
