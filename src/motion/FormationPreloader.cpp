/*
 * Builds the enemy formations of a level ahead of time and hands them out one by one.
 * InitializeAsync fills the queue in the order of the level's blocks, with each formation switched
 * off; TakeNext removes from the front, and ActivateFormation switches one on and lists it as
 * active. The search for an aircraft's formation covers that list, not the queue. GetFlightData
 * takes its paths from GlobalController, so they must be loaded there first.
 */
#include "motion/FormationPreloader.h"

#include "content/ResourceUtil.h"
#include "content/TimeLimiter.h"
#include "core/GlobalController.h"
#include "core/VaskTime.h"
#include "database/LevelData.h"
#include "database/SpawnUnitData.h"
#include "motion/FormationManager.h"
#include "save/SaveProfile.h"
#include "save/UserProfile.h"
#include "units/Aircraft.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/ALTITUDE.h"
#include "world/BattleArea.h"
#include "world/LayerManager.h"

#include <algorithm>

namespace Vask {

FIELDS(FormationPreloader, UpdateBaseMono)

Routine FormationPreloader::InitializeAsync(Ref<LevelData> levelData) {
    // The flag is set before the level is checked, so a call without a level also counts as the
    // one run.
    if (std::exchange(isCreated, true) || !levelData) co_return;
    Ref<SceneObject>& prefab = GlobalController::formationPrefab;
    std::vector<Ref<FlightPathData>>& paths = GlobalController::flightPathData;
    if (!prefab) prefab = ResourceUtil::LoadResourcePrefab("Prefabs/Gameplay/Formation", DLC::BASE_GAME);
    if (paths.empty())
        for (FlightPathData* path : ResourceUtil::LoadAllResources<FlightPathData>("Database/FlightPathData/")) paths.push_back(path);

    const GameDifficulty difficulty = UserProfile::Instance()->selectedProfile->mSelectedGameDifficulty();
    TimeLimiter limiter(GlobalController::asyncLoadTimeLimit);
    limiter.StartTimer();
    // Reset before the first block and again after each block that is played, so that the
    // formations of a played block start from fresh orders.
    LayerManager::ResetEnemyOrders();
    for (const LevelBlockData& block : levelData->blocks) {
        if (!BlockHasCorrectDifficulty(block, difficulty)) continue;
        for (const LevelBlockElement& element : block.elements) {
            if (!element.spawnUnit) continue;
            // Checked between formations, not within one, so a single slow formation can exceed
            // the limit.
            if (limiter.LimitReached()) {
                co_await NextFrame();
                limiter.StartTimer();
            }
            pool.push_back(GenerateFormation(element.spawnUnit));
        }
        LayerManager::ResetEnemyOrders();
    }
}

// One condition that fails rules the block out, so two Difficulty conditions with different values
// leave it out at every difficulty. Other condition types do not count here, and a block without
// conditions is played.
bool FormationPreloader::BlockHasCorrectDifficulty(const LevelBlockData& block, GameDifficulty difficulty) {
    return std::ranges::none_of(block.conditions, [&](const LevelBlockData::LevelBlockCondition& condition) {
        if (condition.conditionType == BlockPrerequisites::Difficulty) return condition.gamedifficulty != difficulty;
        return condition.conditionType == BlockPrerequisites::NotDifficulty && condition.notGamedifficulty == difficulty;
    });
}

// ---- formations

FormationManager* FormationPreloader::GenerateFormation(const std::shared_ptr<SpawnUnitData>& spawnUnitData) {
    Ref battleArea = BattleArea::Instance();
    SceneObject* parent = battleArea ? battleArea->Formations.Get() : nullptr;
    const Ref<SceneObject>& prefab = GlobalController::formationPrefab;
    SceneObject* made = prefab ? engine::Instantiate(prefab.Get(), parent) : SceneObject::Make("Formation", parent);
    made->SetLocalPosition(Vec3(0));
    auto* formation = made->GetOrAdd<FormationManager>();
    formation->Initialize(spawnUnitData, &VaskTime::gameplayAndFX);
    formation->ToggleFormationActivity(false, true);
    return formation;
}

void FormationPreloader::ActivateFormation(FormationManager* formation, bool registerFormation) {
    if (!formation) return;
    const Vec3 position = formation->object->Position();
    formation->object->SetPosition({position.x, position.y, 0});
    Ref wingmen = WingmanManager::Instance();
    if (wingmen && wingmen->leader) formation->AdjustSpawnPosition(wingmen->leader->altitude);
    // Drops empty entries and an earlier entry of this formation, so that one activated twice is
    // listed once, as the last.
    std::erase_if(activeFormations, [formation](const auto& other) { return !other || other == formation; });
    activeFormations.push_back(formation);
    formation->ToggleFormationActivity(true, registerFormation);
}

FormationManager* FormationPreloader::TakeNext() {
    if (pool.empty()) {
        engine::LogError("The timeline asks for more formations than there are");
        return nullptr;
    }
    FormationManager* next = pool.front().Get();
    pool.pop_front();
    return next;
}

FormationManager* FormationPreloader::GetNextFormation() {
    FormationManager* next = TakeNext();
    ActivateFormation(next, true);
    return next;
}

// Takes from the front, so the latest formations remain: with 5 waiting and a rest of 2, the first
// 3 go. A negative rest counts as 0.
void FormationPreloader::DispatchAllFormations(int rest) {
    while (int(pool.size()) > std::max(rest, 0)) pool.pop_front();
}

FormationManager* FormationPreloader::GetFormationManager(const Aircraft* aircraft) const {
    for (const auto& formation : activeFormations)
        if (formation && std::ranges::count(formation->GetAircrafts(), aircraft)) return formation.Get();
    return nullptr;
}

// Requests are counted, so each call with true needs one with false, made while the aircraft is
// still found in the same formation; otherwise its rows stay blocked.
void FormationPreloader::BlockAllMotions(Aircraft* aircraft, bool block) const {
    aircraft->motionHandler->SetUseBaseMotion(!block);
    FormationManager* formation = GetFormationManager(aircraft);
    if (!formation) return;
    formation->motionHandler->SetUseBaseMotion(!block);
    for (SubFormation* row : formation->GetSubFormations()) row->motionHandler->SetUseBaseMotion(!block);
}

// ---- flight paths

FollowSplineMotion::FlightData FormationPreloader::GetFlightData(const SpawnUnitData& spawnUnitData) {
    return GetFlightData(spawnUnitData.flightTypeDBItemID, spawnUnitData.flightVariantID, spawnUnitData.altitudeEnum);
}

FollowSplineMotion::FlightData FormationPreloader::GetFlightData(std::string_view flightTypeDBItemID, std::string_view flightVariantID,
                                                                 ALTITUDE_ENUM altitude) {
    for (const auto& data : *GlobalController::flightPathData) {
        if (!data || data->DBItemID != flightTypeDBItemID) continue;
        const FlightVariant* variant = data->GetFlightVariant(flightVariantID);
        // The first path with this ID decides: if its variant is missing or not usable, the search
        // ends with null.
        if (!variant || !variant->IsUsable()) break;
        // A copy, because the scaling below changes the points in place and would otherwise alter
        // the shared data.
        auto path = std::make_shared<std::vector<FlightPoint>>(variant->flightData);
        AdjustSplineToAltitude(*path, altitude);
        return path;
    }
    engine::LogInfo("There is no flight path ", flightTypeDBItemID, " with the variant ", flightVariantID);
    return nullptr;
}

// Multiplies in place, so a path may pass through here only once. With a size of 40 by 60 the
// point (0.5, 1) becomes (20, 60). Without a battle area nothing changes.
void FormationPreloader::AdjustSplineToAltitude(std::vector<FlightPoint>& path, ALTITUDE_ENUM altitude) {
    Ref battleArea = BattleArea::Instance();
    if (!battleArea) return;
    const Vec2 size = battleArea->GetCorrespondingBattleAreaSize(ALTITUDE::GetAltitudeFromEnum(altitude));
    for (FlightPoint& point : path) {
        point.position *= size;
        for (auto* samples : {&point.toNextPathPoint, &point.toNextLoopPoint})
            for (Vec2& sample : *samples) sample *= size;
    }
    // Each length reaches from a sample to the next one, and the last to the point that follows.
    // Samples (0, 0) and (3, 4) before a point at (3, 10) give 5 and 6. Without a valid next index
    // the last length is 0.
    const auto measure = [&path](const std::vector<Vec2>& samples, int next, std::vector<float>& lengths) {
        lengths.resize(samples.size());
        for (std::size_t i = 0; i < samples.size(); ++i) {
            const bool isLast = i + 1 == samples.size();
            const bool hasNext = next >= 0 && std::size_t(next) < path.size();
            const Vec2 end = !isLast ? samples[i + 1] : hasNext ? path[std::size_t(next)].position : samples[i];
            lengths[i] = glm::distance(samples[i], end);
        }
    };
    // A loop of its own, because the last sample is measured to another point's position, which
    // must be scaled by then.
    for (FlightPoint& point : path) {
        measure(point.toNextPathPoint, point.nextPathPointIndex, point.toNextPathPointDistance);
        measure(point.toNextLoopPoint, point.nextLoopPointIndex, point.toNextLoopPointDistance);
    }
}

} // namespace Vask
