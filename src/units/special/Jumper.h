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
    /// Ends the jump, however far it has come. The aircraft is visible again at once, and can move, fire and be hit.
    void EndJump();

    engine::RoutineHandle jump;
    engine::Block stillness;            // keeps the aircraft from moving until the jump is over
    engine::Blocks absence;             // while the aircraft is gone, these keep it from firing and from being touched or hurt
    float shownPart = 1;                // the part of its size at which the aircraft is drawn
};

} // namespace Vask
