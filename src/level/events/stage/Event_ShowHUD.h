#pragma once

#include "database/events/EventData_Story.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class HUDManager;

/// Shows parts of the HUD, or hides them. Showing them also ends a cutscene or the level's introduction: the fight goes on.
class Event_ShowHUD : public LevelEventOf<EventData_ShowHUD> {
protected:
    void Begin() override;

private:
    void Show(HUDManager& hud, float duration) const;
    void Hide(HUDManager& hud, float duration) const;
    static void BeginGameplay();
};

} // namespace Vask
