#pragma once

#include "database/events/EventData_Story.h"
#include "level/timeline/LevelEvent.h"
#include "story/cutscenes/CutsceneHandler.h"

namespace Vask {

/// Puts a cutscene's stage into the level, waits until the actors are in place, and plays the cutscene's clip. The `delay` that
/// follows this event in the timeline is counted from the start of the clip. Without a `delay`, the next element comes at once,
/// even before the clip.
class Event_Cutscene : public LevelEventOf<EventData_Cutscene, true> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    void SetPosition() const;
    Routine Play();
    Routine GatherCast();
    void ClearStage();

    Ref<CutsceneHandler> cutsceneHandler;       // null once the stage is cleared
    Ref<SceneObject> cutscenePrefab;
    CutsceneHandler::Cast actorsToStage;
};

} // namespace Vask
