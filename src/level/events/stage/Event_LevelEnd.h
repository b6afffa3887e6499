#pragma once

#include "database/events/EventData_Stage.h"
#include "level/timeline/LevelEvent.h"

#include <vector>

namespace Vask {

class Drop;
class Wingman;

/// The last event of a level, which is won now. The squad collects what a boss has dropped, then the results are shown.
/// With `goToMenu` the game leaves at once, for the menu or for the story that follows.
class Event_LevelEnd : public LevelEventOf<EventData_LevelEnd> {
protected:
    void Begin() override;

private:
    Routine Leave();
    Routine ShowResults();
    void ShowVerdict();
    Routine ShowMultiplayerResults();
    Routine FadeOutBG();
    Routine ShowLevelResults();

    // ---- what a boss has left
    Routine CollectBossDrops();
    std::vector<Ref<Drop>> EmitBossDrops();
    void PlaceFlight();
    /// Moves a wingman, or the leader for null, to `height` battle areas above the middle, within `duration` seconds.
    void FlyThrough(const Wingman* wingman, float height, float duration);
    void ShowFlight(bool visible);
    static void ShowBars(bool visible);
};

} // namespace Vask
