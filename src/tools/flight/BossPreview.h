#pragma once

namespace Vask {

class LevelData;

/// Changes a boss's level for developers who want to see one phase: no waves and no talk come before it, and every earlier phase is
/// skipped after half a second. Phases count from 0; the number after the last one shows only the boss's end.
void BeginAtBossPhase(LevelData& level, int phaseIndex);

} // namespace Vask
