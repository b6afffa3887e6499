#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Random.h"

namespace Vask {

class LevelData;
class Wingman;

/// A stress test for the skills: while three enemies or more are on the screen, every player fires their active skills at
/// random, far more often than the game would let them. Now and then somebody of the squad is shot down, at no cost of lives.
class SkillBarrage : public Component {
public:
    float pause = 5;                // seconds from one skill of a pilot to the next, at most

    /// Makes a level longer: all blocks between the first and the last two are played `times` times.
    static void Prolong(LevelData& level, int times);

    void OnCreate() override;
    void Tick() override;

private:
    void Fire(const Wingman& wingman);
    void ShootOneDown();

    engine::Random chance{1};
    float sinceLastLoss = 0;
    std::int64_t fired = 0;
};

} // namespace Vask
