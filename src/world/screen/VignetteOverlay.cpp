/*
 * Switches frames on and off, moves them in Tick and fades them together through one canvas group
 * on the component's own object. InitializeVignettes must come first: it collects the canvas
 * groups and aircraft that the other methods work on, and StartVignette returns early without the
 * shared group. A start only sets flags, timers and the shared fade, which Tick then advances. A
 * stop merely fades the picture; the frames stay active until the next start clears them. The
 * departure of the aircraft and the delayed results screen run as coroutines beside Tick.
 */
#include "world/screen/VignetteOverlay.h"

#include "content/ResourceUtil.h"
#include "core/time/Waits.h"
#include "engine/animation/Animator.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "frontend/results/IngameScreenManager.h"
#include "save/profile/CurrentProfile.h"

#include <algorithm>
#include <cmath>

namespace Vask {

FIELDS(VignetteOverlay::VignetteObject, void, vignetteType, vignetteGameObject, vignetteFx)
FIELDS(VignetteOverlay, Component, vignetteObjects, specialBackground, flameFxHolder, bloodFrameHeartbeats, bloodFrameHeartRate,
       bloodFrameHeartSlowDownMod, bloodFrameMinAlphaDefault, bloodFrameMinAlphaHeartbeat, aircaftAlliesObjectPath,
       aircraftAxisObjectPath, aircraftLeft, aircraftRight, aircraftFrameCircleStart, aircraftFrameCircleRadius,
       aircraftFrameCircleSpeed, aircraftReachCircleTime, aircraftLeftMoveDirection, aircraftRightMoveDirection,
       aircraftMovementSpeed, aircraftAcceleration)

void VignetteOverlay::InitializeVignettes() {
    vignetteCanvasGroup = object->GetOrAdd<engine::CanvasGroup>();
    // The object of the special effect keeps the state the scene gave it; the other frames start
    // inactive.
    for (const VignetteObject& frame : vignetteObjects)
        if (frame.vignetteType != VignetteType::SPECIALFXFRAME) frame.vignetteGameObject->SetActive(false);
    if (specialBackground) specialBackground->alpha = 0;
    if (SceneObject* blood = GetVignetteObject(VignetteType::BLOODFRAME)) bloodFrameCanvasGroup = blood->GetOrAdd<engine::CanvasGroup>();
    if (!GetVignetteObject(VignetteType::AIRPLANESFRAME)) return;

    std::string path = CurrentCampaign() == CampaignFaction::AXIS ? aircraftAxisObjectPath : aircaftAlliesObjectPath;
    AddAircraft(path, aircraftRight.Get());
    // Replaces only the last "Left", so a folder earlier in the path may contain the word too:
    // "LeftSet/PlanesLeft" becomes "LeftSet/PlanesRight". Without a match both sides get the same
    // template.
    if (const std::size_t side = path.rfind("Left"); side != std::string::npos) path.replace(side, 4, "Right");
    AddAircraft(path, aircraftLeft.Get());
}

SceneObject* VignetteOverlay::GetVignetteObject(VignetteType type) const {
    const auto found = std::ranges::find(vignetteObjects, type, &VignetteObject::vignetteType);
    return found == vignetteObjects.end() ? nullptr : found->vignetteGameObject.Get();
}

engine::ParticleSystem* VignetteOverlay::GetVignetteFx(VignetteType type) const {
    const auto found = std::ranges::find(vignetteObjects, type, &VignetteObject::vignetteType);
    return found == vignetteObjects.end() ? nullptr : found->vignetteFx.Get();
}

// ---- starting and stopping

void VignetteOverlay::StartVignette(VignetteType type) {
    // Searches from the back, so if a type is listed twice, the last entry is started.
    const auto frame = std::ranges::find(vignetteObjects.rbegin(), vignetteObjects.rend(), type, &VignetteObject::vignetteType);
    if (frame == vignetteObjects.rend() || !vignetteCanvasGroup) return;
    // A target of 0 means that the frames were stopped or that none has been started yet, so
    // leftovers of the last show are cleared now. While frames are shown the target is 1, and the
    // new frame joins them.
    if (overallFade.to == 0) SwitchFramesOff();
    // The frames become visible only in the next update, so that nothing flashes up if StopVignettes is called before that.
    overallFade = {vignetteCanvasGroup, 1, 1};
    frame->vignetteGameObject->SetActive(true);
    switch (type) {
        case VignetteType::BLOODFRAME:
            StopPulse();
            showPulsatingFrame = isPulseRising = true;
            pulsatingTimer = 0;
            pulsatingTimerMod = 1;
            // The first brightening already counts as beat 1. With two beats per cycle, the second
            // one is therefore the slow one.
            simulatedHeartBeat = 1;
            break;
        case VignetteType::AIRPLANESFRAME:
            showAircraftCircling = true;
            initialPositionsSet = false;
            // The timer starts below zero and UpdateCircling waits until it is positive. With 1.35
            // the animators have 1.35 seconds to play the entry before the circling takes over.
            aircraftCirclingTimer = -aircraftFrameCircleStart;
            aircraftCurrentRadius = 0;
            SetEntryAnimated(true);
            break;
        case VignetteType::SPECIALFXFRAME:
            if (frame->vignetteFx) frame->vignetteFx->Restart();
            break;
        case VignetteType::FIREFRAME:
            overallFade.from = vignetteCanvasGroup->alpha;              // the flames may still be fading out
            break;
    }
}

void VignetteOverlay::StartVignetteFrame(Color vignetteFrameColor) {
    // The colour stays on the image, so a later StartVignette for the blood frame shows it again
    // unless another colour is set.
    if (auto* image = bloodFrameCanvasGroup ? bloodFrameCanvasGroup->object->Get<engine::Image>() : nullptr) image->color = vignetteFrameColor;
    StartVignette(VignetteType::BLOODFRAME);
}

void VignetteOverlay::StopVignettes() {
    StopFire();
    // Starts from the current alpha, so a stop in the middle of a fade causes no jump. Pulse and
    // circling are not switched off here, which keeps the picture alive while it fades.
    overallFade = {vignetteCanvasGroup, vignetteCanvasGroup->alpha, 0};
}

void VignetteOverlay::SwitchFramesOff() {
    showAircraftCircling = false;
    StopPulse();
    // The blood frame's object stays active, because StopPulse has already hidden it by its own
    // alpha.
    for (const VignetteObject& frame : vignetteObjects)
        if (frame.vignetteType != VignetteType::BLOODFRAME) frame.vignetteGameObject->SetActive(false);
}

void VignetteOverlay::StopFire() {
    if (!flameFxHolder) return;
    for (auto* flames : flameFxHolder->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) flames->Stop(false);
}

// Fades from the current alpha, because the last reward's background may still be there.
void VignetteOverlay::ShowSpecialBackground(bool show) {
    if (specialBackground) specialBackgroundFade = {specialBackground, specialBackground->alpha, show ? 1.0f : 0.0f};
}

Routine VignetteOverlay::FadeOutResluts(float delay) {
    co_await Seconds(delay);
    // The manager is looked up after the wait, not before, so the one that exists at that moment
    // is used. If there is none, nothing opens.
    if (Ref screens = IngameScreenManager::Instance()) screens->ShowScreen(IngameScreenType::LEVEL_RESULTS, ScreenTransitionType::SCALEUP, true);
}

void VignetteOverlay::Tick() {
    // Two clocks are in use: the overall fade follows the general UI time, while circling, pulse
    // and the special background follow the game's UI time.
    const float step = VaskTime::gameUITimeInfo.deltaTime;
    if (showAircraftCircling) UpdateCircling(step);
    if (showPulsatingFrame) UpdatePulse(step);
    overallFade.Update(VaskTime::generalUITimeInfo.deltaTime);
    specialBackgroundFade.Update(step);
}

void VignetteOverlay::Fade::Update(float step) {
    constexpr float seconds = 0.5f;
    if (!group) return;
    timer += step;
    group->alpha = engine::Lerp(from, to, timer / seconds);
    // Only the group is cleared. StartVignette still reads `to` after the fade has ended, to learn
    // whether the frames were stopped.
    if (timer >= seconds) group = nullptr;
}

// ---- blood

void VignetteOverlay::StopPulse() {
    showPulsatingFrame = false;
    if (bloodFrameCanvasGroup) bloodFrameCanvasGroup->alpha = 0;
}

void VignetteOverlay::UpdatePulse(float step) {
    if (Ref game = GameController::Instance(); game && game->currentGameState() == GameState::RESULTS_SCREEN) return StopPulse();
    // Each pass of the timer is half a beat: one brightens, the next fades. The check comes before
    // the timer is used, so with a positive rate `part` below never exceeds 1.
    if (pulsatingTimer > bloodFrameHeartRate) {
        pulsatingTimer = 0;
        isPulseRising = !isPulseRising;
        if (isPulseRising) {
            pulsatingTimerMod = 1;
            ++simulatedHeartBeat;
        }
    }
    // Must follow the block above, which sets the speed back to 1 for each new beat. With 2 beats
    // and a factor of 0.5, beat 2 brings the count to 2, resets it to 0 and takes 2 seconds each
    // way instead of 1; beat 3 runs at full speed again.
    if (simulatedHeartBeat >= bloodFrameHeartbeats) {
        simulatedHeartBeat = 0;
        pulsatingTimerMod = bloodFrameHeartSlowDownMod;
    }
    const float part = pulsatingTimer / bloodFrameHeartRate;
    // With the default values the alpha climbs from 0.25 to 0.5, passing 0.375 half way, and then
    // returns the same way, because the falling half uses 1 - part.
    bloodFrameCanvasGroup->alpha = engine::Lerp(bloodFrameMinAlphaDefault, bloodFrameMinAlphaHeartbeat, isPulseRising ? part : 1 - part);
    pulsatingTimer += step * pulsatingTimerMod;
}

// ---- aircraft

void VignetteOverlay::AddAircraft(const std::string& path, SceneObject* holder) {
    constexpr std::pair<const char*, float> reaches[] = {{"plane_1", 2.5f}, {"plane_2", 1.5f}, {"plane_3", 1}};
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(path, DLC::BASE_GAME);
    if (!pattern || !holder) return;
    SceneObject* flight = engine::Instantiate(pattern, holder);
    flight->ResetLocalPose();
    // A template may lack some of these planes; those are skipped. The number is the plane's
    // factor on the common radius.
    for (const auto& [name, reach] : reaches)
        if (SceneObject* plane = flight->FindInChildren(name, engine::WithInactive)) aircraft.push_back({&engine::RectTransform::Of(*plane), reach, {}});
    if (auto* clouds = flight->GetInChildren<engine::CanvasGroup>(engine::WithInactive)) aircraftCloudCanvasGroup.push_back(clouds);
}

// Enables or disables the animators of the aircraft's entry, but not those of propellers and clouds.
void VignetteOverlay::SetEntryAnimated(bool animated) const {
    // The search goes upward from each plane. Planes below the same animator set it repeatedly,
    // but to the same value.
    for (const CirclingAircraft& plane : aircraft)
        if (auto* entry = plane.place->object->GetInParents<engine::Animator>(engine::WithInactive)) entry->SetEnabled(animated);
}

void VignetteOverlay::UpdateCircling(float step) {
    aircraftCirclingTimer += step;
    if (aircraftCirclingTimer <= 0) return;
    // Runs once per start, when the entry is over. The animators go off first so that they no
    // longer compete for the positions, and the place where the entry left each plane becomes the
    // centre of its circle.
    if (!std::exchange(initialPositionsSet, true)) {
        SetEntryAnimated(false);
        for (CirclingAircraft& plane : aircraft) plane.center = plane.place->AnchoredPosition();
    }
    aircraftCurrentRadius = engine::MoveTowards(aircraftCurrentRadius, aircraftFrameCircleRadius, aircraftCirclingTimer / aircraftReachCircleTime);
    const float angle = aircraftCirclingTimer * aircraftFrameCircleSpeed;
    for (const CirclingAircraft& plane : aircraft) {
        const SceneObject& widget = *plane.place->object;
        const bool isLeft = widget.Position().x < object->Position().x, isMirrored = widget.Parent()->Scale().x < 0;
        // Makes the two sides circle as mirror images. A plane on the left has to move by +cos on
        // the screen, one on the right by -cos; below a parent with negative x scale the sign is
        // turned round once more to cancel the mirroring.
        const float side = isLeft != isMirrored ? 1 : -1;
        // At angle 0, radius 1 and reach 2.5, a plane with side 1 stands 2.5 units to the right of
        // its centre.
        plane.place->SetAnchoredPosition(plane.center + Vec2(side * std::cos(angle), std::sin(angle)) * aircraftCurrentRadius * plane.reach);
    }
}

void VignetteOverlay::FadeOutAircraft(float time) {
    Start(FadeClouds(time));
    Start(FlyOut(time));
}

Routine VignetteOverlay::FadeClouds(float time) {
    for (Tween fade(VaskTime::generalUITimeInfo, time); fade; co_await fade.Next())
        for (const auto& clouds : aircraftCloudCanvasGroup) clouds->alpha = 1 - fade.Part();
}

Routine VignetteOverlay::FlyOut(float delay) {
    // Moves the holders and not the planes, so UpdateCircling can go on placing the planes inside
    // them during the departure.
    const auto move = [](const Ref<SceneObject>& holder, Vec2 way) {
        if (holder) holder->SetLocalPosition(holder->LocalPosition() + Vec3(way, 0));
    };
    co_await Seconds(delay);
    float speed = aircraftMovementSpeed;
    // The loop is limited by time, but each step is a full frame's move. From speed 2 with
    // acceleration 0.5 the steps are 2, 2.5, 3 and so on.
    for (float timer = 0; timer <= 2.6f; timer += engine::Time::deltaTime) {
        move(aircraftLeft, aircraftLeftMoveDirection * speed);
        move(aircraftRight, aircraftRightMoveDirection * speed);
        speed += aircraftAcceleration;
        co_await NextFrame();
    }
}

} // namespace Vask
