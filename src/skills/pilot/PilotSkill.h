#pragma once

#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"

namespace Vask {

/// What pilots can do beside flying and shooting. So far there is only the switch for all skills of all pilots.
class PilotSkill {
public:
    /// Whether any may work: only while the players fight, and nobody holds a block.
    static bool globalSkillsToggle();
    /// Adds a block with false, and takes one back with true.
    static void SetGlobalSkillsToggle(bool allowed);

private:
    /// A level begins with one block, which the arrival of the players takes back.
    struct Blocks : engine::BlockCount {
        Blocks() { Add(); }
    };
    static inline engine::LevelStatic<Blocks> globalSkillBlocks;
};

} // namespace Vask
