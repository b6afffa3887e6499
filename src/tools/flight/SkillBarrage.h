#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Random.h"

namespace Vask {

class LevelData;
class Wingman;

/// A trial of strength for the skills: whenever there are enemies, every player fires any of their active skills, far more
/// often than the game would let them. Now and then one of the squad is shot down, at the cost of no life.
class SkillBarrage : public Component {
public:
    float pause = 5;                // seconds from one skill of a pilot to the next, at most

    /// All between its take-off and its last two blocks comes again and again.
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
