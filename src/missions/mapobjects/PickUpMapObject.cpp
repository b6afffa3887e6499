/*
 * Turns contact with a player into collecting progress, then flies the collected graphic into that
 * player's aircraft. Contacts set the state to COLLECT, and UpdateMe uses that mark up in the next
 * frame, so progress needs a fresh contact every time. Once Gather reports completion, Collect
 * switches to MOVE, a state that ends only with the object's destruction and in which Activate and
 * Deactivate do nothing. Calls for help and fading run beside this, each with its own timer. The
 * fading routine and the methods here share visibility, through which a running fade is turned
 * round or ended.
 */
#include "missions/mapobjects/PickUpMapObject.h"

#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/constants/Missions.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/widgets/ProgressBarController.h"
#include "missions/MissionManager.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(PickUpMapObject, HoverMapObject)

void PickUpMapObject::Initialize(SceneObject* graphic, ProgressBarController* bar, PointingArrowsController* pointingArrows,
                                 float colliderSizeOverwrite, bool hidden, std::optional<SoundFxLabel> call, bool callsAgain) {
    Initialize(graphic, colliderSizeOverwrite);
    SetupHovering(bar, pointingArrows, GameConstants::Missions::PICK_UP_TIME);
    isHidden = hidden;
    signalSoundLabel = call;
    randomSfxStart = callsAgain;
    // Only the ordinary call for help can be mixed with the water sound, and only if the graphic's
    // name contains "Swim".
    swimming = call == SoundFxLabel::MissionCallingHelp && graphic->name.Text().find("Swim") != std::string::npos;
    // A random first wait keeps several objects set up together from calling at the same moment.
    playSoundTimer = engine::Random::Play().Float(0, PLAY_SIGNAL_SOUND_RATE_MAX);
}

void PickUpMapObject::UpdateMe() {
    if (VaskTime::isPaused) return;
    UpdateCall();
    // From MOVE on the graphic is a child of this object and is carried by it, so FollowGraphic
    // must no longer run.
    if (state == PICK_UP_STATE::MOVE) {
        CollectPickUpMotion();
    } else {
        FollowGraphic();
        if (state == PICK_UP_STATE::COLLECT) CollectProgress();
        else CheckReset();
    }
    // The signal is used up here, so a hidden object starts to fade out in the first frame without
    // a new contact.
    if (isHidden) FadingToggle(std::exchange(fadeInSignal, false));
}

// ---- picking up

void PickUpMapObject::CollisionDetected(Collider&, Collider& otherCollider) {
    // Without an active mission, contacts count only during normal gameplay.
    if (!IsMissionActive() && GameController::Instance()->currentGameState() != GameState::GAMEPLAY) return;
    PlayerAircraft* player = PlayerOf(otherCollider);
    if (!player || state != PICK_UP_STATE::INACTIVE || !IsSensing()) return;
    if (progressBar) progressBar->Show(true, true);
    state = PICK_UP_STATE::COLLECT;
    // Noted at every accepted contact, so the flight goes to the player whose contact completed
    // the progress.
    finalCollectingPlayer = player;
    fadeInSignal = isHidden;
}

// Adds the time of one frame to the progress. Also resets the state. While a player hovers over the object, contacts set it
// again in every frame, and the progress goes on.
void PickUpMapObject::CollectProgress() {
    state = PICK_UP_STATE::INACTIVE;
    if (Gather()) Collect();
}

// MOVE is set first, which shuts out further contacts. The anchor takes over the graphic's parent,
// position and layer before LiftOffMap changes them, so the mission manager gets a place that
// stays on the map while the graphic flies off.
void PickUpMapObject::Collect() {
    state = PICK_UP_STATE::MOVE;
    Retire();
    StopCall(false);
    Sounds::Play(SoundFxLabel::MissionCollectPeopleSuccess);
    RumbleForSuccess();

    SceneObject* place = SceneObject::Make("pickUpEffectAnchor", graphicalRepresentation->Parent());
    place->SetPosition(graphicalRepresentation->Position());
    place->SetLayer(graphicalRepresentation->Layer());
    if (IsMissionActive()) missionManager->OnMissionCollectableItemCollected(place, this);
    LiftOffMap();
}

// Moves the graphic from the map into the battle, as a child of this object, and keeps the size in which it was seen.
void PickUpMapObject::LiftOffMap() {
    SceneObject& graphic = *graphicalRepresentation;
    object->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
    object->SetLocalAngles(Vec3(0));
    object->SetLocalScale(1);
    graphic.SetParent(object, engine::KeepLocal);
    graphic.SetLocalPosition(Vec3(0));
    // The division makes up for the different scales of the two cameras: with a ratio of 2, a
    // local scale of 1 becomes 0.5. The object itself stays at scale 1, from which
    // CollectPickUpMotion shrinks it.
    graphic.SetLocalScale(graphic.LocalScale() / CameraSystem::Instance()->BackgroundCamToGameplayCamRatio());
    VaskUtil::SetLayerRecursively(&graphic, "Gameplay");
}

void PickUpMapObject::CollectPickUpMotion() {
    pickUpTimer += timeRef->deltaTime;
    const float part = pickUpTimer / GameConstants::Missions::PICK_UP_MOVEMENT_DURATION;
    if (part >= 1 || !finalCollectingPlayer) return engine::Destroy(object);
    object->SetLocalScale(1 - part);
    // Mixes from the current position, not from the start, so the flight speeds up and follows a
    // moving aircraft. At a part of 0.5, this frame alone covers half of the distance that is
    // left.
    object->SetPosition(glm::mix(object->Position(), finalCollectingPlayer->object->Position(), part));
}

// ---- calls for help

static bool IsBattleWatched() {
    Ref bars = CinematicBarsController::OfLevel();
    return !SkipHandler::IsSkippingActive() && !(bars && bars->CurrentlyCovering());
}

// A playing call is left alone until a reason for silence comes up, then it fades out and a new
// pause is drawn. The pause runs down only while the object is in view, its mission is active and
// no cutscene covers the battle. A call that isn't repeated is used up once begun, even if it is
// cut short, until Deactivate(true) allows it again.
void PickUpMapObject::UpdateCall() {
    if (!signalSoundLabel || !graphicalRepresentation) return;
    const auto pause = [] { return engine::Random::Play().Float(1, PLAY_SIGNAL_SOUND_RATE_MAX); };
    const bool isSilent = !graphicalRepresentation->IsActiveSelf() || state == PICK_UP_STATE::MOVE || !IsMissionActive() ||
                          !CameraSystem::Instance()->IsInsideGameCamera(object->Position());
    if (signalSound.IsPlaying()) {
        if (!isSilent) return;
        StopCall(true);
        playSoundTimer = pause();
    }
    if (isSilent || !IsBattleWatched()) return;
    if (!randomSfxStart) {
        if (!std::exchange(sfxHasBeenStarted, true)) Call();
    } else if (playSoundTimer > 0) {
        playSoundTimer -= VaskTime::gameplayAndFX.deltaTime;
    } else {
        Call();
        playSoundTimer = pause();
    }
}

void PickUpMapObject::Call() {
    // A swimmer uses the water sound in roughly seven of ten calls.
    const bool splutters = swimming && engine::Random::Play().Int(0, 100) <= 68;
    signalSound = Sounds::Play(splutters ? SoundFxLabel::MissionCallingHelpWater : *signalSoundLabel, {.source = object});
}

void PickUpMapObject::StopCall(bool fadeOut) {
    // The member is emptied before the sound is stopped, so a second StopCall does nothing.
    if (const HeldSound call = std::exchange(signalSound, nullptr)) call->StopSound(fadeOut);
}

// ---- seen and unseen

void PickUpMapObject::FadingToggle(bool fadeIn) {
    using enum VisibilityState;
    // Nothing to do if the graphic is already in the wanted condition or on its way there.
    if (fadeIn == (visibility == VISIBLE || visibility == FADING_IN)) return;
    const bool wasAtRest = visibility == VISIBLE || visibility == INVISIBLE;
    visibility = fadeIn ? FADING_IN : FADING_OUT;
    if (!fadeIn) DeactivateFx();
    // A manager runs the fading, because this object may become inactive meanwhile.
    if (wasAtRest) GameController::Instance()->levelBackgroundManager->Start(FadingControl());
}

Routine PickUpMapObject::FadingControl() {
    using enum VisibilityState;
    while (visibility == FADING_IN || visibility == FADING_OUT) {
        if (!ChangeVisibility(visibility == FADING_IN, false)) co_await NextFrame();
        else if (visibility == FADING_IN) visibility = VISIBLE;
        else FinishFadeOut();
    }
}

bool PickUpMapObject::ChangeVisibility(bool makeVisible, bool instant) {
    const float step = instant ? 1 : VaskTime::gameplayAndFX.deltaTime / FADING_DURATION;
    visibilityTimer = engine::Clamp01(visibilityTimer + (makeVisible ? step : -step));
    for (const Ref<engine::SpriteRenderer>& renderer : objectRenderers)
        if (renderer) renderer->color.a = visibilityTimer;
    // A frame without elapsed time never counts as the end, even if the opacity is already at its
    // limit. With a fading time of 1 second, a frame of 0.1 seconds changes the opacity by 0.1.
    return step > 0 && visibilityTimer == (makeVisible ? 1 : 0);
}

void PickUpMapObject::DeactivateFx() {
    if (objectAnimator) objectAnimator->speed = 0;
    StopCall(true);
}

void PickUpMapObject::FinishFadeOut() {
    visibility = VisibilityState::INVISIBLE;
    if (objectAnimator) {
        objectAnimator->speed = 1;
        objectAnimator->SetEnabled(false);
    }
    // The graphic goes only if Deactivate asked for it. After an ordinary fade of a hidden object
    // it stays active, ready to be shown again.
    if (std::exchange(disableOnDeactivate, false) && graphicalRepresentation) graphicalRepresentation->SetActive(false);
}

// ---- on and off

void PickUpMapObject::Activate() {
    if (state == PICK_UP_STATE::MOVE) return;
    if (progressBar) progressBar->ResetScale();
    colliderHandler->EnableAllColliders(false);
    graphicalRepresentation->SetActive(true);
    object->SetActive(true);
    ShowArrows(true);
    // Calls off a deactivation that an earlier Deactivate left to the end of its fade. The resting
    // visibility set below also ends a fading routine that still runs.
    disableOnDeactivate = false;
    ChangeVisibility(!isHidden, true);
    visibility = isHidden ? VisibilityState::INVISIBLE : VisibilityState::VISIBLE;
    if (objectFxSystem) objectFxSystem->emission.enabled = true;
    if (!objectAnimator) return;
    objectAnimator->speed = 1;
    objectAnimator->SetEnabled(true);
}

void PickUpMapObject::Deactivate(bool disableGraphic) {
    if (state == PICK_UP_STATE::MOVE) return;
    state = PICK_UP_STATE::INACTIVE;
    HideProgressBar();
    if (progressBar) progressBar->ResetScale();
    colliderHandler->DisableAllColliders(false);
    ShowArrows(false);
    object->SetActive(false);
    StopCall(false);
    // Keeping the graphic also bars a single call from sounding after the next activation, while
    // removing it clears the way for one.
    sfxHasBeenStarted = !disableGraphic;
    if (!disableGraphic || !graphicalRepresentation) return;
    disableOnDeactivate = true;
    FadingToggle(false);
}

} // namespace Vask
