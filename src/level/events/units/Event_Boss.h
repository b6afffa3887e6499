#pragma once

#include "database/events/EventData_Stage.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class Boss;

/// Brings in the level's boss, or begins the boss's next phase and lasts until that phase ends. To skip a part of the level,
/// developers can set `skipFlag` in two records: the one that brings in the boss, and the one that begins the phase to skip to.
class Event_Boss : public LevelEventOf<EventData_Boss> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    void Spawn();
    void NextPhase();
    void OnPhaseFinished(int phase);
    static void BeginSkippedStretch();
    static void EndSkippedStretch();
    static Routine EndSafety();
    static Routine SkipPhase(Ref<Boss> boss);

    Ref<Boss> boss;
    static inline engine::LevelStatic<engine::Blocks> stretchSafety;        // keeps the squad safe while the level is skipped
};

} // namespace Vask
