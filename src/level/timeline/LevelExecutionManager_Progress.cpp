#include "database/Database.h"
#include "database/events/EventData_Stage.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/object/ClassInfo.h"
#include "level/timeline/LevelExecutionManager.h"

#include <algorithm>

namespace Vask {

// ---- what the progress bar counts

void LevelExecutionManager::MarkEnemies(const LevelBlockData& block) {
    std::vector<bool>& marks = enemyElements.emplace_back(block.elements.size());
    const bool isPlayed = !HasWrongDifficulty(block);
    for (std::size_t i = 0; i < marks.size(); ++i) {
        const LevelBlockElement& element = block.elements[i];
        const EventData* event = element.event ? element.event->eventData.get() : nullptr;
        if (dynamic_cast<const EventData_PlayerDespawn*>(event)) return;        // nobody fights after that
        const auto* boss = dynamic_cast<const EventData_Boss*>(event);
        marks[i] = element.spawnUnit ? isPlayed : boss && boss->bossEventType == BossEventType::NextPhase;
    }
}

void LevelExecutionManager::RaiseProgress(int elementIndex) const {
    OnElementChangedEvent();
    if (currentBlockIndex >= int(enemyElements.size())) return;
    const std::vector<bool>& marks = enemyElements[std::size_t(currentBlockIndex)];
    if (elementIndex < int(marks.size()) && marks[std::size_t(elementIndex)]) OnSpawnChangedEvent();
}

// ---- progress through the level

int LevelExecutionManager::GetMaxBlocks() const { return int(levelData->blocks.size()); }

int LevelExecutionManager::GetMaxBlockElements() const {
    if (levelData->blocks.empty()) return 0;
    return int(levelData->blocks[std::size_t(std::clamp(currentBlockIndex, 0, GetMaxBlocks() - 1))].elements.size());
}

int LevelExecutionManager::GetTotalElementValue() const {
    int total = currentBlockIndex < GetMaxBlocks() ? currentElementIndex + 1 : 0;
    for (int i = 0; i < std::min(currentBlockIndex, GetMaxBlocks()); ++i) total += int(levelData->blocks[std::size_t(i)].elements.size());
    return total;
}

int LevelExecutionManager::GetMaxTotalElementValue(bool onlySpawns) const {
    int total = 0;
    for (const std::vector<bool>& marks : enemyElements) total += int(onlySpawns ? std::ranges::count(marks, true) : marks.size());
    return total;
}

std::string LevelExecutionManager::GetCurrentBlockElementName() const {
    if (auto* event = dynamic_cast<const EventDataContainer*>(currentBlockElement))
        return event->eventData ? engine::ClassInfo::Of(typeid(*event->eventData)).fullName : "No Element";
    auto* spawn = dynamic_cast<const SpawnUnitData*>(currentBlockElement);
    if (!spawn) return "No Element";
    std::string names;
    for (const Guid<AircraftData>& id : spawn->aircraftDataIDs)
        if (const AircraftData* aircraft = Database::FindItem(id)) names += (names.empty() ? "" : "/") + aircraft->aircraftName;
    return "SpawnUnit: " + names;
}

bool LevelExecutionManager::CheckForFlag(int flagIndex) const { return std::ranges::find(flagIndexes, flagIndex) != flagIndexes.end(); }

} // namespace Vask
