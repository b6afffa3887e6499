#pragma once

#include "database/events/EventData_Story.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"
#include "level/timeline/LevelEvent.h"

#include <optional>
#include <vector>

namespace Vask {

/// Opens a scene of the story, or closes it. In between nobody fights, nobody of the squad can die, and the other players
/// fly behind the first.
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

    /// Keeps the squad safe: one entry for each scene that is not closed yet.
    struct Openings : std::vector<engine::Blocks> {
        Openings() = default;
        Openings(Openings&&) = default;
        Openings& operator=(Openings&&) = default;
    };
    static inline engine::LevelStatic<Openings> currentlyActiveWingman;
    static inline engine::LevelStatic<int> openings = 0;    // scenes opened so far in this level
    std::optional<int> closedOpening;       // `openings` when this event closed its scene; empty once the bars have left
};

} // namespace Vask
