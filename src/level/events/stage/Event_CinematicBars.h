#pragma once

#include "database/events/EventData_Story.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"
#include "level/timeline/LevelEvent.h"

#include <optional>
#include <vector>

namespace Vask {

/// Begins a cutscene and shows the cinematic bars, or ends it and hides them. In between nobody fights, nobody of the squad
/// can die, and the other players fly behind the first.
class Event_CinematicBars : public LevelEventOf<EventData_CinematicBars> {
protected:
    void Begin() override;
    void GiveBack() override { EndScene(); }

private:
    void Open();
    void Close();
    Routine SwitchGameStateWithDelay();
    void EndScene();
    void GotoMapPositionAfterSkip();

    /// Blocks that keep the squad from harm, with an entry for each cutscene that has not ended yet.
    struct Openings : std::vector<engine::Blocks> {
        Openings() = default;
        Openings(Openings&&) = default;
        Openings& operator=(Openings&&) = default;
    };
    static inline engine::LevelStatic<Openings> currentlyActiveWingman;
    static inline engine::LevelStatic<int> openings = 0;    // cutscenes begun so far in this level
    std::optional<int> closedOpening;       // `openings` when this event began to hide the bars; empty once they are hidden
};

} // namespace Vask
