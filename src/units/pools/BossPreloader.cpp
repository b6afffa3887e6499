/*
 * Instantiates the boss of the level's first boss event and keeps it inactive, with the component
 * for the player's difficulty in bossReference. Initialize finds the event and PreloadBoss does
 * the rest, down to rolling the drops. If a step fails, it logs an error and bossReference is not
 * set, which GetBossForFocus and BossPay both check for.
 */
#include "units/pools/BossPreloader.h"

#include "bosses/common/Boss.h"
#include "content/ResourceUtil.h"
#include "database/Database.h"
#include "database/events/EventData_Stage.h"
#include "database/levels/LevelData.h"
#include "database/units/BossData.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "missions/drops/DropManager.h"
#include "save/profile/CurrentProfile.h"
#include "units/health/WeakSpot.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(BossPreloader, UpdateBaseMono)

void BossPreloader::Initialize(Ref<LevelData> levelData) {
    const EventData_Boss* event = levelData ? GetBossEvent(*levelData) : nullptr;
    if (event) PreloadBoss(*event);
}

// Searches every block in order, whatever difficulty the block is meant for.
const EventData_Boss* BossPreloader::GetBossEvent(const LevelData& levelData) {
    for (const LevelBlockData& block : levelData.blocks)
        for (const LevelBlockElement& element : block.elements)
            if (const auto* boss = element.event ? dynamic_cast<const EventData_Boss*>(element.event->eventData.get()) : nullptr) return boss;
    return nullptr;
}

void BossPreloader::PreloadBoss(const EventData_Boss& eventData) {
    BossData* data = Database::FindItem(eventData.bossDataDBItemID);
    if (!data || data->prefabPath.empty()) return engine::LogError("No Boss Prefab Path Set");
    const SceneObject* prefab = ResourceUtil::LoadResourcePrefab(data->prefabPath);
    if (!prefab) return engine::LogError("Boss Prefab could not be loaded. Wrong path? ", data->prefabPath);
    useNormalProgress = data->useNormalProgress;
    Ref battleArea = BattleArea::Instance();
    SceneObject* made = engine::Instantiate(prefab, battleArea ? battleArea->object : nullptr);
    made->SetActive(false);
    const GameDifficulty difficulty = CurrentDifficulty();
    const std::vector<Boss*> bosses = made->GetAll<Boss>();
    // One template can carry a Boss component per difficulty, and the others are disabled. A lone
    // component is used whatever its difficulty.
    for (Boss* boss : bosses) {
        if (boss->bossDifficulty == difficulty || bosses.size() == 1) bossReference = boss;
        else boss->SetEnabled(false);
    }
    if (!bossReference) {
        engine::LogError(*made, " has no boss for this difficulty");
        return;
    }
    bossReference->bossData = data;
    bossReference->Preload(*data, eventData);
    Ref global = GlobalController::Instance();
    // Multiplies the template's own scale, so its proportions stay.
    if (global && global->isTabletVersion) made->SetLocalScale(made->LocalScale() * 0.9f);
    Ref game = GameController::Instance();
    // The drops are rolled now rather than at the boss's death, because BossPay takes medals from
    // this list during the fight.
    if (game && game->dropManager) droppedBossItems = game->dropManager->GetRandomDropItems(bossReference->dropConfig.dropBagData, 0);
}

SceneObject* BossPreloader::GetBossForFocus() const { return bossReference ? bossReference->FocusPoint() : nullptr; }

} // namespace Vask
