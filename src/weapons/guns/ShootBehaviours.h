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

/// Fires always. The usual behaviour of enemies.
class BarrageShootingBehaviour : public IShootBehaviour {
public:
    BarrageShootingBehaviour();
    bool GetFireState() override { return bool(battleArea); }
    std::shared_ptr<IShootBehaviour> MakeFor(engine::SceneObject& unit) const override;

private:
    Ref<BattleArea> battleArea;
};

/// Fires as long as the unit is on the battle area and has an enemy at its altitude. Ground units, bosses and the squad count at
/// any altitude.
class EnemyPresentShootingBehaviour : public IShootBehaviour {
public:
    explicit EnemyPresentShootingBehaviour(IHasWeaponHandler* unit, Vec2 offset = {0, 0});
    bool GetFireState() override;

private:
    Ref<IHasWeaponHandler> unit;
    Vec2 offset;
};

/// Fires while the unit moves, or always if it has no tracker. With `restrictShooting` only in GameState::GAMEPLAY.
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

/// Fires while the player presses fire.
class PlayerShootingBehaviour : public IShootBehaviour {
public:
    PlayerShootingBehaviour(Wingman* aircraft, std::shared_ptr<PlayerInput> input);
    bool GetFireState() override;

    std::shared_ptr<PlayerInput> inputMehod;

private:
    Ref<Wingman> aircraft;
};

/// Fires once each time that somebody sets `trigger`, which stays set while the weapon shows the warning before a shot.
class TriggerShootingBehaviour : public IShootBehaviour {
public:
    TriggerShootingBehaviour(engine::SceneObject* shooter, Weapon* weapon);
    bool GetFireState() override;

    bool trigger = false;

private:
    Ref<engine::SceneObject> shooter;
    Ref<Weapon> weapon;
};

/// Fires when another unit, the master, fires. If the master is a pilot of the squad, fires when the squad's leader does.
class WingmanBaseShootingBehaviour : public IShootBehaviour {
public:
    explicit WingmanBaseShootingBehaviour(ShootingHandler* master);
    bool GetFireState() override;
    void ChangeMasterShootingReference(ShootingHandler* master);

private:
    Ref<ShootingHandler> playerShootingHandler;
};

} // namespace Vask
