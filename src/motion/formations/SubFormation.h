#pragma once

#include "engine/base/BlockCount.h"
#include "motion/MotionHandler.h"

#include <memory>
#include <vector>

namespace Vask {

class Aircraft;
struct SpawnUnitData;

/// What a formation tells one of its rows.
struct SubFormationSetup {
    const SpawnUnitData& spawnUnitData;
    struct Slot {
        bool isTaken = false;
        int spawnID = 0;                        // which of the record's aircraft
        float reloadMod = 0;                    // seconds
        float shootingStartMod = 0;             // seconds
    };
    std::vector<Slot> slots;                    // 7 of a row, or a single one
    VaskTimeInformation* timeRef = nullptr;
    MotionHandler::Motion motion;
    Vec2 spawnOrientation{0, 1};                // where it flies at first
};

/// A row of a formation that keeps together, or a single aircraft of a loose one. It flies; the aircraft hang on it in
/// their slots, and sway there.
class SubFormation : public VaskModularUnit, public IHasMotion {
public:
    float baseSpeed = 1;
    float baseRadius = 0.5f;                    // of the largest aircraft
    bool blockLevelExecutionWhenActive = false; // the timeline waits while it is on the battle area

    using VaskModularUnit::Initialize;
    /// Again for another altitude: it keeps its aircraft then.
    void Initialize(const SubFormationSetup& setup);
    /// In place of the current one.
    void AddNewBaseMotion(MotionHandler::Motion motion);
    void DiscardCurrentBaseMotion();

    // ---- its aircraft
    /// By slot, with none where one is free.
    const std::vector<Ref<Aircraft>>& GetSlots() const { return aircrafts; }
    std::vector<Aircraft*> GetAircrafts() const;
    bool StillAircraftsActive() const;
    int StillAircraftsAlive() const;
    /// In the world.
    Vec3 GetPositionInFormation(int positionID) const;

    /// In its slot, which blocks its base motion once.
    bool Holds(const Aircraft* aircraft) const;
    /// It no longer comes along. Gives its slot, or -1; whoever wants it to fly takes the block off.
    int UnlockFromFormation(Aircraft* aircraft);
    void ReIntegrateInFormation(Aircraft* aircraft, int positionIndex);

    /// All of them.
    void ReleaseAll();

    /// Begins or ends its flight. Nobody shoots before their delay is over.
    void Toggle(bool enabled);
    /// Seconds that the reload times of the living get longer. No weapon gets faster than it can.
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

    std::vector<Vec3> positions;                // of the slots
    std::vector<Ref<Aircraft>> aircrafts;
    std::vector<bool> lockedToFormation;
    engine::Blocks slotHolds;       // who is locked does not fly by itself
    engine::Block jump;
    float jumperPause = 1;                      // seconds
    bool initializationDone = false;
    bool holdsLevelExecution = false;
};

} // namespace Vask
