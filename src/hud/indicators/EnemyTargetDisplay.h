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

/// Names the enemy that was hit last, with its health.
class EnemyTargetDisplay : public Component {
public:
    Ref<SceneObject> rootObject;                // shown while there is one
    Ref<engine::Text> enemyNameLabel, enemyHealthLabel;
    Ref<engine::Image> enemyHealthBar;

    void UpdateTarget(UnitType predatorType, UnitType victimType, bool isGoingToDie, DamageInfo* dmgInfo);

    void OnActivated() override;
    void OnDeactivated() override;
    void Tick() override;

private:
    Ref<HealthHandler> currentEnemyTarget;
};

} // namespace Vask
