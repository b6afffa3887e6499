/*
 * Moves the camera in layers: a focus sets the base position, patterns add zoom, shake and
 * hand-held motion on top, and image effects change the picture. The Focus methods store a target
 * and its timings, and UpdateFocus then carries the camera there step by step. Shake and shiver
 * are added to the position itself, so TakeBackOffsets has to remove the old ones before
 * UpdatePatterns stores new ones. The image effects work on the references that FindImageEffects
 * collects, and leave the picture alone where it found none.
 */
#include "world/camera/CameraSystem.h"

#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "core/constants/Camera.h"
#include "database/levels/LevelData.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/CameraEffects.h"
#include "flow/game/GameController.h"
#include "save/profile/UserProfile.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/layers/VisibilityManager.h"

namespace Vask {

using engine::Lerp;
using namespace GameConstants::Camera;

// ---- focus

void CameraSystem::Focus(SceneObject* target, float moveDuration, float followDuration, float returnDuration, bool enslave, Vec2 offset) {
    focusTarget = target;
    focusOffset = offset;
    // Without a target this is the camera's own place, and the next UpdateFocus turns to the
    // battle area if that has an anchor.
    focusTargetTolerancePosition = Vec2(target ? target->Position() : currentCameraPosition) + offset;
    focusState = FocusState::FOCUS_MOVE;
    focusTimer = 0;
    // A negative time counts as 0, which lets UpdateFocus reach the target in its first step.
    focusMoveDuration = std::max(0.0f, moveDuration);
    focusFollowDuration = followDuration;
    focusReturnDuration = returnDuration;
    // The move starts from the steady position. Otherwise the shake of this one frame would stay
    // in the path of the whole move.
    previousFocusPosition = currentCameraPosition - shakeOffset - shiverOffset;
    // Both background fields are cleared here, so the background variants have to set theirs after
    // they call Focus.
    focusingBackgroundObject = false;
    focusBackgroundObjectReference = nullptr;
    scrollingEnabled = true;
    enslaveBattleArea = enslave;
}

// The anchor gets the target's position once, so the camera goes to where the target is now and
// does not follow its later movement.
void CameraSystem::FocusWithAnchor(const SceneObject* target, float moveDuration, float followDuration, float returnDuration, bool enslave) {
    if (!focusAnchor || !target) return;
    focusAnchor->SetPosition(target->Position());
    Focus(focusAnchor.Get(), moveDuration, followDuration, returnDuration, enslave);
}

void CameraSystem::FocusBackgroundObject(SceneObject* target, float moveDuration, float followDuration, float returnDuration, Vec2 offset,
                                         bool enslave, bool forcedUpwards) {
    if (!advancedAnchor || !target) return;
    Ref looper = LevelBackgroundLooper::Instance();
    const float mapHeight = (looper ? looper->levelTop : 0) * GAME_TO_BACKGROUND_RATIO;
    const Vec3 place = target->Position();
    const float cameraHeight = currentCameraPosition.y;
    // The copy lies on the camera's side of the target: above it if the camera is higher,
    // otherwise below. Without a looper the map height is 0 and both places are the same.
    const Vec3 copy = place + Vec3(0, cameraHeight > place.y ? mapHeight : -mapHeight, 0);
    advancedAnchor->SetPosition(copy);
    // Unless forced upwards, the copy wins if it is at most half as far from the camera as the
    // target. With a map height of 100, a target at 10 and the camera at 80, the copy is at 110:
    // 70 >= 2 * 30, so it is taken. With the camera at 70, 60 is less than 2 * 40 and the target
    // itself is used.
    const bool takesCopy = forcedUpwards ? copy.y > place.y : std::abs(cameraHeight - place.y) >= 2 * std::abs(cameraHeight - copy.y);
    Focus(takesCopy ? advancedAnchor.Get() : target, moveDuration, followDuration, returnDuration, enslave, offset);
    focusingBackgroundObject = true;
}

// The camera aims at focusAnchor or at its copy, not at the target, so that CarryAnchors decides
// how long the target's movement counts.
void CameraSystem::FocusBackgroundObjectWithAnchor(SceneObject* target, float moveDuration, float followDuration, float returnDuration,
                                                   Vec2 offset, bool enslave, bool forcedUpwards) {
    if (!focusAnchor || !target) return;
    focusAnchor->SetPosition(target->Position());
    FocusBackgroundObject(focusAnchor.Get(), moveDuration, followDuration, returnDuration, offset, enslave, forcedUpwards);
    focusBackgroundObjectReference = target;
    focusingBackgroundObjectPreviousPosition = target->Position();
}

// The follow time of -1 never runs out, so the camera stays with the anchor until another focus
// replaces it. The anchor starts at the camera's place, which avoids a jump.
void CameraSystem::StartFreehandCam() {
    if (!freehandAnchor) return;
    freehandAnchor->SetPosition(currentCameraPosition);
    Focus(freehandAnchor.Get(), 0.5f, -1, 1, false);
}

void CameraSystem::MoveFreehandCam(Vec3 nextPosition) {
    if (freehandAnchor) freehandAnchor->SetPosition(nextPosition);
}

Vec3 CameraSystem::GetCurrentFreehandAnchorPosition() const { return freehandAnchor ? freehandAnchor->Position() : currentCameraPosition; }

// While the focus is blocked, UpdateFocus returns before its timer advances, so the focus later
// goes on from where it stopped.
void CameraSystem::DisableFocus(bool disable) { disable ? focusBlocks.Add() : focusBlocks.Release(); }

// The camera flies to an anchor: an invisible object at the place of a thing on the map, or of its copy one map higher or lower.
// The thing may move while the camera is on its way, so the anchors move with it.
void CameraSystem::CarryAnchors() {
    if (!focusBackgroundObjectReference || focusState != FocusState::FOCUS_MOVE) return;
    const Vec3 place = focusBackgroundObjectReference->Position();
    focusAnchor->SetPosition(place);
    // The copy's anchor moves by the same distance as the thing. If the thing goes from y 10 to
    // 12, an anchor at 110 goes to 112.
    advancedAnchor->SetPosition(advancedAnchor->Position() + place - focusingBackgroundObjectPreviousPosition);
    focusingBackgroundObjectPreviousPosition = place;
}

void CameraSystem::UpdateFocus(float step) {
    if (!gameCamera->IsEnabled() || focusBlocks.Blocked()) return;
    // The target can vanish during a focus. FocusBattleArea has to leave a new one, because its
    // position is read below without a test.
    if (!focusTarget) {
        if (!BattleAreaFocusAnchor) return;
        FocusBattleArea(focusReturnDuration);
    }
    focusTimer += step;
    advancedAnchor->SetPosition(advancedAnchor->Position() - currentBackgroundDeltaPosition);

    const Vec2 target = Vec2(focusTarget->Position()) + focusOffset;
    const float away = glm::length(target - focusTargetTolerancePosition);
    // The followed point catches up faster the farther it is behind, by the square of the
    // distance. With a step of 0.02 s, a gap of 0.5 closes by 0.04 and a gap of 2 by 0.64, so
    // small jitters of the target hardly show.
    focusTargetTolerancePosition =
        focusMoveDuration > 0 ? engine::MoveTowards(focusTargetTolerancePosition, target, away * away * step * 8) : target;

    if (focusState == FocusState::FOCUS_MOVE) {
        if (focusTimer < focusMoveDuration) {
            const float progress = focusEaseInOutCurve.Evaluate(focusTimer / focusMoveDuration);
            SetCameraPosition(Vec3(Lerp(Vec2(previousFocusPosition), focusTargetTolerancePosition, progress), GAME_CAMERA_DISTANCE));
            return;
        }
        focusState = FocusState::FOCUS_FOLLOW;
        // The time beyond the move counts towards following: 1.02 s of a 1 s move leaves 0.02 s.
        // There is no return here, so the camera reaches the target in this same step.
        focusTimer -= focusMoveDuration;
        if (focusBackgroundObjectReference) scrollingEnabled = false;
    }
    SetCameraPosition(Vec3(focusTargetTolerancePosition, GAME_CAMERA_DISTANCE));
    // A negative duration follows without end, and 0 ends the focus in the step of arrival.
    if (focusFollowDuration < 0 || focusTimer < focusFollowDuration) return;
    FocusBattleArea(focusReturnDuration);
}

// ---- zoom, shake and hand-held camera

std::shared_ptr<CameraZoom> CameraSystem::AddZoomPattern(float finalZoomFactor, float zoomInDuration, float zoomStayDuration,
                                                         float zoomOutDuration, bool relativeZoom) {
    // The list and the caller share the pattern. A caller may keep it longer than the list does,
    // which drops it in UpdateAll.
    activeZoom.push_back(
        std::make_shared<CameraZoom>(*this, finalZoomFactor, zoomInDuration, zoomStayDuration, zoomOutDuration, relativeZoom));
    activeZoom.back()->Start();
    return activeZoom.back();
}

// The 0.5 s for zooming out is only a value for the longer overload. The flag is set after Start
// has run, so Start cannot depend on it.
std::shared_ptr<CameraZoom> CameraSystem::AddZoomPattern(float finalZoomFactor, float zoomInDuration, bool relativeZoom) {
    std::shared_ptr<CameraZoom> zoom = AddZoomPattern(finalZoomFactor, zoomInDuration, 0, 0.5f, relativeZoom);
    zoom->isSingleWayZoom = true;
    return zoom;
}

// The patterns are dropped without being stopped. The next UpdatePatterns carries the factor of 1
// over to currentZoomFactor.
void CameraSystem::ResetZoom() {
    activeZoom.clear();
    nextZoomFactor = 1;
}

bool CameraSystem::IsZoomingAbsolutely() const {
    return std::ranges::any_of(activeZoom, [](const auto& zoom) { return zoom->IsAbsolute(); });
}

// Each level adds 0.1 to the radius and 5 to the speed. The caller gets no pattern back, so it
// cannot end the shake early.
void CameraSystem::AddShakePattern(SHAKE_STRENGTH shakeStrength, float duration) {
    switch (shakeStrength) {
        case SHAKE_STRENGTH::WEAK: AddShakePattern(duration, 0.1f, 5, 0.5f); break;
        case SHAKE_STRENGTH::MEDIUM: AddShakePattern(duration, 0.2f, 10, 0.5f); break;
        case SHAKE_STRENGTH::STRONG: AddShakePattern(duration, 0.3f, 15, 0.5f); break;
    }
}

std::shared_ptr<CameraShake> CameraSystem::AddShakePattern(float duration, float radius, float speed, float endingDuration) {
    activeShake.push_back(std::make_shared<CameraShake>(duration, radius, speed, endingDuration));
    activeShake.back()->Start();
    return activeShake.back();
}

std::shared_ptr<CameraFreeHand> CameraSystem::AddActionCamPattern(float duration, float shakeSpeed, float shakeStrength, bool zoomEnabled,
                                                                  engine::Curve zoomCurve) {
    activeActionCam.push_back(
        std::make_shared<CameraFreeHand>(*this, duration, shakeSpeed, shakeStrength, zoomEnabled, std::move(zoomCurve)));
    activeActionCam.back()->Start();
    return activeActionCam.back();
}

void CameraSystem::EndActionCamPattern(const std::shared_ptr<CameraFreeHand>& pattern) {
    // The search also covers null and patterns that have already left the list. A stopped pattern
    // stays listed until UpdateAll finds it INACTIVE.
    if (std::ranges::find(activeActionCam, pattern) != activeActionCam.end()) pattern->Stop();
}

std::shared_ptr<CameraFreeHand> CameraSystem::GetNewestActionCam() const {
    return activeActionCam.empty() ? nullptr : activeActionCam.back();
}

// Finished patterns are removed before the updates, not after them, so a pattern that ends in this
// update still gives its last deviation to DeviationOf.
template<class Pattern>
static void UpdateAll(std::vector<std::shared_ptr<Pattern>>& patterns, float step) {
    std::erase_if(patterns, [](const auto& pattern) { return pattern->state == CameraPattern::ModifierState::INACTIVE; });
    for (std::size_t i = patterns.size(); i-- > 0;) patterns[i]->Update(step);
}

template<class Pattern>
static Vec3 DeviationOf(const std::vector<std::shared_ptr<Pattern>>& patterns) {
    Vec2 sum{0};
    for (const auto& pattern : patterns) sum += pattern->currentDeviation;
    return Vec3(sum, 0);
}

// Takes back the last frame's shake, and the shiver of hand-held cameras, so that they never add up. The map shakes too, but
// does not shiver.
void CameraSystem::TakeBackOffsets() {
    // The exchange sets the offset to zero, so a second call takes nothing back.
    MoveCameraPosition(-std::exchange(shakeOffset, Vec3(0)), true);
    currentCameraPosition -= std::exchange(shiverOffset, Vec3(0));
}

// Needs TakeBackOffsets first in each frame. The offsets are overwritten here, and after that the
// old ones could no longer be subtracted.
void CameraSystem::UpdatePatterns(float step) {
    UpdateAll(activeZoom, step);
    UpdateAll(activeShake, step);
    UpdateAll(activeActionCam, step);
    shakeOffset = DeviationOf(activeShake);
    shiverOffset = DeviationOf(activeActionCam);
    MoveCameraPosition(shakeOffset, true);
    currentCameraPosition += shiverOffset;
    currentZoomFactor = nextZoomFactor;
    ApplyCameraSize();
}

// ---- the picture

void CameraSystem::FindImageEffects() {
    Ref user = UserProfile::Instance();
    Ref looper = LevelBackgroundLooper::Instance();
    if (!looper || (user && !user->useImageEffects)) return;
    const SceneObject& cameras = *looper->object;
    // Inactive effects have to be found too, because the methods below switch blur and greyscale
    // off and on.
    chromaticFx = cameras.GetInChildren<engine::ColorFringeEffect>(engine::WithInactive);
    blurFx = cameras.GetInChildren<engine::BlurEffect>(engine::WithInactive);
    grayScaleFx = cameras.GetInChildren<engine::GreyscaleEffect>(engine::WithInactive);
    // Chromatic noise is added to this value and ends at it, so it must be read while no such
    // noise is running.
    if (chromaticFx) defaultChromeValue = chromaticFx->aberration;
    if (grayScaleFx) grayScaleFx->SetEnabled(false);
    Ref game = GameController::Instance();
    if (blurFx && game && game->currentLevelData && !game->currentLevelData->useBlur) engine::Destroy(blurFx.Get());
}

void CameraSystem::ModifyImageEffectsByAltitude() {
    if (!blurFx) return;
    // The blur grows with the camera's size. At half of the maximum size the ratio is 0.5 and the
    // blur 0.25, provided BLUR_MAX_VALUE is not below 0.5.
    blurFx->blurSize = VaskMath::Clamp(gameCamera->size / GAME_CAMERA_MAX_SIZE, 0.0f, BLUR_MAX_VALUE) * 0.5f;
    blurFx->SetEnabled(blurFx->blurSize > BLUR_LIMIT_BEFORE_DISABLE);
}

void CameraSystem::SetBlackAndWhite(bool useBnW, float grayValue) {
    if (!grayScaleFx) return;
    grayScaleFx->SetEnabled(useBnW);
    grayScaleFx->rampOffset = grayValue;
}

void CameraSystem::ShowDamageEffect(float duration, float strength) {
    // A hit within the rest time of the last one is ignored, so rapid hits do not restart the
    // shake over and over.
    if (screenEffectTriggered) return;
    if (damageShake && damageShake->state == CameraPattern::ModifierState::INACTIVE) {
        Ref visibility = VisibilityManager::Instance();
        const float force = strength * (visibility ? visibility->GetShakeMod() : 1);
        damageShake->Change(duration, force * 0.1f, force * 10, 0.25f);
        damageShake->Start();
        // The one damageShake is used again for every hit. It may still be in the list from last
        // time, and a second entry would update it and count its deviation twice.
        VaskUtil::AddUnique(activeShake, damageShake);
        screenEffectTriggered = true;
    }
    screenEffectTimer = 0;
    if (chromaticFx && !chromaticEffectActive) StartChromaticEffect(duration, strength);
}

void CameraSystem::UpdateDamageEffect(float step) {
    constexpr float restTime = 0.5f;
    if (screenEffectTriggered) screenEffectTimer += step;
    if (screenEffectTimer >= restTime) {
        screenEffectTriggered = false;
        screenEffectTimer = 0;
    }
    AdvanceChromaticEffect(step);
}

void CameraSystem::StartChromaticEffect(float duration, float strength) {
    chromaticEffectActive = true;
    chromaticEffectDuration = duration;
    chromaticEffectStrength = strength;
}

void CameraSystem::AdvanceChromaticEffect(float step) {
    if (!chromaticFx || !chromaticEffectActive) return;
    // A strength of 2 scatters the value by up to 30 to either side of the default.
    const float spread = 15 * chromaticEffectStrength;
    chromaticEffectDuration -= step;
    // The step that uses up the time adds 0, which puts the default value back.
    chromaticEffectActive = chromaticEffectDuration > 0;
    chromaticFx->aberration = defaultChromeValue + (chromaticEffectActive ? engine::Random::Looks().Float(-spread, spread) : 0);
}

void CameraSystem::SetTimeStopFX(bool timeStop) {
    timeStopActive = timeStop;
    // A running effect is left to end by itself, since its last step restores the default.
    if (!timeStop && !chromaticEffectActive && chromaticFx) chromaticFx->aberration = defaultChromeValue;
}

void CameraSystem::UpdateTimeStop(float step) {
    if (!timeStopActive) return;
    engine::Random& random = engine::Random::Looks();
    // While time stands still, each effect that ends is followed by another of random length and
    // strength, so the noise comes in uneven bursts.
    if (!chromaticEffectActive) StartChromaticEffect(random.Float(0.1f, 0.5f), random.Float(0.1f, 2));
    AdvanceChromaticEffect(step);
}

} // namespace Vask
