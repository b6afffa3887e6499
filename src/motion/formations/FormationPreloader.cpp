/*
 * Builds the formations of a level ahead of time and keeps them switched off in a queue until the
 * timeline asks for them. InitializeAsync walks through the level's blocks in order and spreads
 * the work over several frames. GetNextFormation takes the front entry and passes it to
 * ActivateFormation, which also lists it as active; the lookup by aircraft searches that list and
 * not the queue. The static flight path functions serve the set-up of each formation: one fetches
 * a copy of a path, the other scales and measures it.
 */
#include "motion/formations/FormationPreloader.h"

#include "content/ResourceUtil.h"
#include "content/TimeLimiter.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "database/Database.h"
#include "database/levels/LevelData.h"
#include "flow/game/GlobalController.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/SubFormation.h"
#include "save/profile/CurrentProfile.h"
#include "units/aircraft/Aircraft.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

#include <algorithm>

namespace Vask {

FIELDS(FormationPreloader, UpdateBaseMono)

// ---- before the level

Routine FormationPreloader::InitializeAsync(Ref<LevelData> levelData) {
    // The flag is set before anything else, so a second call ends here even while the first is
    // still waiting between frames. A call with a null levelData uses up the one run as well.
    if (std::exchange(isCreated, true) || !levelData) co_return;
    if (!GetFormationPrefab()) {
        engine::LogError("Formation Prefab not loaded.");
        co_return;
    }
    const GameDifficulty difficulty = CurrentDifficulty();
    TimeLimiter limiter(GlobalController::asyncLoadTimeLimit);
    LayerManager::ResetEnemyOrders();
    for (const LevelBlockData& block : levelData->blocks) {
        if (!BlockHasCorrectDifficulty(block, difficulty)) continue;
        for (const LevelBlockElement& element : block.elements) {
            if (!element.spawnUnit) continue;
            // Checked between formations, so one formation is built in a single piece and a frame
            // can exceed the limit by that much.
            if (limiter.LimitReached()) {
                co_await NextFrame();
                limiter.StartTimer();
            }
            pool.push_back(GenerateFormation(element.spawnUnit));
        }
        LayerManager::ResetEnemyOrders();
    }
}

bool FormationPreloader::BlockHasCorrectDifficulty(const LevelBlockData& block, GameDifficulty difficulty) {
    // A block is played unless one of its conditions rules it out; conditions of other types are
    // ignored here, and a block without conditions passes. Two Difficulty conditions with
    // different values exclude the block at every difficulty.
    return std::ranges::none_of(block.conditions, [&](const LevelBlockData::LevelBlockCondition& condition) {
        if (condition.conditionType == BlockPrerequisites::Difficulty) return condition.gamedifficulty != difficulty;
        return condition.conditionType == BlockPrerequisites::NotDifficulty && condition.notGamedifficulty == difficulty;
    });
}

SceneObject* FormationPreloader::GetFormationPrefab() {
    Ref<SceneObject>& prefab = GlobalController::formationPrefab;
    // The template is kept in GlobalController and loaded on first need. After a failed load it is
    // still null, so the next call tries again.
    if (!prefab) prefab = ResourceUtil::LoadResourcePrefab("Prefabs/Gameplay/Formation", DLC::BASE_GAME);
    return prefab.Get();
}

FormationManager* FormationPreloader::GenerateFormation(std::shared_ptr<SpawnUnitData> spawnUnitData) {
    Ref battleArea = BattleArea::Instance();
    auto* formation = engine::Instantiate(GetFormationPrefab(), battleArea ? battleArea->Formations.Get() : nullptr)->Get<FormationManager>();
    formation->Initialize(std::move(spawnUnitData), &VaskTime::gameplayAndFX);
    // Initialize has set up the rows by now; the formation then stays switched off until
    // ActivateFormation.
    formation->ToggleFormationActivity(false, true);
    return formation;
}

// ---- in the level

FormationManager* FormationPreloader::GetNextFormation() {
    if (pool.empty()) {
        engine::LogError("The level has no more formations in its pool, so a wave stays away");
        return nullptr;
    }
    // Taken off the queue before it is activated, so each entry is handed out once.
    FormationManager* next = pool.front().Get();
    pool.pop_front();
    ActivateFormation(next, true);
    return next;
}

void FormationPreloader::DispatchNextFormation() {
    // The entry is dropped without being activated, so the next GetNextFormation returns the one
    // after it.
    if (!pool.empty()) pool.pop_front();
}

// With 5 formations and a rest of 2, three are removed from the front. A negative rest counts as
// 0.
void FormationPreloader::DispatchAllFormations(int rest) {
    while (int(pool.size()) > std::max(rest, 0)) pool.pop_front();
}

void FormationPreloader::ActivateFormation(FormationManager* formation, bool registerFormation) {
    if (!formation) return;
    Ref wingmen = WingmanManager::Instance();
    formation->AdjustSpawnPosition(wingmen && wingmen->leader ? wingmen->leader->altitude : nullptr);
    // A formation that is activated again must not be listed twice.
    VaskUtil::AddUnique(activeFormations, Ref(formation));
    formation->ToggleFormationActivity(true, registerFormation);
}

FormationManager* FormationPreloader::GetFormationManager(const Aircraft* aircraft) const {
    const auto found = std::ranges::find_if(activeFormations, [aircraft](const Ref<FormationManager>& formation) {
        return formation && std::ranges::count(formation->GetAircrafts(), aircraft);
    });
    return found == activeFormations.end() ? nullptr : found->Get();
}

void FormationPreloader::BlockAllMotions(Aircraft* aircraft, bool block) {
    // The aircraft's own motion is switched even if it belongs to no active formation. The rows
    // follow separately, because a row carries its aircraft with a motion of its own.
    aircraft->motionHandler->SetUseBaseMotion(!block);
    const FormationManager* formation = GetFormationManager(aircraft);
    if (!formation) return;
    for (const auto& row : formation->GetSubFormations())
        if (row) row->motionHandler->SetUseBaseMotion(!block);
}

// ---- flight paths

std::vector<FlightPoint> FormationPreloader::GetFlightData(const SpawnUnitData& spawnUnitData) {
    return GetFlightData(spawnUnitData.flightTypeDBItemID, spawnUnitData.flightVariantID);
}

std::vector<FlightPoint> FormationPreloader::GetFlightData(std::string_view flightTypeDBItemID, std::string_view flightVariantID) {
    const auto* record = Database::FindItem<FlightPathData>(flightTypeDBItemID);
    const FlightVariant* variant = record ? record->GetFlightVariant(flightVariantID) : nullptr;
    // Returned by value, so the caller can scale the path without changing the database record.
    if (variant && variant->IsUsable()) return variant->flightData;
    engine::LogInfo("Invalid flightData! \"", flightTypeDBItemID, "\" has no variant \"", flightVariantID, "\"");
    return {};
}

// Stores at each index the distance to the next sample, and at the last one the distance to `end`,
// or 0 without an end. Samples (0, 0) and (3, 4) with an end at (3, 6) give 5 and 2.
static void Measure(const std::vector<Vec2>& samples, std::vector<float>& lengths, const FlightPoint* end) {
    lengths.resize(samples.size());
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const bool isLast = i + 1 == samples.size();
        lengths[i] = !isLast ? glm::distance(samples[i], samples[i + 1]) : end ? glm::distance(samples[i], end->position) : 0;
    }
}

void FormationPreloader::AdjustSplineToAltitude(std::vector<FlightPoint>& path, const ALTITUDE* altitude) {
    if (path.empty()) engine::LogInfo("Invalid FlightData");
    Ref battleArea = BattleArea::Instance();
    // Without a battle area the path keeps its fractions. The scaling works in place, so it must
    // be applied once to each copy.
    const Vec2 size = battleArea ? battleArea->GetCorrespondingBattleAreaSize(altitude) : Vec2(1);
    for (FlightPoint& point : path) {
        point.position *= size;
        for (Vec2& sample : point.toNextPathPoint) sample *= size;
        for (Vec2& sample : point.toNextLoopPoint) sample *= size;
    }
    const auto at = [&path](int index) { return index >= 0 && index < int(path.size()) ? &path[std::size_t(index)] : nullptr; };
    // Needs a loop of its own: the last length of a point reaches to another point's position,
    // which must already be scaled. An index outside the path, such as -1, gives no end point.
    for (FlightPoint& point : path) {
        Measure(point.toNextPathPoint, point.toNextPathPointDistance, at(point.nextPathPointIndex));
        Measure(point.toNextLoopPoint, point.toNextLoopPointDistance, at(point.nextLoopPointIndex));
    }
}

} // namespace Vask
