/*
 * Keeps two lists of map items, ground units and mission objects, each sorted by height, and
 * switches the items on and off as the view moves over the map. Initialize and
 * InitializeMissionObjects fill the lists. The choosing methods mark items by way of Choose, and
 * Tick passes both lists to ControlBackgroundObjects, which reads the marks, compares camera
 * heights with each item's limits and activates or deactivates it. DisableSpawn clears the marks
 * but not `firstActivation`, so units with `stayVisible` return on the next round of the map.
 */
#include "world/background/BackgroundObjectsManager.h"

#include "core/constants/GeneralIngame.h"
#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "missions/mapobjects/InteractiveMapObject.h"
#include "units/ground/GroundUnitSpawner.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/background/GroundWeapon.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/SpecialInterestObject.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

#include <algorithm>

namespace Vask {

FIELDS(BackgroundObjectsManager, Component, forcedSpawn)

namespace {

using MapItem = BackgroundObjectsManager::BackgroundItem;

constexpr float activationMargin = 5;       // distance above and below the view in which objects are active, too

// Null while there is no GameController, which the set-up methods and GetGroundUnitSpawners allow
// for.
LevelBackgroundManager* MapManager() {
    Ref game = GameController::Instance();
    return game ? game->levelBackgroundManager.Get() : nullptr;
}

// These helpers need a CameraSystem and a LevelBackgroundLooper to exist. Tick tests for both
// before it uses them; the choosing and finding methods rely on a running level.
float HalfView() { return CameraSystem::Instance()->backgroundCamera->size; }
float MainCameraHeight() { return LevelBackgroundLooper::Instance()->backgroundCamera->object->Position().y; }
float ReferenceCameraHeight() { return LevelBackgroundLooper::Instance()->GetBackgroundCameraReference()->object->Position().y; }
bool IsInSight(const MapItem& item) { return LevelBackgroundLooper::Instance()->IsVisibleInBackground(item.referencePosition); }

// Returns where in the battle players see the item. A ground unit's `gameRepresentation` is the invisible unit that fights, so it
// has that position. A mission object's is the object on the map, which has coordinates of its own.
Vec3 PlaceInBattle(const MapItem& item) {
    const Vec3 place = item.gameRepresentation->Position();
    return item.Spawner() ? place : LevelBackgroundLooper::PlaceInBattle(place);
}

// RoundFrom and the finding methods take the order of the list as the order on the map, so a list
// must be sorted again after items are added. Items of equal height keep the order in which they
// were added.
void SortByHeight(std::vector<MapItem>& items) {
    std::ranges::stable_sort(items, {}, [](const MapItem& item) { return item.referencePosition.y; });
}

// Clearing `enteredBattleArea` starts a new visit: ControlBackgroundObjects will not switch the
// item off until it has been inside the battle area.
void ActivateBackgroundItem(MapItem& item) {
    if (item.obj) item.obj->Activate();
    item.hasBeenActivated = item.firstActivation = true;
    item.enteredBattleArea = false;
}

// Without `instantActivation` this only marks the item, and ControlBackgroundObjects activates it
// when the camera comes near.
void Choose(MapItem& item, bool instantActivation) {
    item.willBecomeActive = item.firstActivation = true;
    if (instantActivation) ActivateBackgroundItem(item);
}

// Returns all items, starting with the first for which `isAhead` is true and going once round the map.
template<class Condition>
std::vector<MapItem*> RoundFrom(std::vector<MapItem>& items, Condition isAhead) {
    // The pointers lead into `items`, so they are valid only until the list gains or loses an
    // item.
    std::vector<MapItem*> round;
    for (MapItem& item : items) round.push_back(&item);
    // With heights 10, 50 and 90, and 50 as the first one ahead, the result is 50, 90, 10. If
    // nothing is ahead, find_if returns the end, the rotation changes nothing and the round begins
    // with the lowest item, as the map repeats.
    std::ranges::rotate(round, std::ranges::find_if(round, [&](const MapItem* item) { return isAhead(*item); }));
    return round;
}

// Shuffling before cutting gives each candidate the same chance. The clamp makes a count above the
// number of candidates take them all, and a negative count take none.
std::vector<MapItem*> DrawLots(std::vector<MapItem*> candidates, int count) {
    engine::Random::Play().Shuffle(candidates);
    candidates.resize(std::size_t(std::clamp(count, 0, int(candidates.size()))));
    return candidates;
}

} // namespace

// With a half view of 10, an item at height 100 has the limits 85 and 115. They are worked out at
// each call, so they follow a change of the camera's size.
float MapItem::lowerActivationDistance() const { return referencePosition.y - (HalfView() + activationMargin); }
float MapItem::upperActivationDistance() const { return referencePosition.y + (HalfView() + activationMargin); }

// Null for a mission object, whose `obj` is of another type. PlaceInBattle uses this to tell the
// two kinds apart.
GroundUnitSpawner* MapItem::Spawner() const { return obj.As<GroundUnitSpawner>().Get(); }

GroundUnit* MapItem::Unit() const {
    const GroundUnitSpawner* spawner = Spawner();
    return spawner && !spawner->noUnit ? spawner->logicalGroundUnit.Get() : nullptr;
}

// ---- set-up

void BackgroundObjectsManager::Initialize(float) {
    // Fresh lists also reset `spawnState` to DISABLED, so no choice made earlier carries over.
    groundUnits = {};
    missionObjects = {};
    const LevelBackgroundManager* map = MapManager();
    if (!map) return;
    allSpecialInterestObjects = map->mapFocusObjects;
    for (const Ref<GroundUnitSpawner>& spawner : map->mapGroundUnits) {
        if (!spawner) continue;
        spawner->Init();
        // A spawner without a unit gets no item, so no method that works on the list can choose
        // it.
        if (spawner->noUnit) continue;
        const GroundUnitSpawnerConfiguration& config = spawner->spawnerConfiguration;
        // The position is that of the spawner on the map, not of the unit that fights. It is
        // copied once, so the activation limits do not follow a spawner that moves later.
        groundUnits.items.push_back({spawner->logicalGroundUnit->object, spawner, Vec2(spawner->object->Position()), config.configStayVisible});
        // A unit that is enabled at the start is activated here without any mark on its item.
        // ControlBackgroundObjects therefore leaves it alone until something chooses it.
        if (config.configEnableAtStart) spawner->Activate();
        spawner->Deactivate(!config.configEnableAtStart);
    }
    SortByHeight(groundUnits.items);
    LevelBackgroundLooper::Instance()->onBackgroundLoop.AddUnique(this, &BackgroundObjectsManager::ResetAnimationOnBackgroundLoop);
    for (const Ref<GroundWeapon>& weapon : map->groundWeapons)
        if (weapon) weapon->Initialize();
}

void BackgroundObjectsManager::InitializeMissionObjects() {
    const LevelBackgroundManager* map = MapManager();
    if (!map) return;
    // Adds to the list that Initialize has emptied, so Initialize must run first. A second call
    // without it would list each object twice.
    for (const SpecialInterestObject* thing : map->GetAllMissionObjects()) {
        // Inactive children count, too. If there is none, `obj` is null and
        // ControlBackgroundObjects drops the item on its first pass.
        auto* toggled = thing->object->GetInChildren<InteractiveMapObject>(engine::WithInactive);
        missionObjects.items.push_back({thing->object, toggled, Vec2(thing->object->Position())});
        if (toggled) toggled->Deactivate(true);
    }
    SortByHeight(missionObjects.items);
}

// ---- every frame

void BackgroundObjectsManager::Tick() {
    constexpr float visibilityInterval = GameConstants::GeneralIngame::VISIBILITY_CHECK_TIMESTEP;
    if (!LevelBackgroundLooper::Instance() || !CameraSystem::Instance() || !BattleArea::Instance()) return;
    ControlBackgroundObjects(missionObjects);
    ControlBackgroundObjects(groundUnits);
    // The time is added after this test, so a check runs in the frame after the sum has reached
    // the interval.
    if (visibilityCheckTimer >= visibilityInterval) CheckVisibility();
    visibilityCheckTimer += VaskTime::gameplayAndFX.deltaTime;
}

void BackgroundObjectsManager::ControlBackgroundObjects(List& list) {
    // Must come before the loop, which uses both references without a test. Erasing keeps the
    // order by height.
    std::erase_if(list.items, [](const MapItem& item) { return !item.obj || !item.gameRepresentation; });
    if (list.items.empty()) return;
    // `ahead` makes items active before they come into view. With a half view of 10, an item at
    // height 90 has the lower limit 75, which `ahead` passes once the main camera is above 70. The
    // view's upper edge is then at 80, still 10 below the item.
    const float height = ReferenceCameraHeight(), ahead = MainCameraHeight() + 0.5f * HalfView();
    const bool isSpawning = list.spawnState == SpawnState::SELECTED || forcedSpawn;
    for (MapItem& item : list.items) {
        // The first case needs spawning to be on. The second does not, so a unit with
        // `stayVisible` that was chosen once comes back even after DisableSpawn.
        const bool isCandidate = (item.willBecomeActive && isSpawning) || (item.stayVisible && item.firstActivation);
        if (!isCandidate && !item.hasBeenActivated) continue;
        const float lower = item.lowerActivationDistance(), upper = item.upperActivationDistance();
        // The lower limit is compared with the main camera and the upper one with the reference
        // camera. The sight test keeps an item from popping up before the players' eyes.
        if (!item.hasBeenActivated && ahead > lower && height < upper && !IsInSight(item)) ActivateBackgroundItem(item);
        if (!item.hasBeenActivated) continue;
        // Once true, this stays true until the next activation. It protects an item that has just
        // become active ahead of the view: with a lower limit of 75 and the reference camera at
        // 71, the switch-off below would otherwise take it away in the same pass.
        if (!item.enteredBattleArea) item.enteredBattleArea = BattleArea::Instance()->IsInsideBattleArea(PlaceInBattle(item));
        if (item.enteredBattleArea && (height < lower || height > upper) && !IsInSight(item)) {
            // Clearing `willBecomeActive` as well makes the item free to be chosen again on a
            // later round.
            item.obj->Deactivate(!item.stayVisible);
            item.hasBeenActivated = item.willBecomeActive = false;
        }
    }
}

void BackgroundObjectsManager::CheckVisibility() {
    visibilityCheckTimer = 0;
    // One visible renderer is enough for the whole object. Renderers that no longer exist are
    // passed over, and an object without any counts as not visible.
    const auto isSeen = [](const Ref<engine::Renderer>& renderer) { return renderer && renderer->IsVisible(); };
    for (const Ref<SpecialInterestObject>& thing : allSpecialInterestObjects)
        if (thing) thing->SetVisibility(std::ranges::any_of(thing->myRenderers, isSeen));
}

// Runs each time the map repeats. Each permanent unit that was chosen before gets a routine of its
// own, because units leave the view at different times.
void BackgroundObjectsManager::ResetAnimationOnBackgroundLoop() {
    for (const MapItem& item : groundUnits.items)
        if (item.obj && item.stayVisible && item.firstActivation) Start(DelayedGroundUnitAnimationReset(item.Spawner()));
}

// Compares heights only, so a unit to the side of the view still counts. False if the unit or the
// camera is missing, which ends the wait in DelayedGroundUnitAnimationReset.
static bool IsLevelWithView(const Ref<GroundUnit>& unit) {
    Ref camera = CameraSystem::Instance();
    return unit && camera && std::abs(unit->object->Position().y - camera->gameCameraBounds.center.y) < camera->gameCameraBounds.extents.y;
}

// Waits until the unit is above or below the view, since players would otherwise see it jump. The
// spawner is tested again after each frame because it may be destroyed during the wait.
Routine BackgroundObjectsManager::DelayedGroundUnitAnimationReset(Ref<GroundUnitSpawner> spawner) {
    while (spawner && IsLevelWithView(spawner->logicalGroundUnit)) co_await NextFrame();
    // ResetAnimation moves the unit back to its home. A dead unit (`noUnit`) has left a wreck, which must not move.
    if (spawner && !spawner->noUnit) spawner->ResetAnimation();
}

// ---- choosing

void BackgroundObjectsManager::ActivateNextGroundUnits(const Choice& choice) {
    groundUnits.spawnState = SpawnState::SELECTED;
    // The limits already contain half a view and the margin. With the camera at 70 and a half view
    // of 10, units above height 85 qualify; without `spawnInCam`, `from` is 80 and they must be
    // above 95.
    const float from = choice.activationPosition.value_or(MainCameraHeight()) + choice.offsetY + (choice.spawnInCam ? 0 : HalfView());
    // Unit() is null for a dead unit, so a destroyed one is never a candidate.
    const auto isOfSide = [&](const MapItem& item) { return item.Unit() && item.Unit()->faction == choice.wantedfaction; };
    const auto isWanted = [&](const MapItem& item) {
        return isOfSide(item) && (choice.specificIDs.empty() || std::ranges::count(choice.specificIDs, item.Spawner()->spawnerConfiguration.specificID));
    };
    std::vector<MapItem*> candidates;
    // The round begins with the first wanted unit ahead, then wraps past the top of the map to the
    // lowest units.
    for (MapItem* item : RoundFrom(groundUnits.items, [&](const MapItem& one) { return from < one.lowerActivationDistance() && isWanted(one); })) {
        if (int(candidates.size()) >= choice.inNext) break;
        // Units that are already chosen, and permanent ones that are active, are passed over
        // without using up a place among the `inNext`.
        if (isWanted(*item) && !item->willBecomeActive && !(item->stayVisible && item->hasBeenActivated)) candidates.push_back(item);
        if (!isOfSide(*item) || item->hasBeenActivated || !(choice.groundUnitModifiers || choice.randomStartDelays)) continue;
        Vec3 modifiers = choice.groundUnitModifiers.value_or(Vec3(0));
        // The random delay replaces the z of `groundUnitModifiers` and is drawn anew for each
        // unit, while x and y stay as given or zero.
        if (const auto& delays = choice.randomStartDelays) modifiers.z = engine::Random::Play().Float(delays->x, delays->y);
        item->Unit()->ModifyModifiers(modifiers);
    }
    for (MapItem* item : DrawLots(candidates, choice.activationCount)) Choose(*item, choice.instantActivation);
}

void BackgroundObjectsManager::ActivateNextMissionObjectives(const Choice& choice) {
    const Ref<MissionManager>& missions = GameController::Instance()->missionManager;
    // After the mission has ended nothing more is chosen and `spawnState` stays as it was. Having
    // no mission at all does not stop the choice.
    if (const Mission* mission = missions ? missions->currentMission.Get() : nullptr)
        if (mission->state == MissionState::Failed || mission->state == MissionState::Succeeded) return;
    missionObjects.spawnState = SpawnState::SELECTED;
    const float from = choice.activationPosition.value_or(MainCameraHeight()) + choice.offsetY;
    std::vector<MapItem*> candidates;
    for (MapItem* item : RoundFrom(missionObjects.items, [&](const MapItem& one) { return from < one.lowerActivationDistance(); }))
        if (int(candidates.size()) < choice.inNext && !item->willBecomeActive) candidates.push_back(item);
    for (MapItem* item : DrawLots(candidates, choice.activationCount)) {
        // Must come before Choose, which sets this flag again when the activation is instant.
        item->hasBeenActivated = false;
        Choose(*item, choice.instantActivation);
    }
}

// Leaves `spawnState` alone. Without `instantActivation` the unit is switched on here, but its
// item is not yet marked as active, so ControlBackgroundObjects does not yet watch for it to
// leave.
void BackgroundObjectsManager::ActivateSpecificGroundUnits(int specificID, int amount, bool instantActivation) {
    int count = 0;
    for (MapItem& item : groundUnits.items) {
        if (!item.Unit() || item.Spawner()->spawnerConfiguration.specificID != specificID) continue;
        item.obj->Activate();
        Choose(item, instantActivation);
        if (++count > amount) return;
    }
}

void BackgroundObjectsManager::ActivateSpecificBackgroundObject(const SpecialInterestObject& backgroundObject) {
    for (MapItem& item : missionObjects.items)
        if (item.gameRepresentation.Get() == backgroundObject.object) return Choose(item, true);
}

// Sets the mark alone. The unit becomes active when the camera comes near, and only while spawning
// is on or `forcedSpawn` is set.
void BackgroundObjectsManager::ForceGroundUnitActivation(GroundUnitSpawner* gus) {
    for (MapItem& item : groundUnits.items)
        if (item.Spawner() == gus) item.willBecomeActive = true;
}

// ---- switching off

static bool IsFarFromView(const MapItem& item) {
    const float height = ReferenceCameraHeight();
    // The item's whole active range must lie outside the view. With the reference camera at 100
    // and a half view of 10, that means a height below 75 or above 125.
    return (item.upperActivationDistance() < height - HalfView() || item.lowerActivationDistance() > height + HalfView()) && !IsInSight(item);
}

void BackgroundObjectsManager::DisableSpawn(BackgroundObjectsType type, bool instantFullRemoval, bool onlyMissionProperty, bool includeFx) {
    const bool isGround = type == BackgroundObjectsType::GROUND_UNIT;
    List& list = isGround ? groundUnits : missionObjects;
    list.spawnState = SpawnState::DISABLED;
    for (MapItem& item : list.items) item.willBecomeActive = item.enteredBattleArea = item.hasBeenActivated = false;
    for (const MapItem& item : std::vector(list.items)) {      // a copy, because items may remove themselves from the list
        if (!item.obj) continue;
        if (isGround) {
            // Full removal without `instantFullRemoval` is only for units that are not permanent
            // and are far from the view, and never when just the mission property is to go.
            item.obj->Deactivate(instantFullRemoval || (!onlyMissionProperty && !item.stayVisible && IsFarFromView(item)));
            continue;
        }
        if (onlyMissionProperty) item.obj->RemoveMissionProperty(includeFx);
        // Hides objects that are out of view. Otherwise players would see people still wave for a rescue when the map repeats.
        if (instantFullRemoval || !IsInSight(item)) item.obj->Deactivate(true);
    }
}

void BackgroundObjectsManager::DisableMissionObjectGroundUnits() {
    for (MapItem& item : groundUnits.items) {
        item.willBecomeActive = false;
        // Fetched once before the kill, because Unit() returns null for a dead unit.
        GroundUnit* unit = item.Unit();
        if (!unit) continue;
        unit->healthHandler->KillIt(nullptr, false);
        if (unit->missionProperty) unit->missionProperty->RemoveMissionProperty(false);
    }
}

bool BackgroundObjectsManager::RemoveMapObject(const IToggled* toRemove) {
    // Shrinks the list that DisableSpawn may be working through, which is why that method loops
    // over a copy.
    return std::erase_if(missionObjects.items, [&](const MapItem& item) { return item.obj.Get() == toRemove; }) > 0;
}

void BackgroundObjectsManager::ToggleGroundUnitShooting(bool enabled, bool forced) {
    for (GroundUnit* unit : GetGroundUnits()) unit->shootingHandler->ToggleShooting(enabled, forced);
}

// ---- finding

SceneObject* BackgroundObjectsManager::GetNextActivatedMissionObject() const {
    // Objects whose upper limit the camera has passed are only a fallback. At camera height 120
    // with a half view of 10, an object at 100 has passed (limit 115) and one at 110 is returned
    // (limit 125). If all have passed, a single one is returned, but two or more give null.
    std::vector<SceneObject*> passed;
    for (const MapItem& item : missionObjects.items) {
        if (!item.willBecomeActive || !item.obj) continue;
        SceneObject* thing = item.obj.As<Component>()->object;
        if (item.upperActivationDistance() > MainCameraHeight()) return thing;
        passed.push_back(thing);
    }
    return passed.size() == 1 ? passed.front() : nullptr;
}

GroundUnitSpawner* BackgroundObjectsManager::GetNextActivatedGroundUnit(bool permanent, int unitNumber) const {
    GroundUnitSpawner* found = nullptr;
    int number = 0;
    for (const MapItem& item : groundUnits.items) {
        if (!(permanent ? item.stayVisible : item.willBecomeActive)) continue;
        // `found` is overwritten as the loop climbs. Of three units, number 1 stops at the second,
        // while number 7 never matches and leaves the third. A negative number never matches
        // either, so the last unit ahead of the camera remains.
        if (unitNumber >= 0 || item.lowerActivationDistance() > MainCameraHeight()) found = item.Spawner();
        if (number++ == unitNumber) break;
    }
    return found;
}

std::vector<GroundUnit*> BackgroundObjectsManager::GetGroundUnits() const {
    std::vector<GroundUnit*> units;
    for (const MapItem& item : groundUnits.items)
        if (GroundUnit* unit = item.Unit()) units.push_back(unit);
    return units;
}

std::vector<Ref<GroundUnitSpawner>> BackgroundObjectsManager::GetGroundUnitSpawners() const {
    // Returns the map's full list, including spawners without a living unit, which GetGroundUnits
    // leaves out.
    const LevelBackgroundManager* map = MapManager();
    return map ? map->mapGroundUnits : std::vector<Ref<GroundUnitSpawner>>();
}

std::vector<BackgroundObjectsManager::OverlayShape> BackgroundObjectsManager::DrawOverlay() const {
    const Color magenta{1, 0, 1, 1}, cyan{0, 1, 1, 1};
    std::vector<OverlayShape> shapes;
    // The height of the shape is the whole active range, 30 for a half view of 10.
    for (const MapItem& item : groundUnits.items)
        shapes.push_back({item.referencePosition, {2, item.upperActivationDistance() - item.lowerActivationDistance()}, magenta, false});
    for (const MapItem& item : missionObjects.items)
        if (item.willBecomeActive) shapes.push_back({item.referencePosition, {2, 2}, cyan, true});
    return shapes;
}

} // namespace Vask
