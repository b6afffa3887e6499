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

/// Plays a level as a timeline. It walks the blocks and their elements in order: a spawn sends the next formation, an
/// event element starts its event. Then it waits as long as the element says; after a block until its units or events are
/// done with.
class LevelExecutionManager : public InitializableBehaviour<> {
public:
    bool levelExecutionIsActive = false;        // from the first frame of the level on, for good
    bool hasStarted = false;                    // units and weapons do nothing before

    /// Adds a request to hold it, or takes one back. It holds where an element ends.
    void BlockExecution(bool block);
    bool GetExecutionIsBlocked() const { return blockExecutionValue.Blocked(); }
    bool GetExecutionIsActive() const { return levelExecutionIsActive; }

    /// Ends the level: nobody flies, touches or looks any more, and only its end event goes on.
    void StopExecution();
    /// On to the block in which the fighting ends; from a cutscene only to its end.
    void SkipLevel();
    /// Goes on with the first element of this block.
    void ForceRepeatLastBlock(int currentBlock);

    // ---- what blocks ask for
    bool conditionTriggered = false;            // a block with conditions was played
    engine::OrderedMap<HINDRANCE_TYPE, bool> activeHindrances;      // true for those that the level has triggered

    void AddFlag(int flagIndex) { flagIndexes.push_back(flagIndex); }
    bool CheckForFlag(int flagIndex) const;

    // ---- how far it is
    engine::Event<> OnElementChangedEvent;      // also for every element that is passed over
    engine::Event<> OnSpawnChangedEvent;        // the same for those that count as enemies

    int GetCurrentBlockIndex() const { return currentBlockIndex; }
    int GetCurrentElementIndex() const { return currentElementIndex; }
    /// The one that was played last; null after an empty block.
    const ILevelBlockElement* GetCurrentBlockElement() const { return currentBlockElement; }
    /// For developers: an event's record, or the aircraft of a spawn.
    std::string GetCurrentBlockElementName() const;
    /// Seconds of the wait that is running.
    float GetLevelEcecutionTime() const { return elapsedTime; }

    int GetMaxBlocks() const;
    int GetMaxBlockElements() const;            // in the current block
    /// Elements up to the current one.
    int GetTotalElementValue() const;
    int GetMaxTotalElementValue(bool onlySpawns) const;

protected:
    Routine InitializeInternalAsync() override;

private:
    // ---- the walk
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
    /// Blocks of another difficulty have no formations.
    static bool HasWrongDifficulty(const LevelBlockData& block);
    int FindEndOfFighting() const;
    int CountSpawnsFrom(int blockIndex) const;
    void JumpTo(int blockIndex);

    Ref<LevelData> levelData;
    int currentBlockIndex = 0;
    int currentElementIndex = 0;                // -1 when the block is to begin anew
    const ILevelBlockElement* currentBlockElement = nullptr;        // part of the level's record
    bool isSkipped = false;                     // until the timeline has left the element at which it was skipped
    float elapsedTime = 0;
    engine::BlockCount blockExecutionValue;
    std::vector<int> flagIndexes;
    std::vector<std::vector<bool>> enemyElements;       // by block and element: what the progress bar counts
};

} // namespace Vask
