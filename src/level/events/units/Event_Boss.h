#pragma once

#include "database/events/EventData_Stage.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class Boss;

/// Brings the level's boss, or begins its next phase and lasts as long as that. From the one with `skipFlag` to the next
/// one the level races on, for who tries a fight.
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
    static inline engine::LevelStatic<engine::Blocks> stretchSafety;        // of the squad, from one event to the other
};

} // namespace Vask
