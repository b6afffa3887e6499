#pragma once

#include "core/types/FXPoolDict.h"
#include "units/aircraft/Aircraft.h"

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// An aircraft that vanishes where its flight path has a jump, and appears at the next point two seconds later. Meanwhile
/// nothing can touch it.
class Jumper : public Aircraft {
public:
    float jumpPause = 0;                // seconds from the arrival until the aircraft flies on

    bool isJumper() const override { return true; }
    void MakeJump(Vec3 nextPosition) override;
    void SetJumpPause(float newJumpPause) { jumpPause = newJumpPause; }
    void BackToPool(bool countsForAchievements) override;
    void OnDeactivated() override;

private:
    Routine Jump(Vec3 nextPosition);
    void ShowPart(float part);
    void Vanish();
    void Reappear();
    void ShowPortal(FXPoolDict effect, Vec3 position, SoundFxLabel sound);
    /// Ends the jump at any moment, and releases its blocks.
    void EndJump();

    engine::RoutineHandle jump;
    engine::Block stillness;            // takes MOVE until the aircraft flies on
    engine::Blocks absence;             // take BE_HURT, BE_TOUCHED and FIRE while the aircraft is gone
    float shownPart = 1;                // the part of its size at which the aircraft is drawn
};

} // namespace Vask
