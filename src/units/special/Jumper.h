#pragma once

#include "core/types/FXPoolDict.h"
#include "units/aircraft/Aircraft.h"

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// Vanishes where its flight path has a jump, and appears at the next point two seconds later. Meanwhile nothing can touch it.
class Jumper : public Aircraft {
public:
    float jumpPause = 0;                // seconds after landing until it flies on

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
    /// Ends the jump at any moment, and gives back all that it holds.
    void EndJump();

    engine::RoutineHandle jump;
    engine::Block stillness;            // until it flies on
    engine::Blocks absence;             // while it is nowhere
    float shownPart = 1;                // of its size
};

} // namespace Vask
