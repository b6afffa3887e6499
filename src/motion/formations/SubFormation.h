#pragma once

#include "engine/base/BlockCount.h"
#include "motion/MotionHandler.h"

#include <memory>
#include <vector>

namespace Vask {

class Aircraft;
struct SpawnUnitData;

/// What a formation passes to `SubFormation::Initialize` to build one of its rows.
struct SubFormationSetup {
    const SpawnUnitData& spawnUnitData;
    struct Slot {
        bool isTaken = false;
        int spawnID = 0;                        // index into the record's aircraft
        float reloadMod = 0;                    // seconds added to the reload time
        float shootingStartMod = 0;             // seconds added to the delay before the first shot
    };
    std::vector<Slot> slots;                    // 7 of a row, or a single one
    VaskTimeInformation* timeRef = nullptr;
    MotionHandler::Motion motion;
    Vec2 spawnOrientation{0, 1};                // the first direction of flight
};

/// A row of a formation that keeps together, or a single aircraft of a loose one. It flies; the aircraft hang on it in
/// their slots, and sway there.
class SubFormation : public VaskModularUnit, public IHasMotion {
public:
    float baseSpeed = 1;
    float baseRadius = 0.5f;                    // of the largest aircraft
    bool blockLevelExecutionWhenActive = false; // the timeline waits while this row is in the battle area

    using VaskModularUnit::Initialize;
    /// Builds the row, and sets up its flight. A second call keeps the aircraft, and sets all else up anew.
    void Initialize(const SubFormationSetup& setup);
    /// Replaces the current motion.
    void AddNewBaseMotion(MotionHandler::Motion motion);
    void DiscardCurrentBaseMotion();

    // ---- the row's aircraft
    /// Returns the aircraft by slot, null where a slot is free.
    const std::vector<Ref<Aircraft>>& GetSlots() const { return aircrafts; }
    std::vector<Aircraft*> GetAircrafts() const;
    bool StillAircraftsActive() const;
    int StillAircraftsAlive() const;
    /// Returns a slot's position in the world.
    Vec3 GetPositionInFormation(int positionID) const;

    /// Returns whether the aircraft is locked to its slot, with its own base motion blocked.
    bool Holds(const Aircraft* aircraft) const;
    /// Lets the aircraft fly by itself. Returns its slot, or -1 if it has none in this row.
    int UnlockFromFormation(Aircraft* aircraft);
    void ReIntegrateInFormation(Aircraft* aircraft, int positionIndex);

    void ReleaseAll();

    /// Begins or ends the flight. No aircraft shoots before its delay is over.
    void Toggle(bool enabled);
    /// Adds `seconds` to the reload times of all living aircraft, which never get longer than normal. Sets `lowestModReached` if
    /// any weapon has reached its shortest.
    void ModifyShootingTimes(float seconds, bool& lowestModReached);

    bool isJumper() const override;
    void MakeJump(Vec3 nextPosition) override;
    void Tick() override;
    void OnDeactivated() override;

private:
    int SlotOf(const Aircraft* aircraft) const;
    void TakeIntoSlot(Aircraft& aircraft, std::size_t slot);
    void FillSlots(const SubFormationSetup& setup);
    void SetUpAircraft(const SubFormationSetup& setup, std::size_t slot);
    bool MayLeave() const;
    void CheckEntering(bool isInside);
    void HoldLevelExecution(bool hold);
    Routine Jump(Vec3 nextPosition);

    std::vector<Vec3> positions;                // places of the slots, relative to the row
    std::vector<Ref<Aircraft>> aircrafts;
    std::vector<bool> lockedToFormation;
    engine::Blocks slotHolds;                   // by slot: blocks the own motion of a locked aircraft
    engine::Block jump;
    float jumperPause = 1;                      // seconds from the end of a jump until the row flies on
    bool initializationDone = false;
    bool holdsLevelExecution = false;
};

} // namespace Vask
