/*
 * Runs one cutscene, whose clip moves anchors while actors hang on them. Preload fills slots with
 * pooled aircraft and copies of objects and freezes the clip at its first pose; InitializeCutscene
 * then brings in units of the level for the slots that the event names. StartCutscene makes this
 * the current cutscene, PlayClip ties the actors to their anchors, and Tick counts the time until
 * isActive falls. EndClip sends on every actor that fights afterwards, while StopCutscene returns
 * the level's units and gives up the place as current cutscene. The functions at the end build the
 * list of slots on a stage.
 */
#include "story/cutscenes/CutsceneHandler.h"

#include "bosses/common/Boss.h"
#include "core/time/VaskTime.h"
#include "database/events/EventData_Story.h"
#include "database/levels/SpawnUnitData.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "motion/MotionHandler.h"
#include "story/cutscenes/CutsceneActorAction.h"
#include "units/contacts/ColliderHandler.h"
#include "units/pools/AircraftPool.h"
#include "units/pools/BossPreloader.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(CutsceneActor, void, actorAnchorTransform, actorObject, actorAircraftID, actorType, actorScaleFactor, willBeEnemy, enemyData, actorComment,
       actorPreviewSprite, actorPreviewRenderer, actorPreviewColor)
FIELDS(CutsceneHandler, Component, thisAnimator, cutsceneActors, cutsceneCampaign, stageSizeMax, stageColor, stageSpriteRenderer,
       dummySpriteDefault, tempActorSlots)

// Returns an entry of one of the event's lists, or `usual` if the list is too short for it.
template<class List>
static typename List::value_type EntryOr(const List& list, std::size_t index, typename List::value_type usual) {
    return index < list.size() ? list[index] : usual;
}

void CutsceneHandler::OnCreate() {
    engine::Destroy(object->Find("Stage"));
    if (!thisAnimator) thisAnimator = object->Get<engine::Animator>();
}

// Takes the component that the anchor already has, or adds one, and ties it to this handler. The
// anchor must not be null. Slot 0 gets the ID 1.
CutsceneActorAction& CutsceneHandler::ActionOf(std::size_t slot) {
    CutsceneActor& actor = cutsceneActors[slot];
    actor.actorActionReference = actor.actorAnchorTransform->GetOrAdd<CutsceneActorAction>();
    actor.actorActionReference->myCutsceneHandler = this;
    actor.actorActionReference->myActorID = int(slot) + 1;
    return *actor.actorActionReference;
}

// Looks up a slot, counted from 0, among those the event fills from the level. With
// modifiedActorNr {2, 0} and a count of 2, slot 0 gives 1 and slot 1 gives -1. The result is the
// index into the event's other lists for modified actors.
int CutsceneHandler::GetModificationNr(int actorId, const EventData_Cutscene& data) {
    for (int i = 0; i < data.modifiedActorCount && i < std::ssize(data.modifiedActorNr); ++i)
        if (data.modifiedActorNr[std::size_t(i)] == actorId) return i;
    return -1;
}

SceneObject* CutsceneHandler::FocusActor(int actorId) {
    if (actorId < 0 || actorId >= std::ssize(cutsceneActors)) return nullptr;
    lastFocusActor = cutsceneActors[std::size_t(actorId)].actorAnchorTransform;
    return lastFocusActor.Get();
}

// ---- while the level loads

void CutsceneHandler::Preload(const EventData_Cutscene& data) {
    for (std::size_t slot = 0; slot < cutsceneActors.size(); ++slot) {
        const CutsceneActor& actor = cutsceneActors[slot];
        if (actor.actorPreviewRenderer) engine::Destroy(actor.actorPreviewRenderer.Get());
        if (!actor.actorAnchorTransform || GetModificationNr(int(slot), data) >= 0) continue;
        if (actor.IsAircraft()) PreloadAircraft(slot, data);
        else if (actor.actorObject) PreloadObject(slot, data);
    }
    if (!thisAnimator) return;
    // Tick sets the speed once the clip plays. Until then the anchors stand as in the first frame,
    // and TakeIn sends units of the level to those places.
    thisAnimator->speed = 0;
    thisAnimator->ShowPoseAt(0);
}

void CutsceneHandler::PreloadAircraft(std::size_t slot, const EventData_Cutscene& data) {
    const CutsceneActor& actor = cutsceneActors[slot];
    Ref pool = AircraftPool::Instance();
    Aircraft* aircraft = actor.enemyData ? pool->GetEventAircraft(*actor.enemyData) : nullptr;
    if (!aircraft) return engine::LogError("The cutscene ", object->name.Text(), " goes on without its aircraft ", actor.actorAircraftID);
    if (Ref projectiles = ProjectilePool::Instance()) projectiles->GenerateProjectilesForSpecificAircraft(*pool->TranslateAircraftID(aircraft->dbID), 1);
    // ConvertToEnemy reads the altitude from enemyData, so the later flight path fits the altitude
    // at which the aircraft played its part.
    actor.enemyData->altitudeEnum = data.altitudeEnum;
    aircraft->SetNewAltitude(data.altitudeEnum, true, false);

    const bool shoots = aircraft->alwaysAllowShooting;
    // An aircraft that may shoot at any time gets its guns now. For any other one, guns and
    // colliders are off until ConvertToEnemy turns them on.
    aircraft->BeginLife({.part = shoots ? NewLife::Part::Bystander : NewLife::Part::Later,
                         .fire = shoots ? std::make_shared<BarrageShootingBehaviour>() : nullptr});
    aircraft->shootingHandler->isActive = aircraft->enteredBattleArea = shoots;
    aircraft->motionHandler->StandStill(true);
    if (!shoots) aircraft->colliderHandler->DisableAllColliders(true);

    const Vec3 scale = aircraft->object->LocalScale();
    aircraft->object->SetParent(actor.actorAnchorTransform.Get(), engine::KeepLocal);
    aircraft->object->ResetLocalPose();
    aircraft->object->SetLocalScale(scale);
    CutsceneActorAction& action = ActionOf(slot);
    // Searches below the anchor, so the aircraft must hang there by now.
    action.InitializeActor();
    action.myActorTransform = aircraft->object;
    action.willMorphBack = true;
}

void CutsceneHandler::PreloadObject(std::size_t slot, const EventData_Cutscene& data) {
    const CutsceneActor& actor = cutsceneActors[slot];
    ALTITUDE* altitude = ALTITUDE::GetAltitudeFromEnum(data.altitudeEnum);
    SceneObject* made = engine::Instantiate(actor.actorObject.Get(), actor.actorAnchorTransform.Get());
    made->ResetLocalPose();
    // With an altitude factor of 0.5, 2 from the event and 1.5 from the slot, the scale is 1.5.
    // The event's actorScale is indexed by slot, not by modification number.
    made->SetLocalScale(altitude->scaleFactor * EntryOr(data.actorScale, slot, 1) * actor.actorScaleFactor);
    LayerManager::SetSortingLayer(made->GetAllInChildren<engine::Renderer>(engine::WithInactive), LayerManager::GetSortingLayerForALtitude(altitude),
                                  RelativeSorting::MIDDLE);
    CutsceneActorAction& action = ActionOf(slot);
    action.InitializeActor();
    action.myActorTransform = made;
}

// ---- the cast

CutsceneHandler::Cast CutsceneHandler::InitializeCutscene(const EventData_Cutscene& data) {
    Cast cast;
    cutsceneCutscenes.clear();
    clipDuration = data.eventDuration;
    for (std::size_t slot = 0; slot < cutsceneActors.size(); ++slot) {
        const Ref<SceneObject> anchor = cutsceneActors[slot].actorAnchorTransform;
        const int modificationNr = anchor ? GetModificationNr(int(slot), data) : -1;
        // The cast holds only units: a slot that takes in another cutscene, or whose wingman or
        // boss is not there, adds nothing.
        if (auto* unit = modificationNr < 0 ? nullptr : TurnToActor(std::size_t(modificationNr), data, slot)) cast.push_back({unit, anchor});
    }
    return cast;
}

VaskModularUnit* CutsceneHandler::TurnToActor(std::size_t modificationNr, const EventData_Cutscene& data, std::size_t slot) {
    CutsceneActor& actor = cutsceneActors[slot];
    VaskModularUnit* unit = nullptr;
    switch (EntryOr(data.modifiedActorType, modificationNr, ToActorType::WINGMAN)) {
        case ToActorType::WINGMAN:
            if (modificationNr < data.wingmanActorNames.size()) unit = WingmanManager::Instance()->GetWingman(data.wingmanActorNames[modificationNr], false);
            break;
        case ToActorType::BOSS: unit = BossPreloader::Instance()->bossReference.Get(); break;
        case ToActorType::CUTSCENE_OBJECT:
            // The cutscene that is current now becomes an actor of this one. It must be read
            // before StartCutscene, which replaces currentCutsceneHandler.
            if (Ref running = GameController::Instance()->currentCutsceneHandler) {
                cutsceneCutscenes.push_back(running);
                running->object->SetParent(actor.actorAnchorTransform.Get(), engine::KeepWorld);
                running->object->SetLocalPosition(Vec3(0));
                running->object->SetLocalAngles(Vec3(0));
            }
            break;
    }
    if (!unit) return nullptr;
    // A unit that is still an actor in another cutscene leaves that first.
    if (auto* other = unit->object->GetInParents<CutsceneActorAction>(engine::WithInactive)) other->MorphBack();
    actor.actorObject = unit->object;
    // An earlier part has by now put the unit back under its old parent, so TakeIn remembers that
    // one and not the other cutscene's anchor.
    ActionOf(slot).TakeIn(*unit, data, EntryOr(data.teleportModifiedActor, modificationNr, false));
    return unit;
}

// ---- the clip

void CutsceneHandler::StartCutscene() {
    isActive = true;
    GameController::Instance()->currentCutsceneHandler = this;
}

void CutsceneHandler::PlayClip() {
    isPlaying = true;
    for (const CutsceneActor& actor : cutsceneActors)
        if (actor.actorActionReference) actor.actorActionReference->HangOnAnchor();
}

void CutsceneHandler::Tick() {
    if (!isActive || !isPlaying) return;
    if (thisAnimator) thisAnimator->speed = playbackSpeed * GlobalController::Instance()->skipTimeScale;
    clipTimer += VaskTime::gameplayAndFX.deltaTime;
    // The event's duration ends the clip, not the animator: with 5 seconds, isActive is still true
    // at 4.9 and false at 5.
    isActive = clipTimer < clipDuration;
}

void CutsceneHandler::ReleaseNestedCutscenes() {
    // The exchange empties the list, so StopCutscene finds nothing to move if EndClip has been
    // here already.
    for (const Ref<CutsceneHandler>& nested : std::exchange(cutsceneCutscenes, {}))
        if (nested) nested->object->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
}

void CutsceneHandler::EndClip() {
    ReleaseNestedCutscenes();
    for (const CutsceneActor& actor : cutsceneActors)
        if (actor.actorActionReference) actor.actorActionReference->MorphBack();
}

void CutsceneHandler::StopCutscene() {
    isActive = false;
    ReleaseNestedCutscenes();
    // Aircraft that the cutscene brought along are left as they are, so stopping it makes no new
    // enemies.
    for (const CutsceneActor& actor : cutsceneActors)
        if (Ref action = actor.actorActionReference; action && action->specialActor) action->MorphBack();
    // Another cutscene may have started since and be the current one; it must stay so.
    if (Ref game = GameController::Instance(); game->currentCutsceneHandler == this) game->currentCutsceneHandler = nullptr;
}

void CutsceneHandler::Reset() {
    // Returns no actor to the fight, and afterwards EndClip and StopCutscene have no slots to work
    // on, so they must come first where actors are to return.
    cutsceneActors.clear();
    for (const Ref<CutsceneHandler>& nested : std::exchange(cutsceneCutscenes, {}))
        if (nested) nested->Reset();
}

// ---- building a stage

Color CutsceneHandler::SetupRandomColor(int index) {
    // The colour follows from the number, with nothing random: 1 is green, 2 is red, and 0 or 7
    // gives white.
    constexpr Color colors[] = {{0, 1, 0, 1}, {1, 0, 0, 1}, {1, 0.92f, 0.016f, 1}, {0, 0, 1, 1}, {0.5f, 0.5f, 0.5f, 1}, {0, 1, 1, 1}};
    return index >= 1 && index <= std::ssize(colors) ? colors[index - 1] : Color(1, 1, 1, 1);
}

void CutsceneHandler::AddSlot(SceneObject& anchor, int number, std::string comment) {
    CutsceneActor& actor = cutsceneActors.emplace_back();
    actor.actorAnchorTransform = &anchor;
    actor.actorComment = std::move(comment);
    actor.actorPreviewRenderer = anchor.GetOrAdd<engine::SpriteRenderer>();
    actor.actorPreviewRenderer->sprite = actor.actorPreviewSprite = dummySpriteDefault;
    actor.actorPreviewRenderer->color = actor.actorPreviewColor = SetupRandomColor(number);
    ActionOf(cutsceneActors.size() - 1).myActorID = number;
}

void CutsceneHandler::LockCurrentSlots() {
    // Counted before slots without an anchor are dropped, so new names go on from the old count.
    // With 5 slots, one of them without an anchor, 4 stay and the next one is Actor_06.
    const int before = int(cutsceneActors.size());
    FixLockedActors();
    SceneObject* slots = object->Find("ActorSlots");
    if (!slots) slots = SceneObject::Make("ActorSlots", object);
    for (int number = before + 1; number <= before + tempActorSlots; ++number)
        AddSlot(*SceneObject::Make(engine::Format("Actor_{0:D2}", number), slots), number, "New Actor arrived! Introduce yourself!");
    tempActorSlots = 0;
}

void CutsceneHandler::FixLockedActors() {
    // The slots behind a removed one move up, so the same number in an event then means another
    // slot.
    std::erase_if(cutsceneActors, [](const CutsceneActor& actor) { return !actor.actorAnchorTransform; });
}

void CutsceneHandler::ReloadActors() {
    // Only the anchors survive: each child gets a fresh slot, and the aircraft, objects and scales
    // set in the old ones are lost.
    cutsceneActors.clear();
    if (const SceneObject* slots = object->Find("ActorSlots"))
        for (SceneObject& anchor : slots->Children()) AddSlot(anchor, int(cutsceneActors.size()) + 1, "RELOADED!");
}

void CutsceneHandler::HireActor(SceneObject* actorObject, int slotNumber) {
    // Slot numbers count from 1 here, unlike in FocusActor: number 1 fills index 0.
    if (slotNumber < 1 || slotNumber > std::ssize(cutsceneActors)) return engine::LogError("WARNING: ACTOR SLOT NOT AVAILABLE! CHECK ARRAY SIZE!");
    cutsceneActors[std::size_t(slotNumber - 1)].actorObject = actorObject;
}

} // namespace Vask
