#pragma once

#include "core/types/LevelTypes.h"
#include "core/update/InitializableBehaviour.h"
#include "engine/base/BlockCount.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Event.h"

#include <string>
#include <vector>

namespace Vask {

class ILevelBlockElement;
class LevelData;
struct LevelBlockData;
struct LevelBlockElement;
enum class HINDRANCE_TYPE : std::int32_t;

/// Plays the timeline of a level. It goes through the blocks and their elements in order: a spawn sends the next formation,
/// an event element starts its event. Then it waits as long as the element says, and after a block perhaps until the enemies
/// are gone or the events are over.
class LevelExecutionManager : public InitializableBehaviour<> {
public:
    bool levelExecutionIsActive = false;        // true from the first frame of the level on, even after its end
    bool hasStarted = false;                    // false: units and weapons do nothing yet

    /// Adds a request to stop the timeline, or takes one back. It stops at the end of an element.
    void BlockExecution(bool block);
    bool GetExecutionIsBlocked() const { return blockExecutionValue.Blocked(); }
    bool GetExecutionIsActive() const { return levelExecutionIsActive; }

    /// Ends the level: switches off units, collisions and cameras, and ends all events but Event_LevelEnd.
    void StopExecution();
    /// Skips to the next block with an EventData_PreLevelEnd, the event that ends the fighting. During a cutscene, skips only the
    /// cutscene.
    void SkipLevel();
    /// Continues with the first element of this block. For the camera tool.
    void ForceRepeatLastBlock(int currentBlock);

    // ---- what the conditions of blocks ask for
    bool conditionTriggered = false;            // a block with conditions was played; until then, ConditionTriggered holds
    engine::OrderedMap<HINDRANCE_TYPE, bool> activeHindrances;      // true for those that the level has triggered

    void AddFlag(int flagIndex) { flagIndexes.push_back(flagIndex); }
    bool CheckForFlag(int flagIndex) const;

    // ---- progress through the level
    engine::Event<> OnElementChangedEvent;      // raised for each element, also in blocks that are passed over
    engine::Event<> OnSpawnChangedEvent;        // the same, but only for formations and the phases of a boss

    int GetCurrentBlockIndex() const { return currentBlockIndex; }
    int GetCurrentElementIndex() const { return currentElementIndex; }
    /// Returns the element that was played last, or null after an empty block.
    const ILevelBlockElement* GetCurrentBlockElement() const { return currentBlockElement; }
    /// Returns a text for developers: the class of the event's record, or the name of the aircraft.
    std::string GetCurrentBlockElementName() const;
    /// Returns how many seconds of the delay after the current element or block have passed.
    float GetLevelEcecutionTime() const { return elapsedTime; }
    /// Whether all formations of enemies have come and gone. A boss does not count.
    bool IsFightOver() const;

    int GetMaxBlocks() const;
    int GetMaxBlockElements() const;            // in the current block
    /// Returns the number of elements from the start of the level up to and including the current one.
    int GetTotalElementValue() const;
    /// Returns the number of all elements in the level or, with `onlySpawns`, of those that raise OnSpawnChangedEvent.
    int GetMaxTotalElementValue(bool onlySpawns) const;

protected:
    Routine InitializeInternalAsync() override;

private:
    // ---- playing blocks and elements
    Routine ExecuteLevel();
    Routine WaitForStart();
    Routine ExecuteElement();
    void ExecuteBlockElement(const ILevelBlockElement* element);
    bool IsHeld() const;

    Routine WaitAfterElement(const LevelBlockElement* element, float delay);
    Routine WaitAfterBlock(const LevelBlockData* block);
    static bool MayGoOn(const LevelBlockElement& element);
    static bool HasFewEnemies(const LevelBlockElement& element);
    static bool HasToWait(DelayCondition condition, int aircraftToSkip);
    float PreviewPause() const;

    void IncrementIndices();
    void CheckPasses();
    void PassOver(const LevelBlockData& block);

    // ---- progress
    void MarkEnemies(const LevelBlockData& block);
    void RaiseProgress(int elementIndex) const;

    // ---- skipping
    /// Whether the block is for another difficulty. No formations are made for such blocks.
    static bool HasWrongDifficulty(const LevelBlockData& block);
    int FindEndOfFighting() const;
    int CountSpawnsFrom(int blockIndex) const;
    void JumpTo(int blockIndex);

    Ref<LevelData> levelData;
    int currentBlockIndex = 0;
    int currentElementIndex = 0;                // -1 when the block is to begin anew
    const ILevelBlockElement* currentBlockElement = nullptr;        // belongs to `levelData`
    bool isSkipped = false;                     // set by JumpTo until the timeline has left the running element
    float elapsedTime = 0;
    engine::BlockCount blockExecutionValue;
    std::vector<int> flagIndexes;
    std::vector<std::vector<bool>> enemyElements;       // by block and element: true if the progress bar counts it
};

} // namespace Vask
