#pragma once

#include "core/Singleton.h"
#include "database/units/DropData.h"

namespace Vask {

class Boss;
class LevelData;
struct EventData_Boss;

/// Builds the boss of a level before the level starts, and remembers whether the boss was killed and its drops collected.
class BossPreloader : public Singleton<BossPreloader> {
public:
    Ref<Boss> bossReference;                // the boss for the player's difficulty, or null
    bool useNormalProgress = false;         // the progress bar counts the timeline's enemy formations, not the boss's phases
    bool bossKilled = false;
    bool dropsCollected = false;
    DropItems droppedBossItems;             // the items that the boss leaves, with the amount of each

    /// Does nothing for a level without a boss event.
    void Initialize(Ref<LevelData> levelData);
    void PreloadBoss(const EventData_Boss& eventData);
    void CollectBossDrops() { dropsCollected = true; }
    /// Returns the object on the boss at which the camera looks, or null if there is no boss.
    SceneObject* GetBossForFocus() const;

    /// Returns the first boss event of the timeline, or null.
    static const EventData_Boss* GetBossEvent(const LevelData& levelData);
};

} // namespace Vask
