#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Random.h"

namespace Vask {

class LevelData;
class Wingman;

/// A stress test for the skills: whenever there are enemies, every player fires any of their active skills, far more
/// often than the game would let them. Now and then one of the squad is shot down, without losing a life.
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
