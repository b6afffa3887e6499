#pragma once

#include "database/events/EventData_Story.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class HUDManager;

/// Shows parts of the display over the battle, or hides them. Showing them ends the introduction of a level.
class Event_ShowHUD : public LevelEventOf<EventData_ShowHUD> {
protected:
    void Begin() override;

private:
    void Show(HUDManager& hud, float duration) const;
    void Hide(HUDManager& hud, float duration) const;
    static void BeginGameplay();
};

} // namespace Vask
