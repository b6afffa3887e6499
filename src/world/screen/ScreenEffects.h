#pragma once

#include "core/Singleton.h"

#include <string_view>

namespace engine {
class Camera;
class Canvas;
class CanvasGroup;
class Image;
class RectTransform;
class Text;
}

namespace Vask {

class BitmapFontLabel;
class CinematicBarsController;
class CountdownMessage;
class CrackedGlass;
class FadeOverlay;
class LabelOverlay;
class MissionResultsEffect;
class ScreenFxCanvas;
class VignetteOverlay;

/// Gives access to all that is drawn over the picture of a level. It draws two things itself: a warning text that blinks, and the
/// skull that appears when a player dies.
class ScreenEffects : public Singleton<ScreenEffects> {
public:
    Ref<FadeOverlay> fadeOverlay;
    Ref<LabelOverlay> labelOverlay;
    Ref<CountdownMessage> countdownMessage;
    Ref<CinematicBarsController> cinematicBars;
    Ref<VignetteOverlay> vignetteOverlay;
    Ref<CrackedGlass> crackedGlass;
    Ref<ScreenFxCanvas> backgroundFx;
    Ref<MissionResultsEffect> missionResultsFx;
    Ref<SceneObject> backgroundSplash;
    Ref<engine::Image> deathSkull;
    Ref<engine::Text> warningMessage;               // a parent has the canvas group that fades it
    Ref<BitmapFontLabel> warningMessageBitmapFont;
    Ref<engine::Canvas> endScreenFxCanvas;          // for particles between the battle and the interface
    Ref<engine::Camera> uiFxCamera;                 // draws `endScreenFxCanvas`
    Ref<engine::RectTransform> canvasRectTransform;

    /// Called once per level.
    void Initialize();

    /// Shows a warning that blinks for `duration` seconds, with a line of symbols below it. `blinkingRate` goes from 0.1, a
    /// second on and a second off, to 1, a tenth of a second each. A fade adds 0.75 s to each blink. Replaces another warning
    /// only with `overwrite`.
    void ShowWarningMessage(std::string_view messageText, std::string_view messageBitmapText, float duration, float blinkingRate,
                            bool useFadeForBlink, bool overwrite, bool scaleUpAndDown);
    /// Hides the warning at once, or after the current blink.
    void HideWarningMessage(bool instant);
    void UpdateWarningMessageBlinking(float newRate);
    bool IsWarningShown() const { return warningMessageActive; }
    /// Whether a warning, the stamp with the mission's result or a title fills the middle of the picture. Smaller texts wait
    /// until it is gone.
    bool IsTitleShown() const;

    void ShowDeathSkull();
    /// Shows or hides the picture behind the screens that end a level. It covers the map.
    void ShowBackgroundSplash(bool show);

    /// The screen size in pixels that the interface was made for. GetScaleFactor divides it by the real size.
    Vec2 GetReferenceResolution() const;
    Vec2 GetScaleFactor() const;

    void UpdateMe() override;

private:
    enum class Blink : std::uint8_t { BEGIN, APPEAR, SETTLE, SHOWN, VANISH, PAUSE };

    bool IsStampShown() const;
    void UpdateWarning();
    void GoOnTo(Blink next);
    void DrawWarning(float alpha, float scale) const;
    void UpdateDeathSkull();
    void DrawDeathSkull(float alpha, float scale) const;

    Ref<engine::CanvasGroup> warningMessageCanvasGroup;
    Vec3 warningMessageDefaultScale{1};
    bool warningMessageActive = false;
    Blink warningMessageState = Blink::BEGIN;
    float warningMessageTimer = 0;
    float warningMessageDuration = 1;
    float warningMessageBlinkingTimer = 0;          // in this state
    float warningMessageBlinkingRate = 1;
    bool warningMessageFadeWhileBlinking = true;
    bool warningMessageScale = false;

    Vec3 deathSkullDefaultScale{1};
    Color deathSkullDefaultColor;
    bool showDeathSkull = false;
    float deathSkullTimer = 0;
};

} // namespace Vask
