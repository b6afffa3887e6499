#include "hud/indicators/EnemyTargetDisplay.h"

#include "engine/base/Text.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/health/DamageInfo.h"
#include "units/health/HealthHandler.h"

namespace Vask {

FIELDS(EnemyTargetDisplay, Component, rootObject, enemyNameLabel, enemyHealthLabel, enemyHealthBar)

static RunStatisticsManager* Statistics() {
    const Ref<GameController> game = GameController::Instance();
    return game ? game->runStatisticsManager.Get() : nullptr;
}

// Subscribes to the hits that a level's statistics report, in place of the former level's. Null only ends the subscription.
void EnemyTargetDisplay::Listen(RunStatisticsManager* newStatistics) {
    if (newStatistics == statistics.Get()) return;
    if (statistics) statistics->OnDamaged.Remove(this, &EnemyTargetDisplay::UpdateTarget);
    statistics = newStatistics;
    if (statistics) statistics->OnDamaged.Add(this, &EnemyTargetDisplay::UpdateTarget);
}

// Shows the victim of a hit. The victim still has the health from before the hit, so the damage is subtracted here.
void EnemyTargetDisplay::UpdateTarget(UnitType, UnitType victimType, bool, DamageInfo* dmgInfo) {
    currentEnemyTarget = nullptr;
    if (victimType == UnitType::PLAYER || !dmgInfo || !dmgInfo->m_Victim) return;
    const Ref<HealthHandler> health = dmgInfo->m_Victim->healthHandler;
    if (!health) return;
    const float left = health->hp - dmgInfo->m_Damage;
    enemyNameLabel->text = dmgInfo->m_Victim->object->name.Text();
    enemyHealthLabel->text = engine::ToText(left, "/", health->currentMaxHp);
    enemyHealthBar->fillAmount = left / health->currentMaxHp;
    if (left > 0) currentEnemyTarget = health;
}

void EnemyTargetDisplay::Tick() {
    Listen(Statistics());
    if (currentEnemyTarget && (currentEnemyTarget->hp <= 0 || !currentEnemyTarget->object->IsActive())) currentEnemyTarget = nullptr;
    rootObject->SetActive(bool(currentEnemyTarget));
}

} // namespace Vask
