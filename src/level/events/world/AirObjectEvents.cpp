/*
 * Puts copies of template objects into the sky, moves them and takes them away again. The spawn
 * event copies a template from skyFocusObjects and enters the copy in activeSkyObjects, where the
 * despawn event later finds it by name. Both events remove objects through RemoveSkyObject, which
 * takes the object off that list before it is destroyed. While an event still moves its object it
 * holds a reference, and it drops this when it lets go.
 */
#include "level/events/world/AirObjectEvents.h"

#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "story/cutscenes/CutsceneHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Event_AirObjectSpawn, LevelEvent)
FIELDS(Event_AirObjectDespawn, LevelEvent)
FIELDS(Event_AirObjectFollowing, LevelEvent)
FIELDS(Event_AirObjectHunting, LevelEvent)

static LevelBackgroundManager& AirObjectKeeper() { return *GameController::Instance()->levelBackgroundManager; }

// Returns the first object with this name, or null after a warning. New copies are added at the
// end of the list, so among several with one name the oldest is found.
static SceneObject* FindAirObject(const std::vector<Ref<SceneObject>>& objects, const std::string& name) {
    for (const Ref<SceneObject>& one : objects)
        if (one && one->name.Text() == name) return one.Get();
    engine::LogWarning("There is no air object \"", name, "\"");
    return nullptr;
}

// Stops the emission and waits until the last particles must have died: with lifetimes of up to
// 1.5 and 4 seconds it waits 4. The reference is passed by value because the coroutine outlives
// its caller.
static Routine BurnOut(Ref<SceneObject> flare) {
    float longest = 0;
    for (auto* fire : flare->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) {
        fire->Stop();
        longest = std::max(longest, fire->startLifetime.max);
    }
    co_await WaitOn(VaskTime::gameplayAndFX, longest);
    // The object may have been destroyed during the wait.
    if (flare) engine::Destroy(flare.Get());
}

static void RemoveSkyObject(Ref<SceneObject> skyObject) {
    if (!skyObject) return;
    // Off the list at once, even if it still burns out, so that a despawn event cannot find it
    // again.
    std::erase(AirObjectKeeper().activeSkyObjects, skyObject);
    if (skyObject->GetInChildren<engine::SpriteRenderer>(engine::WithInactive)) engine::Destroy(skyObject.Get());
    else GameController::Instance()->Start(BurnOut(skyObject));         // only fire or smoke, which burns out first
}

// Converts a place in the view to one in the world: {0, 0} is the middle of the view, {0.5, 0.5} its upper right corner.
static Vec2 PlaceInView(Vec2 part) {
    // With the camera at {10, 0} and a view of 20 by 12, {0.5, 0.5} gives {20, 6}.
    Ref camera = CameraSystem::Instance();
    return Vec2(camera->gameCamera->object->Position()) + part * Vec2(camera->gameCameraBounds.Size());
}

// ---- spawning

void Event_AirObjectSpawn::Begin() {
    // The event takes time only if the object moves, grows or vanishes at the end. Otherwise the
    // timeline goes on at once. A missing template does not change this timing.
    const float duration = record->moveObject || record->changeScale || record->autoDespawn ? record->eventDuration : 0;
    const SceneObject* pattern = FindAirObject(AirObjectKeeper().skyFocusObjects, record->eventObjectName);
    if (!pattern) return OnEventFinished(duration);

    airObject = engine::Instantiate(pattern, AirObjectKeeper().object);
    // The despawn event searches for this name, so the copy must bear exactly the template's.
    airObject->name = pattern->name;
    airObject->SetActive(true);
    airObject->SetPosition(Vec3(StartingPlace(), 0));
    // HangOnWingman and LayOnMap set the scale again, without the altitude's factor.
    airObject->SetLocalScale(record->objectScaleMod * ALTITUDE::GetAltitudeFromEnum(record->altitude)->scaleFactor);
    if (record->parentAtWingman && !HangOnWingman()) {
        // The copy is not on the list yet, so this only destroys it. The event then has nothing to
        // show and ends without using its duration.
        RemoveSkyObject(std::exchange(airObject, nullptr));
        return OnEventFinished(0);
    }
    airObject->SetLocalAngles(record->objectRotation);
    Paint();
    // Both ends of the path are fixed in the world now, from the view as it is at this moment.
    // Later camera movement does not shift them.
    startPos = Vec3(PlaceInView(record->spawnPosition), 0);
    targetPos = Vec3(PlaceInView(record->targetPosition), 0);
    if (record->moveWithBackground) LayOnMap();
    // Must come after the object has its parent, because hanging it on a pilot or laying it on the
    // map changes the local scale. A scale of 2 and a factor of 1.5 give 3.
    fullScale = airObject->LocalScale() * record->newScaleFactor;
    AirObjectKeeper().activeSkyObjects.push_back(airObject);
    OnEventFinished(duration);
    Start(Play());
}

// Tries the focus object, then the first active player, then the view, and falls through if one is
// missing. Next to an object or player, spawnPosition is an offset in world units; in the view it
// is a share of the view's size.
Vec2 Event_AirObjectSpawn::StartingPlace() const {
    if (record->spawnAtFocusObject) {
        Ref cutscene = GameController::Instance()->currentCutsceneHandler;
        const bool isAtActor = record->focusObject == FocusObjectType::CUTSCENE_OBJ && cutscene && cutscene->lastFocusActor;
        if (Ref focus = isAtActor ? cutscene->lastFocusActor : CameraSystem::Instance()->focusTarget)
            return Vec2(focus->Position()) + record->spawnPosition;
    }
    const std::vector<PlayerAircraft*> players = WingmanManager::Instance()->GetActivePlayerAircrafts();
    if (record->spawnAtPlayer && !players.empty()) return Vec2(players.front()->object->Position()) + record->spawnPosition;
    return PlaceInView(record->spawnPosition);
}

bool Event_AirObjectSpawn::HangOnWingman() {
    const Wingman* carrier = WingmanManager::Instance()->GetWingman(record->parentWingman, false);
    if (!carrier || carrier->IsDead) return false;
    // The parent comes first, since the local scale and position set next refer to it. Here
    // spawnPosition is an offset from the carrier.
    airObject->SetParent(carrier->object, engine::KeepWorld);
    airObject->SetLocalScale(record->objectScaleMod);
    airObject->SetLocalPosition(Vec3(record->spawnPosition, 0));
    const std::vector<engine::Renderer*> parts = airObject->GetAllInChildren<engine::Renderer>(engine::WithInactive);
    LayerManager::SetSortingLayer(parts, LayerManager::GetSortingLayerForALtitude(carrier->altitude), RelativeSorting::TOP);
    LayerManager::SortRelativeOverAndUnder(parts, carrier);
    return true;
}

void Event_AirObjectSpawn::Paint() const {
    // An object on a pilot keeps the sorting that HangOnWingman gave it, above its carrier.
    if (record->overwriteSorting && !record->parentAtWingman) {
        const std::vector<engine::Renderer*> parts = airObject->GetAllInChildren<engine::Renderer>(engine::WithInactive);
        const ALTITUDE* altitude = ALTITUDE::GetAltitudeFromEnum(record->altitude);
        LayerManager::SetSortingLayer(parts, LayerManager::GetSortingLayerForALtitude(altitude), record->altitudeSorting);
    }
    // The default colour means that the template keeps its own colours.
    if (record->objectColor == Color()) return;
    for (auto* part : airObject->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive)) part->color = record->objectColor;
}

void Event_AirObjectSpawn::LayOnMap() const {
    Ref map = AirObjectKeeper().mapBackgroundLayer;
    Ref looper = LevelBackgroundLooper::Instance();
    // Without a map or looper the object stays in the sky where it was placed.
    if (!map || !looper) return;
    airObject->SetParent(map->object, engine::KeepWorld);
    airObject->SetLocalScale(record->objectScaleMod);
    VaskUtil::SetLayerRecursively(airObject.Get(), "Background");
    VaskUtil::SetSortingLayerNameRecursively(*airObject, "Default");
    airObject->SetPosition(Vec3(Vec2(looper->GetBackgroundCameraReference()->object->Position()), 0));
}

Routine Event_AirObjectSpawn::Play() {
    // The object is checked before each step, because GiveBack may have let go of it in the
    // meantime.
    for (Tween show(VaskTime::levelExecution, record->eventDuration); show && airObject; co_await show.Next()) Show(show.Part());
    Settle();
}

void Event_AirObjectSpawn::Show(float part) const {
    // The path starts and ends gently: after a quarter of the time about 16 % of the way is done.
    // The scale grows evenly from 0.
    if (record->moveObject) airObject->SetPosition(glm::mix(startPos, targetPos, glm::smoothstep(0.0f, 1.0f, part)));
    if (record->changeScale) airObject->SetLocalScale(fullScale * part);
}

// Runs at the end of Play and from GiveBack, whichever comes first; the null afterwards makes the
// other call harmless. Showing part 1 brings an event that was cut short to its end state.
void Event_AirObjectSpawn::Settle() {
    if (!airObject) return;
    Show(1);
    if (record->autoDespawn) RemoveSkyObject(airObject);
    airObject = nullptr;
}

// ---- removing

void Event_AirObjectDespawn::Begin() {
    skyObject = FindAirObject(AirObjectKeeper().activeSkyObjects, record->skyObjectName);
    Start(MoveOut());
}

Routine Event_AirObjectDespawn::MoveOut() {
    // If no object was found, the flight is skipped and the event just finishes.
    if (skyObject && record->movingOut) {
        // moveOutTarget is a distance, not a place: from {2, 3}, a target of {0, 10} ends at {2,
        // 13}.
        const Vec3 from = skyObject->Position();
        for (Tween flight(VaskTime::gameplayAndFX, record->eventDuration); flight && skyObject; co_await flight.Next())
            skyObject->SetPosition(from + Vec3(record->moveOutTarget, 0) * flight.Part());
    }
    GiveBack();
    OnEventFinished(0);
}

void Event_AirObjectDespawn::GiveBack() { RemoveSkyObject(std::exchange(skyObject, nullptr)); }

} // namespace Vask
