/*
 * Prepares formations of helper aircraft in advance and sends them into the fight in a repeating
 * order. The constructor makes `poolCount` formations for each preset it finds, and each entry of
 * `spawnPatterns` lists the presets to send together. CheckForSpawningAdds does this by time,
 * SpawnNextAddsNow at once, and both move on to the next entry. KillAllAdds ends the supply for
 * good.
 */
#include "bosses/common/SpawnModule.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "database/Database.h"
#include "database/GlobalData.h"
#include "database/levels/SpawnUnitData.h"
#include "flow/game/GameController.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

static FormationManager* MakeAdds(const std::shared_ptr<SpawnUnitData>& spawn) {
    Ref pool = AircraftPool::Instance();
    const int count = spawn->GetAircraftCount(-1);
    for (const auto& id : spawn->aircraftDataIDs) {
        const AircraftData* record = pool->TranslateAircraftID(id);
        // An ID without a record is skipped, and the other aircraft are still prepared.
        if (!record) continue;
        pool->GenerateNewPoolObject(*record, count, true);
        ProjectilePool::Instance()->GenerateProjectilesForSpecificAircraft(*record, count);
    }
    return FormationPreloader::Instance()->GenerateFormation(spawn);
}

SpawnModule::SpawnModule(const std::vector<std::string>& spawnUnitIDs, int poolCount, Patterns patterns, const VaskTimeInformation* clock,
                         FACTION faction, bool ignoreForLevelExecution)
    : spawnPatterns(std::move(patterns)), timeRef(clock) {
    // Needs at least one GlobalData record, as at(0) throws without one.
    const GlobalData* global = Database::FindItems<GlobalData>().at(0);
    for (const std::string& name : spawnUnitIDs) {
        const GlobalData::SpawnUnitPreset* preset = global->GetSpawnPresetByName(name);
        // A preset that is not found gets no entry, so the numbers in `spawnPatterns` count only
        // those found: if the second of three names is missing, the third has index 1.
        if (!preset || !preset->spawnUnitData) continue;
        // The faction is set on a copy, so that the preset in the database keeps its own.
        const std::shared_ptr<SpawnUnitData> spawn = preset->spawnUnitData->CloneMe();
        spawn->isFaction = faction;
        auto& formations = spawns.emplace_back();
        for (int i = 0; i < poolCount; ++i) formations.emplace_back(MakeAdds(spawn));
    }
    holdsTimeline = !ignoreForLevelExecution;
}

void SpawnModule::CheckForSpawningAdds(float addsSpawnTimingCurrent) {
    // Without a clock nothing is sent by time, only by a direct call to SpawnNextAddsNow.
    if (timeRef && (spawnTimer += timeRef->deltaTime) >= addsSpawnTimingCurrent) SpawnNextAddsNow();
}

void SpawnModule::SpawnNextAddsNow() {
    // A direct call also starts the wait anew.
    spawnTimer = 0;
    if (spawnPatterns.empty()) return;
    for (const int preset : spawnPatterns[spawnsPatternPointer]) {
        // A negative number becomes huge in the cast and is skipped like one that is too high.
        if (std::size_t(preset) >= spawns.size() || spawns[std::size_t(preset)].empty()) continue;
        auto& formations = spawns[std::size_t(preset)];
        // Moves the first formation to the end and sends it, so they take turns: a, b, c becomes
        // b, c, a, and a flies. The one sent is therefore the one that has waited longest.
        std::ranges::rotate(formations, formations.begin() + 1);
        if (formations.back()) Release(*formations.back());
    }
    // After the last entry the first one follows again.
    spawnsPatternPointer = (spawnsPatternPointer + 1) % spawnPatterns.size();
}

// Sends a formation into the fight. If the level's timeline must not wait for its aircraft, they are added to the list
// `ignoreForLevelExecution` each time, because aircraft that leave the fight are removed from that list.
void SpawnModule::Release(FormationManager& formation) const {
    // The formation is reset to the camera's altitude of this moment before its aircraft become
    // active.
    formation.ResetFormation(CameraSystem::Instance()->currentAltitude);
    formation.ToggleFormationActivity(true, true);
    if (holdsTimeline) return;
    for (Aircraft* aircraft : formation.GetAircrafts())
        VaskUtil::AddUnique(GameController::Instance()->activeBattleParticipants->ignoreForLevelExecution, Ref<IHasHealthHandler>(aircraft));
}

std::vector<Aircraft*> SpawnModule::GetAllAircrafts() const {
    std::vector<Aircraft*> all;
    for (const auto& formations : spawns)
        for (const Ref<FormationManager>& formation : formations)
            if (formation) std::ranges::copy(formation->GetAircrafts(), std::back_inserter(all));
    return all;
}

void SpawnModule::KillAllAdds() {
    // The aircraft are collected first, because the next line empties the lists they are found
    // through. After that, SpawnNextAddsNow finds no formation to send.
    const std::vector<Aircraft*> all = GetAllAircrafts();
    spawns.clear();
    // Aircraft that still wait for their turn or are already dead are left out. The others take
    // damage equal to all the health they have left.
    for (Aircraft* aircraft : all)
        if (aircraft->isUpdating && aircraft->gotActivated() && aircraft->healthHandler->hp > 0) aircraft->healthHandler->ForcedDamage(aircraft->healthHandler->hp, false);
}

} // namespace Vask
