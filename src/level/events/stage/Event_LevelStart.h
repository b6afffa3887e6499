#pragma once

#include "database/events/EventData_Stage.h"
#include "engine/base/BlockCount.h"
#include "level/timeline/LevelEvent.h"

#include <string>

namespace Vask {

/// Opens a level: black, the titles of chapter and episode, then the battle fades in. Until the fade is over, the squad
/// neither steers nor fires, and with `initialStart` nothing collides.
class Event_LevelStart : public LevelEventOf<EventData_LevelStart> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    Routine Play();
    void StartRun() const;
    void Hold();
    std::string FirstTitle() const;
    std::string SecondTitle() const;

    bool holdsPlay = false;
    engine::Blocks held;
    bool coversPicture = false;
};

} // namespace Vask
