#pragma once

#include "database/events/EventData_Story.h"
#include "engine/base/Static.h"
#include "level/timeline/LevelEvent.h"

#include <optional>
#include <vector>

namespace Vask {

class Wingman;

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

    /// For each opening that is not closed yet, whom it has made immortal.
    static inline engine::LevelStatic<std::vector<std::vector<Ref<Wingman>>>> currentlyActiveWingman;
    static inline engine::LevelStatic<int> openings = 0;
    std::optional<int> closedOpening;       // until the bars have left
};

} // namespace Vask
