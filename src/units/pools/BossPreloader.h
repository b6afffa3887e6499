#pragma once

#include "core/Singleton.h"
#include "database/units/DropData.h"

namespace Vask {

class Boss;
class LevelData;
struct EventData_Boss;

/// Builds the boss of a level before it starts, and keeps what has become of it.
class BossPreloader : public Singleton<BossPreloader> {
public:
    Ref<Boss> bossReference;                // the one for the player's difficulty, or null
    bool useNormalProgress = false;         // the level's progress counts spawns though there is a boss
    bool bossKilled = false;
    bool dropsCollected = false;
    DropItems droppedBossItems;             // what it leaves, and how many of each

    /// Does nothing for a level without a boss event.
    void Initialize(Ref<LevelData> levelData);
    void PreloadBoss(const EventData_Boss& eventData);
    void CollectBossDrops() { dropsCollected = true; }
    /// Null without a boss.
    SceneObject* GetBossForFocus() const;

    /// The first one of the timeline, or null.
    static const EventData_Boss* GetBossEvent(const LevelData& levelData);
};

} // namespace Vask
