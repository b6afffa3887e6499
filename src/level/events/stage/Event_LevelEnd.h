#pragma once

#include "database/events/EventData_Stage.h"
#include "level/timeline/LevelEvent.h"

#include <vector>

namespace Vask {

class Drop;
class Wingman;

/// The last event of a level, which the players have won. The squad collects what a boss has dropped, then the results are
/// shown. With `goToMenu` neither happens: the game goes straight to the story that follows the level or, if there is none, to
/// the main menu.
class Event_LevelEnd : public LevelEventOf<EventData_LevelEnd> {
public:
    /// Called when players leave a level or close the game. If they would have won without doing anything more, they win now, and
    /// get what the results would give them.
    static void WinBeforeEnd();

protected:
    void Begin() override;

private:
    Routine Leave();
    Routine ShowResults();
    static void GiveRewards();
    void ShowVerdict();
    Routine ShowMultiplayerResults();
    Routine FadeOutBG();
    Routine ShowLevelResults();

    // ---- collecting a boss's drops
    Routine CollectBossDrops();
    std::vector<Ref<Drop>> EmitBossDrops();
    void PlaceFlight();
    /// Moves a wingman, or the leader for null, to a place straight above the middle of the battle area, or below it if `height`
    /// is negative. `height` is the distance from the middle, in heights of the battle area. `duration` is in seconds.
    void FlyThrough(const Wingman* wingman, float height, float duration);
    void ShowFlight(bool visible);
    static void ShowBars(bool visible);
};

} // namespace Vask
