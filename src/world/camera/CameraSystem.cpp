/*
 * Moves the battle's camera and the view of the map below it, and sizes the view to the altitude.
 * `currentCameraPosition` and `currentBackgroundPosition` are the working state: the steps of
 * LateTick shift them in turn, and the looper and the camera's object get the results towards the
 * end. Initialize has to run first, since IsLive holds the frames back until then.
 * ChangeGameCameraAltitude and SetAltitudeTargetPosition store start values, targets and timers,
 * which UpdateCameraSize and ShiftSideways then advance. `altitudeSize` stays free of zoom;
 * ApplyCameraSize multiplies the zoom in.
 */
#include "world/camera/CameraSystem.h"

#include "core/VaskMath.h"
#include "core/constants/BattleArea.h"
#include "core/constants/Camera.h"
#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "save/profile/UserProfile.h"
#include "story/cutscenes/ComicStripArea.h"
#include "story/cutscenes/SkipHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/MapRendererManager.h"
#include "world/camera/BattleArea.h"

#include <cfloat>

namespace Vask {

using engine::Lerp;
using namespace GameConstants::Camera;

FIELDS(CameraSystem, UpdateBaseMono, gameCamera, BattleAreaFocusAnchor, adjustWithHorizontalLayerChange, focusEaseInOutCurve,
       zoomEaseInOutCurve, FocusDeadZone, DistanceToFocusMovementFactor)

static constexpr float halfMaxSize = GAME_CAMERA_MAX_SIZE / 2;
// Used as the distance from the map's middle to either side, not from side to side: positions are
// clamped to plus or minus a reach derived from it.
static constexpr float levelWidth = LevelBackgroundLayer::LEVEL_WIDTH;

// ---- set-up

void CameraSystem::Initialize() {
    if (isInitialized) return;
    isInitialized = true;
    Ref game = GameController::Instance();
    const LevelData* level = game ? game->currentLevelData.Get() : nullptr;
    if (level) {
        // Sets both altitudes, because a difference between them counts as a change in progress.
        currentAltitude = targetAltitude = ALTITUDE::GetAltitudeFromEnum(level->initialPlayerAltitudeEnum);
        levelScrollSpeedBase = level->scrollSpeed;
    }
    if (game) game->onGameOver.AddUnique(this, &CameraSystem::OnGameOver);
    Ref global = GlobalController::Instance();
    isTabletVersion = global && global->isTabletVersion;
    battleArea = BattleArea::Instance();
    damageShake = std::make_shared<CameraShake>(1, 2, 2, 0.2f);

    currentCameraPosition = Vec3(0, 0, GAME_CAMERA_DISTANCE);
    altitudeSize = currentAltitude->scaleFactor * halfMaxSize;
    if (gameCamera) {
        gameCamera->object->SetPosition(currentCameraPosition);
        gameCamera->size = altitudeSize;
    }
    focusAnchor = MakeAnchor("FocusAnchor");
    advancedAnchor = MakeAnchor("CameraSystemAdvancedAnchor");
    freehandAnchor = MakeAnchor("CameraSystemFreehandAnchor");
    FocusBattleArea(0);
    // Needs the size and position set above. It gives IsInsideGameCamera valid bounds before the
    // first LateTick.
    UpdateCameraBounds();

    if (Ref looper = LevelBackgroundLooper::Instance()) backgroundCamera = looper->backgroundCamera;
    FindImageEffects();
    ModifyImageEffectsByAltitude();
}

Ref<SceneObject> CameraSystem::MakeAnchor(const char* anchorName) { return SceneObject::Make(anchorName, object); }

// ---- every frame

bool CameraSystem::IsLive() const {
    Ref game = GameController::Instance();
    return isInitialized && gameCamera && !VaskTime::isPaused && game && game->currentGameState() != GameState::INBETWEEN_LEVEL &&
           game->levelExecutionManager && game->levelExecutionManager->levelExecutionIsActive;
}

void CameraSystem::LateTick() {
    if (!IsLive()) return;
    const float step = VaskTime::cameraTimeInfo.deltaTime;
    // Starts from where the object really is, so a move made by other code since the last frame is
    // kept. Such a move does not shift the map's view.
    currentCameraPosition = gameCamera->object->Position();
    MoveCameraPosition({clampDistance, 0, 0}, true);
    backgroundCameraParallaxFactor = 1;
    UpdateScrollSpeed(step);
    Scroll();
    CarryAnchors();
    TakeBackOffsets();
    ShiftSideways(step);
    if (isTabletVersion) FollowOnTablet(step);

    UpdateFocus(step);
    UpdatePatterns(step);
    UpdateDamageEffect(step);
    if (!IsFocusingComic()) clampDistance = ClampSideways();

    Ref looper = LevelBackgroundLooper::Instance();
    if (looper) looper->SetBackgroundCam(currentBackgroundPosition);
    // The size comes before the bounds, which are computed from it. FollowOnTablet, further up,
    // therefore still works with the bounds of the last frame.
    UpdateCameraSize(step);
    UpdateCameraBounds();
    gameCamera->object->SetPosition(currentCameraPosition);
    if (Ref map = MapRendererManager::Instance()) map->UpdateMap();
    UpdateTimeStop(step);
    if (enslaveBattleArea && battleArea)
        battleArea->SetBattleAreaReferencePositionForThisFrame({currentCameraPosition.x, currentCameraPosition.y, 0});
}

// Moves both the game camera and the view of the map, so that the ground does not slide below the battle.
void CameraSystem::MoveCameraPosition(Vec3 delta, bool useParallax) {
    currentCameraPosition += delta;
    // With a parallax factor of 0.5, a move of 4 units shifts the map's view by 2.
    currentBackgroundPosition += delta * (useParallax ? backgroundCameraParallaxFactor : 1);
}

// Keeps the map's sides out of view. Returns how far the map's camera had to move.
float CameraSystem::ClampSideways() {
    if (!backgroundCamera) return 0;
    // The map camera's size is half its height, so size times aspect is half its width. With a
    // `levelWidth` of 20 and a half width of 12, the view's middle may lie between -8 and 8.
    const float reach = levelWidth - backgroundCamera->size * backgroundCamera->Aspect();
    const float correction = VaskMath::Clamp(currentBackgroundPosition.x, -reach, reach) - currentBackgroundPosition.x;
    // Dividing by the factor cancels the multiplication in MoveCameraPosition, so the map moves by
    // exactly `correction`. At a factor of 0.5, a correction of -1.5 moves the game camera by -3
    // and the map by -1.5.
    MoveCameraPosition({correction / backgroundCameraParallaxFactor, 0, 0}, true);
    return correction;
}

bool CameraSystem::IsFocusingComic() const {
    Ref comic = ComicStripArea::Instance();
    return comic && focusTarget && focusTarget == comic->GetActiveComicTransform();
}

// ---- what is seen

void CameraSystem::UpdateCameraBounds() {
    if (gameCamera)
        gameCameraBounds = {currentCameraPosition, Vec3(Vec2(gameCamera->Aspect(), 1) * gameCamera->size * 2.0f, FLT_MAX)};
    // The conversion to Vec2 leaves out the depth, which is practically endless and would swamp
    // the result. A size of 8 at an aspect of 1.5 gives extents of 12 and 8, hence 144 + 64 = 208.
    cameraBoundsSquareExtents = VaskMath::SqrMagnitude(Vec2(gameCameraBounds.extents));
    if (!battleArea) return;
    battleAreaBoundsXMin = battleArea->battleAreaBounds.Min().x;
    battleAreaBoundsXMax = battleArea->battleAreaBounds.Max().x;
}

bool CameraSystem::IsInsideGameCamera(Vec3 worldPosition) const {
    if (!isTabletVersion) return gameCameraBounds.Contains2D(worldPosition);
    return worldPosition.x >= battleAreaBoundsXMin && worldPosition.x <= battleAreaBoundsXMax &&
           worldPosition.y >= gameCameraBounds.Min().y && worldPosition.y <= gameCameraBounds.Max().y;
}

float CameraSystem::BackgroundCamToGameplayCamRatio() const {
    return backgroundCamera && gameCamera ? backgroundCamera->size / gameCamera->size : GAME_TO_BACKGROUND_RATIO;
}

// ---- the map's speed

float CameraSystem::GetLevelScrollSpeed() const {
    Ref user = UserProfile::Instance();
    return levelScrollSpeedBase * levelScrollSpeedModifier * (user ? user->debugLevelScrollSpeed : 1);
}

void CameraSystem::ChangeBackgroundScrollSpeed(float newBaseSpeed, float overTime) {
    // Without a duration the speed changes at once, and a gradual change still running is
    // cancelled. The flag also keeps UpdateScrollSpeed from dividing by a duration of 0.
    changeBackgroundScrollSpeed = overTime > 0;
    if (!changeBackgroundScrollSpeed) {
        levelScrollSpeedBase = newBaseSpeed;
        return;
    }
    // Starts from the speed reached so far, so a new request in the middle of a change takes over
    // without a jump.
    backgroundScrollSpeedChangeStart = levelScrollSpeedBase;
    newBackgroundScrollSpeed = newBaseSpeed;
    newBackgroundScrollSpeedTimer = 0;
    newBackgroundScrollSpeedDuration = overTime;
}

void CameraSystem::TemporarilyModifyBackgroundScrollSpeed(float modifier, float duration, float stayDuration, float resetDuration) {
    scrollSpeedModifications.emplace_back(modifier, duration, stayDuration, resetDuration);
}

void CameraSystem::UpdateScrollSpeed(float step) {
    if (changeBackgroundScrollSpeed) {
        newBackgroundScrollSpeedTimer += step;
        const float progress = newBackgroundScrollSpeedTimer / newBackgroundScrollSpeedDuration;
        // From 4 to 10 over 3 seconds, the base speed is 7 after 1.5 seconds.
        levelScrollSpeedBase = Lerp(backgroundScrollSpeedChangeStart, newBackgroundScrollSpeed, progress);
        changeBackgroundScrollSpeed = progress < 1;
    }
    // Each modification works on the one shared modifier, and is dropped when its Update returns
    // true.
    std::erase_if(scrollSpeedModifications, [&](TemporaryRelativeModification& modification) {
        return modification.Update(step, levelScrollSpeedModifier);
    });
}

void CameraSystem::Scroll() {
    const bool standsStill = !scrollingEnabled || SkipHandler::IsSkippingActive(true);
    // Scrolling runs on the gameplay clock, unlike the camera's own timers. While the map stands
    // still the delta is set to 0, so no old value lingers.
    currentBackgroundDeltaPosition = Vec3(0, standsStill ? 0 : VaskTime::gameplayAndFX.deltaTime * GetLevelScrollSpeed(), 0);
    currentBackgroundPosition += currentBackgroundDeltaPosition;
}

// ---- altitude

void CameraSystem::ChangeGameCameraAltitude(ALTITUDE* newAltitude, float duration) {
    targetAltitude = newAltitude;
    scalingDuration = std::max(1.5f, duration - LAYER_CHANGE_CAMERA_SHORTENED_DURATION_FACTOR);
    // Takes the present size, not that of the former altitude, so a change that interrupts another
    // one goes on smoothly.
    previousGameCameraSize = altitudeSize;
    scalingTimer = 0;
    // Asking for the current altitude while nothing changes starts no animation, but the event
    // below is still sent. It carries the duration asked for, not the adjusted one.
    if (IsChangingAltitude()) changeState = ALTITUDE_CHANGE_STATE::CHANGE_IN;
    onLayerChange(targetAltitude, duration);
}

// During a change of altitude, lets the view overshoot its new size by up to a tenth, and return.
void CameraSystem::UpdateCameraSize(float step) {
    if (IsChangingAltitude()) {
        static const engine::Curve ease = engine::Curve::EaseInOut();
        scalingTimer += step;
        // The two phases can together outlast `scalingDuration`: 3 seconds split into 1.8 and 1.2,
        // but the shortest, 1.5, gives 0.9 and 0.75.
        const float timeIn = std::max(0.6f * scalingDuration, 0.75f);
        const float timeOut = std::max(0.4f * scalingDuration, 0.75f);
        const float finalSize = targetAltitude->scaleFactor * halfMaxSize;
        if (changeState == ALTITUDE_CHANGE_STATE::CHANGE_IN) {
            const bool climbs = finalSize > previousGameCameraSize;
            // A climb never overshoots the largest view. If that is 12, a climb to 10 goes up to
            // 11 first, while a climb to 12 has no overshoot. A dive to 10 goes down to 9.
            const float tooFar = climbs ? std::min(1.1f * finalSize, halfMaxSize) : 0.9f * finalSize;
            altitudeSize = Lerp(previousGameCameraSize, tooFar, ease.Evaluate(scalingTimer / timeIn));
            if (scalingTimer >= timeIn) {
                changeState = ALTITUDE_CHANGE_STATE::CHANGE_OUT;
                // From here on this is the start of the way back, no longer the size before the
                // change.
                previousGameCameraSize = altitudeSize;
            }
        }
        // Not an `else`, so the way back begins in the same frame. The timer runs on, which is why
        // `timeIn` is subtracted below.
        if (changeState == ALTITUDE_CHANGE_STATE::CHANGE_OUT) {
            altitudeSize = Lerp(previousGameCameraSize, finalSize, ease.Evaluate((scalingTimer - timeIn) / timeOut));
            if (scalingTimer >= timeIn + timeOut) {
                changeState = ALTITUDE_CHANGE_STATE::NONE;
                // Only now do the two altitudes match again, which ends IsChangingAltitude
                // together with the state above.
                currentAltitude = targetAltitude;
            }
        }
    }
    ApplyCameraSize();
}

void CameraSystem::ApplyCameraSize() {
    const float size = altitudeSize * currentZoomFactor;
    // Spares the image effects an update in frames where neither altitude nor zoom changed the
    // size.
    if (size == gameCamera->size) return;
    gameCamera->size = size;
    ModifyImageEffectsByAltitude();
}

void CameraSystem::SetAltitudeTargetPosition(HorizontalPosition position, float duration) {
    const float aspect = backgroundCamera ? backgroundCamera->Aspect() : GameConstants::BattleArea::BATTLE_AREA_XY_RATIO;
    // Uses the target altitude, so a change of altitude that belongs to this move has to be
    // requested first. With a `levelWidth` of 30, a view term of 15 and a frame of 1, the sides
    // are at 14 and -14.
    const float side = levelWidth - targetAltitude->scaleFactor * BACKGROUND_CAMERA_MAX_SIZE * aspect - BACKROUND_FRAME;
    targetedAltitudeHorizontalPosition = position == HorizontalPosition::RIGHT ? side : position == HorizontalPosition::LEFT ? -side : 0;
    initialAltitudePositionX = battleArea ? battleArea->object->Position().x : 0;
    horizontalAdjustTimer = 0;
    horizontalAdjustDuration = duration;
    adjustBattleAreaPosition = true;
}

void CameraSystem::ShiftSideways(float step) {
    if (!adjustBattleAreaPosition || !battleArea) return;
    const Vec3 place = battleArea->object->Position();
    // The battle area's own position decides when the move is over. Its object must therefore be
    // moved by the list below, or the shift would never end.
    if (!VaskMath::Approximately(place.x, targetedAltitudeHorizontalPosition)) {
        // A duration of 0 counts as finished, which also avoids a division by 0.
        const float progress = horizontalAdjustDuration > 0 ? horizontalAdjustTimer / horizontalAdjustDuration : 1;
        const float x = Lerp(initialAltitudePositionX, targetedAltitudeHorizontalPosition, progress);
        for (const Ref<SceneObject>& moved : adjustWithHorizontalLayerChange)
            if (moved) moved->SetPosition({x, place.y, place.z});
        horizontalAdjustTimer += step;
        return;
    }
    battleArea->UpdateMe();
    adjustBattleAreaPosition = false;
}

// The playfield is wider than a tablet's screen, so the view pans towards a leader outside its dead zone: the further away, the
// faster. It comes back when the leader crosses the playfield's middle, even within the dead zone. How far it can pan depends on
// its current size, because the playfield's size changes only at the end of a dive or climb.
void CameraSystem::FollowOnTablet(float step) {
    Ref wingmen = WingmanManager::Instance();
    if (!BattleAreaFocusAnchor || !battleArea || !wingmen || !wingmen->leader) return;
    const float scale = altitudeSize / halfMaxSize;
    const float halfWidth = gameCameraBounds.extents.x;
    const float middle = (battleAreaBoundsXMin + battleAreaBoundsXMax) / 2;
    // Half the playfield's width at the present size, less half the view. A width of 40 at HIGH, a
    // scale of 0.5 and a half view of 8 leave 2 units to pan; a view wider than the playfield
    // stays in the middle.
    const float reach = std::max(battleArea->GetCorrespondingBattleAreaSize(&ALTITUDE::HIGH).x / 2 * scale - halfWidth, 0.0f);
    const Vec3 anchor = BattleAreaFocusAnchor->Position();
    const float away = wingmen->leader->object->Position().x - anchor.x, panned = anchor.x - middle;
    const float deadZone = halfWidth * FocusDeadZone * scale;
    // Opposite signs mean that the leader is on the side towards the middle, where the dead zone
    // shrinks to the distance panned. With the middle at 0, the anchor at 3 and a dead zone of 4,
    // a leader at 1 is 2 away and moves nothing, but one at -1 is 4 away, 1 beyond the limit of 3.
    const float beyond = std::abs(away) - (away * panned < 0 ? std::min(deadZone, std::abs(panned)) : deadZone);
    // Squared below, so a leader twice as far away is followed up to four times as fast.
    const float speed = std::abs(away) * DistanceToFocusMovementFactor / scale;
    // Lets the view pan no further than until the leader is at the edge of the dead zone around the view's middle. A longer step
    // would take the leader into the zone, so the view would stand still in the next frame, and jerk.
    const float way = std::copysign(VaskMath::Clamp(beyond, 0.0f, speed * speed * step), away);
    BattleAreaFocusAnchor->SetPosition({VaskMath::Clamp(anchor.x + way, middle - reach, middle + reach), anchor.y, anchor.z});
}

} // namespace Vask
