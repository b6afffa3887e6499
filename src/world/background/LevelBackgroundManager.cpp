/*
 * Takes over a level's map once it is loaded and answers searches for the things on it.
 * InitializeInternalAsync finds the map's layer, CheckFocusObjects copies and sorts its lists and
 * sets the objects up, and then the mission, camera and looper get their starting values. The
 * finding methods read those lists and change nothing. Most share Filter, and the "next" ones add
 * NextOf, which relies on the lists being sorted by height, and HeightAhead, which asks
 * LevelBackgroundLooper for the view.
 */
#include "world/background/LevelBackgroundManager.h"

#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/MissionManager.h"
#include "missions/mapobjects/FocusObjectGameplayRepresentation.h"
#include "units/ground/GroundUnit.h"
#include "world/background/DestroyableBackgroundObject.h"
#include "world/background/GroundWeapon.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/LevelPrefabDetails.h"
#include "world/background/SpecialInterestObject.h"
#include "world/background/Volcano.h"
#include "world/camera/CameraSystem.h"

#include <algorithm>

namespace Vask {

FIELDS(LevelBackgroundManager, InitializableBehaviourBase, gameplayRepresentationAnchor)

static Vec3 ToWholeUnits(Vec3 corner) { return {engine::RoundHalfEven(corner.x), engine::RoundHalfEven(corner.y), corner.z}; }

// Both users drop null objects beforehand, so the 0 is only a fallback.
static float HeightOf(const Ref<SpecialInterestObject>& mapObject) { return mapObject ? mapObject->object->Position().y : 0; }

// ---- set-up

Routine LevelBackgroundManager::InitializeInternalAsync(Ref<SceneObject> levelPrefab) {
    if (!levelPrefab) co_return;
    PrefabTransform = levelPrefab;
    mapBackgroundLayer = levelPrefab->GetInChildren<LevelBackgroundLayer>(engine::WithInactive);
    VaskUtil::SetParentReset(levelPrefab.Get(), object);
    // Without details the old bounds stay. Halves go to the even neighbour: a corner at 2.5
    // becomes 2, and one at 3.5 becomes 4.
    if (const auto* details = levelPrefab->Get<LevelPrefabDetails>())
        levelBounds = engine::Bounds::FromMinMax(ToWholeUnits(details->LevelBounds.Min()), ToWholeUnits(details->LevelBounds.Max()));
    // A map without a layer has nothing to search, so the mission, camera and looper are left
    // alone too.
    if (!mapBackgroundLayer) co_return;
    // Fills the lists first, so that the finding methods have answers by the time the background
    // mission starts below.
    CheckFocusObjects();
    mapBackgroundLayer->SortAllSpriteRenderers();

    // Game and level data may both be absent. The camera then keeps its position, and the looper
    // still starts, with DelayedGuMotionReset off.
    Ref game = GameController::Instance();
    if (game && game->missionManager) game->missionManager->InitializeBackgroundMission();
    const LevelData* level = game ? game->currentLevelData.Get() : nullptr;
    if (Ref camera = CameraSystem::Instance(); camera && level)
        camera->currentBackgroundPosition = {level->backgroundOffsetX, level->backgroundOffsetY, 0};
    if (Ref looper = LevelBackgroundLooper::Instance()) {
        looper->Initialize(mapBackgroundLayer->mapSpriteRenderer);
        looper->DelayedGuMotionReset = level && level->DelayedGuMotionReset;
    }
    co_await NextFrame();
}

// Calls `setUp` on every Part below the map, inactive ones included, and returns them. The caller
// stores the list only afterwards, so a `setUp` method that reads the manager's list still sees
// the old one.
template<class Part>
static std::vector<Ref<Part>> SetUpAll(const SceneObject& map, void (Part::*setUp)()) {
    std::vector<Ref<Part>> parts;
    for (Part* part : map.GetAllInChildren<Part>(engine::WithInactive)) {
        (part->*setUp)();
        parts.push_back(part);
    }
    return parts;
}

// Builds this class's own lists from those of the layer. The order matters: clean, sort, then
// represent, because the representations must follow the sorted order.
void LevelBackgroundManager::CheckFocusObjects() {
    mapGroundUnits = mapBackgroundLayer->levelGroundUnits;
    mapFocusObjects = mapBackgroundLayer->levelInterestObjects;
    // Nulls must go before the sort and the loop below, which dereferences each entry. The layer's
    // own list keeps its nulls and its order.
    std::erase(mapFocusObjects, nullptr);
    // Objects at the same height keep the order they have in the layer's list.
    std::ranges::stable_sort(mapFocusObjects, {}, HeightOf);
    LoadSkyObjects();

    mapFocusGameplayObjects.clear();
    for (const Ref<SpecialInterestObject>& mapObject : mapFocusObjects) {
        mapObject->Initialize();
        mapFocusGameplayObjects.push_back(Represent(*mapObject));
    }
    const SceneObject& map = mapBackgroundLayer->Map();
    volcanoObjects = SetUpAll(map, &Volcano::Initialize);
    groundWeapons = SetUpAll(map, &GroundWeapon::Initialize);
    levelDestroyableObjects = SetUpAll(map, &DestroyableBackgroundObject::SetupDestroyableObject);
}

void LevelBackgroundManager::LoadSkyObjects() {
    Ref game = GameController::Instance();
    if (!game || !game->currentLevelData) return;
    for (const std::string& path : game->currentLevelData->levelSkyObjectPaths)
        skyFocusObjects.push_back(ResourceUtil::LoadResourcePrefab(path));
}

// Links both ways: the representation is initialized with the map object's scene object, and the
// map object gets a pointer back. The new scene object carries the objectID as its name.
FocusObjectGameplayRepresentation* LevelBackgroundManager::Represent(SpecialInterestObject& mapObject) const {
    SceneObject* standIn = SceneObject::Make(mapObject.objectID(), gameplayRepresentationAnchor.Get());
    auto* representation = standIn->Add<FocusObjectGameplayRepresentation>();
    representation->Initialize(mapObject.object, -1);
    mapObject.gameplayRepresentation = representation;
    return representation;
}

// ---- finding

// Returns the first `count` matches above `height`, going on from the beginning of the map.
template<class Object, class Height>
static std::vector<Object*> NextOf(std::vector<Object*> matches, int count, float height, Height heightOf) {
    // Needs `matches` in ascending height. With heights 10, 40 and 90, a `height` of 50 and a
    // `count` of 2, the rotation gives 90, 10, 40, and the result is 90, 10. If nothing lies
    // above, the order stays and the lowest comes first.
    const auto first = std::ranges::find_if(matches, [&](const Object* match) { return heightOf(match) > height; });
    if (first != matches.end()) std::ranges::rotate(matches, first);
    // A negative count gives an empty list, and one that is too large gives each match once, never
    // a second time round.
    matches.resize(std::size_t(std::clamp(count, 0, int(matches.size()))));
    return matches;
}

// Returns the height on the map at the middle of the view (`partOfView` 0), at its upper edge (1) or beyond.
static float HeightAhead(float partOfView) {
    // Uses the first camera even while the second is enabled. With that camera at 100 and a size
    // of 10, 1.1 gives 111 and 1.2 gives 112. Without a looper or camera the result is 0, so
    // searches start near the map's beginning.
    Ref looper = LevelBackgroundLooper::Instance();
    if (!looper || !looper->backgroundCamera) return 0;
    return looper->backgroundCamera->object->Position().y + looper->backgroundCamera->size * partOfView;
}

// Keeps the order of `all`, which NextOf depends on, and skips objects that are gone.
template<class Condition>
static LevelBackgroundManager::MapObjects Filter(const std::vector<Ref<SpecialInterestObject>>& all, Condition condition) {
    LevelBackgroundManager::MapObjects found;
    for (const Ref<SpecialInterestObject>& mapObject : all)
        if (mapObject && condition(*mapObject)) found.push_back(mapObject.Get());
    return found;
}

// If several objects share the name, the lowest on the map wins, wherever the view is.
SpecialInterestObject* LevelBackgroundManager::GetSpecificMapObject(std::string_view objectName) const {
    const MapObjects found = Filter(mapFocusObjects, [&](const SpecialInterestObject& one) { return one.objectID() == objectName; });
    return found.empty() ? nullptr : found.front();
}

// Starts a tenth of the view's half height beyond the upper edge, so an object that is just about
// to appear counts as passed and comes last.
LevelBackgroundManager::MapObjects LevelBackgroundManager::GetNextSpecificMapObject(std::string_view objectName, int objectCount) const {
    MapObjects matches = Filter(mapFocusObjects, [&](const SpecialInterestObject& one) { return one.objectID() == objectName; });
    return NextOf(std::move(matches), objectCount, HeightAhead(1.1f),
                  [](const SpecialInterestObject* one) { return one->object->Position().y; });
}

SpecialInterestObject* LevelBackgroundManager::GetNextSpecificMapObject(std::string_view objectName) const {
    const MapObjects found = GetNextSpecificMapObject(objectName, 1);
    return found.empty() ? nullptr : found.front();
}

// Unlike the searches by name, this one reads the layer's unsorted list and does not go on from
// the map's beginning, so near the top it can return nothing.
LevelBackgroundManager::MapObjects LevelBackgroundManager::GetNextSpecificMapObjects(int objectID, int maxObjects,
                                                                                     bool ignoreCamPosition) const {
    if (!mapBackgroundLayer) return {};
    MapObjects found = Filter(mapBackgroundLayer->levelInterestObjects,
                              [&](const SpecialInterestObject& one) { return one.objectIDNumber == objectID; });
    // Cuts before sorting. With heights 80, 20, 50 in the list and a limit of 2, only 80 and 20
    // remain, sorted to 20, 80; a view centred at 30 then leaves 80. A limit below 1 means no
    // limit.
    if (maxObjects >= 1 && int(found.size()) > maxObjects) found.resize(std::size_t(maxObjects));
    const auto heightOf = [](const SpecialInterestObject* one) { return one->object->Position().y; };
    std::ranges::stable_sort(found, {}, heightOf);
    if (!ignoreCamPosition) std::erase_if(found, [&, middle = HeightAhead(0)](const auto* one) { return heightOf(one) <= middle; });
    return found;
}

// A condition that is not given is replaced by the object's own value, so the comparison holds for
// every object.
LevelBackgroundManager::MapObjects LevelBackgroundManager::GetSpecificSpecialInterestObject(SpecialInterestType type,
                                                                                            std::optional<bool> isMissionObject,
                                                                                            std::optional<TriggerType> triggerType) const {
    return Filter(mapFocusObjects, [&](const SpecialInterestObject& one) {
        return one.specialInterestType == type && one.isMissionObject == isMissionObject.value_or(one.isMissionObject) &&
               one.triggerType == triggerType.value_or(one.triggerType);
    });
}

LevelBackgroundManager::MapObjects LevelBackgroundManager::GetAllMissionObjects() const {
    return Filter(mapFocusObjects, [](const SpecialInterestObject& one) { return one.isMissionObject; });
}

// Skips representations whose map object is gone, since the name is read from the map object. The
// result stays in ascending height, as NextOf needs.
static LevelBackgroundManager::Representations RepresentationsOf(const std::vector<Ref<FocusObjectGameplayRepresentation>>& all,
                                                                 std::string_view objectName) {
    LevelBackgroundManager::Representations found;
    for (const Ref<FocusObjectGameplayRepresentation>& one : all)
        if (one && one->objectOnMap && one->objectOnMap->objectID() == objectName) found.push_back(one.Get());
    return found;
}

FocusObjectGameplayRepresentation* LevelBackgroundManager::GetCamFocusGameplayObject(std::string_view objectName) const {
    const Representations found = RepresentationsOf(mapFocusGameplayObjects, objectName);
    return found.empty() ? nullptr : found.front();
}

// Compares the heights of the map objects, not of the representations, because HeightAhead
// measures on the map and representations stand in the battle.
LevelBackgroundManager::Representations LevelBackgroundManager::GetNextCamFocusObject(std::string_view objectName, int objectCount) const {
    return NextOf(RepresentationsOf(mapFocusGameplayObjects, objectName), objectCount, HeightAhead(1.2f),
                  [](const FocusObjectGameplayRepresentation* one) { return HeightOf(one->objectOnMap); });
}

FocusObjectGameplayRepresentation* LevelBackgroundManager::GetNextCamFocusObject(std::string_view objectName) const {
    const Representations found = GetNextCamFocusObject(objectName, 1);
    return found.empty() ? nullptr : found.front();
}

// Does nothing until a map with a layer has been set up.
void LevelBackgroundManager::ShowBackgroundLights(bool show) {
    if (mapBackgroundLayer) mapBackgroundLayer->ShowLights(show);
}

} // namespace Vask
