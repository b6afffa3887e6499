#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Random.h"

namespace Vask {

class LevelData;
class Wingman;

/// A stress test for the skills: while three enemies or more are on the screen, every player fires their active skills at
/// random, far more often than the game would let them. Now and then the test kills a pilot of the squad, which costs the
/// players no life.
class SkillBarrage : public Component {
public:
    float pause = 5;                // seconds; longer cooldowns of active skills are cut to this

    /// Makes a level longer: all its blocks are played `times` times, except the first one and the last two.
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
