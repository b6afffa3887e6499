#pragma once

#include "database/events/EventData_Story.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"
#include "level/timeline/LevelEvent.h"

#include <optional>
#include <vector>

namespace Vask {

/// Begins a cutscene and shows the cinematic bars, or ends the cutscene and hides them. During the cutscene nobody fights, nobody
/// in the squad can be hurt, and the other players fly behind the first player.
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

    /// For each cutscene that has not ended yet, the blocks that keep the squad from being hurt.
    struct Openings : std::vector<engine::Blocks> {
        Openings() = default;
        Openings(Openings&&) = default;
        Openings& operator=(Openings&&) = default;
    };
    static inline engine::LevelStatic<Openings> currentlyActiveWingman;
    static inline engine::LevelStatic<int> openings = 0;    // cutscenes begun so far in this level
    /// The value of `openings` when this event began to hide the bars. If `openings` has grown since, another cutscene has begun.
    /// Empty once the bars are hidden.
    std::optional<int> closedOpening;
};

} // namespace Vask
