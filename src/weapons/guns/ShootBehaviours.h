#pragma once

#include "core/types/EngineTypes.h"
#include "weapons/guns/IShootBehaviour.h"

namespace Vask {

class BattleArea;
class DirectionTracker;
class IHasWeaponHandler;
class PlayerInput;
class ShootingHandler;
class Weapon;
class Wingman;

/// Always. The usual one of enemies.
class BarrageShootingBehaviour : public IShootBehaviour {
public:
    BarrageShootingBehaviour();
    bool GetFireState() override { return bool(battleArea); }
    std::shared_ptr<IShootBehaviour> MakeFor(engine::SceneObject& unit) const override;

private:
    Ref<BattleArea> battleArea;
};

/// As long as the unit is on the battle area and has an enemy at its altitude.
class EnemyPresentShootingBehaviour : public IShootBehaviour {
public:
    explicit EnemyPresentShootingBehaviour(IHasWeaponHandler* unit, Vec2 offset = {0, 0});
    bool GetFireState() override;

private:
    Ref<IHasWeaponHandler> unit;
    Vec2 offset;
};

/// While it moves. Restricted, only in the battle itself.
class MovementDistanceShootingBehaviour : public IShootBehaviour {
public:
    MovementDistanceShootingBehaviour(engine::SceneObject* shooter, DirectionTracker* tracker, bool restrictShooting);
    bool GetFireState() override;

private:
    Ref<engine::SceneObject> shooter;
    Ref<DirectionTracker> tracker;
    Ref<BattleArea> battleArea;
    bool hasTracker;
    bool restrictShooting;
};

/// As the player presses fire.
class PlayerShootingBehaviour : public IShootBehaviour {
public:
    PlayerShootingBehaviour(Wingman* aircraft, std::shared_ptr<PlayerInput> input);
    bool GetFireState() override;

    std::shared_ptr<PlayerInput> inputMehod;

private:
    Ref<Wingman> aircraft;
};

/// Once for each time that somebody sets `trigger`. While the weapon warms up it stays set.
class TriggerShootingBehaviour : public IShootBehaviour {
public:
    TriggerShootingBehaviour(engine::SceneObject* shooter, Weapon* weapon);
    bool GetFireState() override;

    bool trigger = false;

private:
    Ref<engine::SceneObject> shooter;
    Ref<Weapon> weapon;
};

/// Together with its master: a wingman with whoever leads the formation.
class WingmanBaseShootingBehaviour : public IShootBehaviour {
public:
    explicit WingmanBaseShootingBehaviour(ShootingHandler* master);
    bool GetFireState() override;
    void ChangeMasterShootingReference(ShootingHandler* master);

private:
    Ref<ShootingHandler> playerShootingHandler;
};

} // namespace Vask
