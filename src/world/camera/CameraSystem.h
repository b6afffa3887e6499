#pragma once

#include "core/Singleton.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Bounds.h"
#include "engine/base/Curve.h"
#include "engine/object/Event.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraPatterns.h"
#include "world/camera/TemporaryRelativeModification.h"

#include <memory>
#include <vector>

namespace engine {
class BlurEffect;
class Camera;
class ColorFringeEffect;
class GreyscaleEffect;
}

namespace Vask {

class BattleArea;

/// The camera that shows the battle. Late in every frame it follows its focus target, fits the view to the players' altitude
/// and scrolls the map below. Durations are real seconds, even in slow motion; a pause stops them.
class CameraSystem : public Singleton<CameraSystem> {
public:
    enum class FocusState : std::uint8_t { FOCUS_MOVE, FOCUS_FOLLOW };

    // ---- the scene
    Ref<engine::Camera> gameCamera;
    Ref<SceneObject> BattleAreaFocusAnchor;     // the focus target when there is no other
    std::vector<Ref<SceneObject>> adjustWithHorizontalLayerChange;      // moved by SetAltitudeTargetPosition
    engine::Curve focusEaseInOutCurve = engine::Curve::EaseInOut();
    engine::Curve zoomEaseInOutCurve = engine::Curve::EaseInOut();
    /// On tablets, the view pans when the leader is farther from its middle than this fraction of half its width. At lower
    /// altitudes the fraction is smaller: it is multiplied by ALTITUDE::scaleFactor.
    float FocusDeadZone = 0.5f;
    float DistanceToFocusMovementFactor = 1;    // on tablets: how fast the view pans after the leader

    Ref<engine::Camera> backgroundCamera;       // draws the map

    /// Called once per level.
    void Initialize();

    // ---- altitude
    ALTITUDE* currentAltitude = &ALTITUDE::HIGH;        // of the players; during a change still the former one
    ALTITUDE* targetAltitude = &ALTITUDE::HIGH;
    engine::Event<ALTITUDE*, float> onLayerChange;      // a change begins: the new altitude, and the duration asked for

    void ChangeGameCameraAltitude(ALTITUDE* newAltitude, float duration);
    bool IsChangingAltitude() const { return currentAltitude != targetAltitude || changeState != ALTITUDE_CHANGE_STATE::NONE; }
    /// Moves the playfield to a side of the map.
    void SetAltitudeTargetPosition(HorizontalPosition position, float duration);

    // ---- what is seen, as of the end of the last frame
    Vec3 currentCameraPosition;
    engine::Bounds gameCameraBounds;
    float cameraBoundsSquareExtents = 0;        // square of half the diagonal

    /// Returns whether the camera shows a place. On tablets, the battle area's left and right edges count instead of the view's.
    bool IsInsideGameCamera(Vec3 worldPosition) const;
    float BackgroundCamToGameplayCamRatio() const;

    // ---- the map below. Speeds are in units of the map a second. In the battle, the ground moves at GetLevelScrollSpeed divided
    // by BackgroundCamToGameplayCamRatio.
    float levelScrollSpeedBase = 0;
    Vec3 currentBackgroundPosition;
    bool scrollingEnabled = true;
    float backgroundCameraParallaxFactor = 1;   // 1: the map's camera moves as far as the game's; reset in every frame

    float GetLevelScrollSpeed() const;
    void ChangeBackgroundScrollSpeed(float newBaseSpeed, float overTime = 0);
    void TemporarilyModifyBackgroundScrollSpeed(float modifier, float duration, float stayDuration, float resetDuration);

    // ---- focus
    Ref<SceneObject> focusTarget;

    /// Moves the camera to the target, follows it, and returns to the battle area. A negative `followDuration` follows for ever.
    /// With `enslaveBattleArea` the battle area's bounds move along with the camera, but not the objects in it.
    void Focus(SceneObject* target, float moveDuration, float followDuration, float returnDuration, bool enslaveBattleArea,
               Vec2 offset = {0, 0});
    /// Focuses on the place where the target is now, even if the target moves on.
    void FocusWithAnchor(const SceneObject* target, float moveDuration, float followDuration, float returnDuration, bool enslaveBattleArea);
    void FocusBattleArea(float moveDuration) { Focus(BattleAreaFocusAnchor.Get(), moveDuration, -1, 1, false); }
    /// Focuses on a thing on the map. The map repeats, so the thing has a copy one map higher or lower. The camera goes to the
    /// copy if that is at most half as far away as the thing, or with `forcedUpwards` to the higher of the two.
    void FocusBackgroundObject(SceneObject* target, float moveDuration, float followDuration, float returnDuration, Vec2 offset,
                               bool enslaveBattleArea, bool forcedUpwards);
    /// The same, but while the camera is there, the map does not scroll, and the camera does not follow the thing.
    void FocusBackgroundObjectWithAnchor(SceneObject* target, float moveDuration, float followDuration, float returnDuration,
                                         Vec2 offset, bool enslaveBattleArea, bool forcedUpwards);
    /// From now on MoveFreehandCam moves the camera.
    void StartFreehandCam();
    void MoveFreehandCam(Vec3 nextPosition);
    Vec3 GetCurrentFreehandAnchorPosition() const;
    bool focusActive() const { return !focusBlocks.Blocked(); }
    /// Adds a request to leave the camera where it is, or takes one back.
    void DisableFocus(bool disable);

    // ---- zoom, shake and hand-held camera. CameraSystem keeps them while they run, so callers may ignore the returned pointers.
    float currentZoomFactor = 1;                // in use; above 1 shows more
    float nextZoomFactor = 1;                   // set by zooms; becomes `currentZoomFactor` when all have been updated

    std::shared_ptr<CameraZoom> AddZoomPattern(float finalZoomFactor, float zoomInDuration, float zoomStayDuration,
                                               float zoomOutDuration, bool relativeZoom);
    /// Zooms and keeps the new size of the view, until another zoom or ResetZoom changes it.
    std::shared_ptr<CameraZoom> AddZoomPattern(float finalZoomFactor, float zoomInDuration, bool relativeZoom);
    void ResetZoom();
    bool IsZooming() const { return !activeZoom.empty(); }
    bool IsZoomingAbsolutely() const;

    void AddShakePattern(SHAKE_STRENGTH shakeStrength, float duration);
    std::shared_ptr<CameraShake> AddShakePattern(float duration, float radius, float speed, float endingDuration);

    std::shared_ptr<CameraFreeHand> AddActionCamPattern(float duration, float shakeSpeed, float shakeStrength, bool zoomEnabled,
                                                        engine::Curve zoomCurve);
    void EndActionCamPattern(const std::shared_ptr<CameraFreeHand>& pattern);
    /// Returns null if no hand-held camera is running.
    std::shared_ptr<CameraFreeHand> GetNewestActionCam() const;

    // ---- the picture
    /// Shakes and discolours the picture when a player is hit, at most twice a second.
    void ShowDamageEffect(float duration, float strength);
    /// Starts or ends the flickering colour fringes that players see while time stands still.
    void SetTimeStopFX(bool timeStop);
    void SetBlackAndWhite(bool useBnW, float grayValue);
    /// Blurs the map: the larger the view, the more.
    void ModifyImageEffectsByAltitude();

    void LateTick() override;

private:
    enum class ALTITUDE_CHANGE_STATE : std::uint8_t { NONE, CHANGE_IN, STAY, CHANGE_OUT };

    // ---- set-up
    Ref<SceneObject> MakeAnchor(const char* anchorName);
    void FindImageEffects();
    void OnGameOver() { SetEnabled(false); }

    // ---- every frame
    bool IsLive() const;
    void MoveCameraPosition(Vec3 delta, bool useParallax);
    void SetCameraPosition(Vec3 position) { MoveCameraPosition(position - currentCameraPosition, true); }
    void UpdateScrollSpeed(float step);
    void Scroll();
    void CarryAnchors();
    void TakeBackOffsets();
    void ShiftSideways(float step);
    void FollowOnTablet(float step);
    void UpdateFocus(float step);
    void UpdatePatterns(float step);
    bool IsFocusingComic() const;
    float ClampSideways();
    void UpdateCameraSize(float step);
    void ApplyCameraSize();
    void UpdateCameraBounds();
    void UpdateDamageEffect(float step);
    void StartChromaticEffect(float duration, float strength);
    void AdvanceChromaticEffect(float step);
    void UpdateTimeStop(float step);

    bool isInitialized = false;
    bool isTabletVersion = false;
    Ref<BattleArea> battleArea;

    Vec3 currentBackgroundDeltaPosition;        // how far the map has scrolled in this frame
    float clampDistance = 0;
    float battleAreaBoundsXMin = 0;
    float battleAreaBoundsXMax = 0;

    ALTITUDE_CHANGE_STATE changeState = ALTITUDE_CHANGE_STATE::NONE;
    float altitudeSize = 8;                     // half the height of the view before any zoom
    float previousGameCameraSize = 8;
    float scalingTimer = 0;
    float scalingDuration = 0;

    bool adjustBattleAreaPosition = false;
    float targetedAltitudeHorizontalPosition = 0;
    float initialAltitudePositionX = 0;
    float horizontalAdjustTimer = 0;
    float horizontalAdjustDuration = 0;

    float levelScrollSpeedModifier = 1;
    std::vector<TemporaryRelativeModification> scrollSpeedModifications;
    bool changeBackgroundScrollSpeed = false;
    float backgroundScrollSpeedChangeStart = 0;
    float newBackgroundScrollSpeed = 0;
    float newBackgroundScrollSpeedTimer = 0;
    float newBackgroundScrollSpeedDuration = 0;

    FocusState focusState = FocusState::FOCUS_MOVE;
    Vec2 focusOffset{0};
    Vec2 focusTargetTolerancePosition{0};       // follows the target smoothly, so that the camera does not jerk
    Vec3 previousFocusPosition;
    float focusTimer = 0;
    float focusMoveDuration = 0;
    float focusFollowDuration = -1;
    float focusReturnDuration = 1;
    bool enslaveBattleArea = false;
    engine::BlockCount focusBlocks;
    Ref<SceneObject> focusAnchor;
    Ref<SceneObject> advancedAnchor;            // the target's place one map higher or lower, where the map repeats
    Ref<SceneObject> freehandAnchor;
    bool focusingBackgroundObject = false;
    Ref<SceneObject> focusBackgroundObjectReference;
    Vec3 focusingBackgroundObjectPreviousPosition;

    std::vector<std::shared_ptr<CameraZoom>> activeZoom;
    std::vector<std::shared_ptr<CameraShake>> activeShake;
    std::vector<std::shared_ptr<CameraFreeHand>> activeActionCam;

    Vec3 shakeOffset;                           // already part of the camera's position
    Vec3 shiverOffset;

    std::shared_ptr<CameraShake> damageShake;
    bool screenEffectTriggered = false;
    float screenEffectTimer = 0;
    Ref<engine::ColorFringeEffect> chromaticFx;
    Ref<engine::BlurEffect> blurFx;
    Ref<engine::GreyscaleEffect> grayScaleFx;
    float defaultChromeValue = 0;
    bool timeStopActive = false;
    bool chromaticEffectActive = false;
    float chromaticEffectDuration = 1;
    float chromaticEffectStrength = 1;
};

} // namespace Vask
