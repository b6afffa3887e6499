/*
 * Turns the contact of a low-flying player with a place on the map into a delivery of cargo.
 * CollisionDetected and UpdateMe work together through `state`: a contact marks the frame as
 * hovered, and the next update uses up that mark to fill the bar, or lets it drain if there is
 * none. A full bar leads to Deliver, which hands the cargo to the graphic, reports the success and
 * destroys this object. From then on the cargo falls by itself.
 */
#include "missions/mapobjects/DropSpotMapObject.h"

#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/constants/Missions.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "hud/widgets/ProgressBarController.h"
#include "missions/MissionManager.h"
#include "missions/mapobjects/DropMissionObject.h"
#include "units/contacts/ColliderHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/background/SpecialInterestObject.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

FIELDS(DropSpotMapObject, HoverMapObject)

void DropSpotMapObject::Initialize(SceneObject* graphic, ProgressBarController* bar, PointingArrowsController* pointingArrows,
                                   DropMissionObject* cargo) {
    // This comes first because it finds objectFxSystem, without which SetSmoking does nothing.
    Initialize(graphic, ownSize);
    SetupHovering(bar, pointingArrows, GameConstants::Missions::HOVER_TIME_DROP);
    SetSmoking(false);
    drop = cargo;
    drop->object->SetActive(false);
    specialIntrestObject = object->GetInParents<SpecialInterestObject>(engine::WithInactive);
}

void DropSpotMapObject::CollisionDetected(Collider&, Collider& otherCollider) {
    // A player who is just changing between altitudes does not count as flying low.
    const bool fliesLow = otherCollider.colliderHandler->colliderObject->altitude == &ALTITUDE::LOW && !WingmanManager::Instance()->layerChangeActive;
    // A second player who touches the place in the same frame finds the state HOVERING already, so
    // two players fill the bar no faster than one.
    if (!fliesLow || state != DROP_STATE::INACTIVE || !IsSensing()) return;
    state = DROP_STATE::HOVERING;
    if (progressBar) progressBar->Show(true, false);
    if (progressSoundFx.IsPlaying()) return;
    progressSoundFx = Sounds::Play(SoundFxLabel::ParachuteLoading, {.source = otherCollider.anchor});
}

void DropSpotMapObject::UpdateMe() {
    // During a pause the progress neither grows nor drains, and a state of HOVERING is kept for
    // the first update afterwards.
    if (VaskTime::isPaused) return;
    FollowGraphic();
    if (state == DROP_STATE::HOVERING) return DropProgress();
    CheckReset();
    progressSoundFx.StopNow();
}

// Called in the state HOVERING. Adds the time of one frame to the progress, and sets the state to INACTIVE. While a player
// hovers over the place, CollisionDetected sets it back to HOVERING in every frame, so the progress goes on.
void DropSpotMapObject::DropProgress() {
    state = DROP_STATE::INACTIVE;
    // While the mission is not active, hovering adds nothing, but it still keeps the bar from
    // draining, because UpdateMe does not reach CheckReset.
    if (IsMissionActive() && Gather()) Deliver();
}

void DropSpotMapObject::Deliver() {
    // The graphic becomes the parent because this object is about to be destroyed, and because the
    // cargo then lands on the place even if the graphic moves.
    drop->object->SetParent(graphicalRepresentation.Get(), engine::KeepWorld);
    drop->object->SetLocalPosition(Vec3(0));
    VaskUtil::SetLayerRecursively(drop->object, "Background");
    // Parent and position have to be settled by now, since the cargo's Fall reads its start from
    // them.
    drop->object->SetActive(true);
    missionManager->OnSuccessfullDrop();
    missionManager->PlayCollectFX(graphicalRepresentation.Get(), nullptr);
    SetSmoking(false);
    Retire();
    progressSoundFx.StopNow();
    engine::Destroy(object);
}

void DropSpotMapObject::SetSmoking(bool smokes) const {
    if (objectFxSystem) objectFxSystem->emission.enabled = smokes;
}

// ---- on and off

void DropSpotMapObject::Activate() {
    graphicalRepresentation->SetActive(true);
    object->SetActive(true);
    ShowArrows(true);
    SetSmoking(true);
    colliderHandler->EnableAllColliders(false);
}

void DropSpotMapObject::Deactivate(bool disableGraphic) {
    state = DROP_STATE::INACTIVE;
    colliderHandler->DisableAllColliders(false);
    if (disableGraphic) graphicalRepresentation->SetActive(false);
    object->SetActive(false);
    ShowArrows(false);
    HideProgressBar();
    progressSoundFx.StopNow();
}

void DropSpotMapObject::RemoveMissionProperty(bool includeFx) {
    // The base class leaves an effect with the tag "Ignore" running, so the smoke is switched off
    // here whatever its tag.
    if (includeFx) SetSmoking(false);
    HoverMapObject::RemoveMissionProperty(includeFx);
}

} // namespace Vask
