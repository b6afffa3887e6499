#include "bosses/BossProof.h"

namespace Vask {

TEST_F(BossProof, WolfPack) { Prove({.level = "LEVEL_AXIS_03_05"}); }

} // namespace Vask
