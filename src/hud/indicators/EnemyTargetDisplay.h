#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/UnitTypes.h"

namespace engine {
class Image;
class Text;
}

namespace Vask {

class DamageInfo;
class HealthHandler;
class RunStatisticsManager;

/// Names the enemy or wingman that was hit last, with its health, until that unit dies or a player is hit. This helps to tune
/// the game, and only shows if the game was started with `--tool target`.
class EnemyTargetDisplay : public Component {
public:
    Ref<SceneObject> rootObject;                // shown while there is a target
    Ref<engine::Text> enemyNameLabel, enemyHealthLabel;
    Ref<engine::Image> enemyHealthBar;

    void UpdateTarget(UnitType predatorType, UnitType victimType, bool isGoingToDie, DamageInfo* dmgInfo);

    void OnDeactivated() override { Listen(nullptr); }
    void Tick() override;

private:
    void Listen(RunStatisticsManager* newStatistics);

    Ref<RunStatisticsManager> statistics;
    Ref<HealthHandler> currentEnemyTarget;
};

} // namespace Vask
