#pragma once

#include "core/update/UpdateBase.h"
#include "engine/base/BlockCount.h"
#include "units/Capabilities.h"
#include "units/Freedom.h"

namespace Vask {

class FormationTarget;

/// Everything that takes part in the fight: aircraft, ground units, bosses and their parts, shots, drops, sensors. A class
/// says what its units can do by the capabilities that it derives from; each brings its module onto the unit's object.
class VaskModularUnit : public UpdateBaseMono, public virtual IVaskModularUnitInterface {
public:
    FACTION spriteSheetFaction = FACTION::ALLIES;       // the side whose sprites its weapons show; NONE: the unit's own side
    bool enteredBattleArea = false;                     // set by callers of EnteredBattleAreaCheck
    Ref<SceneObject> battleAreaCheckTransform;          // the object whose position that check takes; the unit's own by default
    Ref<FormationTarget> formationTarget;               // what an enemy unit aims at

    SceneObject* transform() const final { return object; }

    /// Whether it is in play.
    virtual bool gotActivated() const { return isActivated; }
    virtual void SetGotActivated(bool value) { isActivated = value; }

    /// The type that its colliders get, unless they are set up with another.
    virtual ColliderType GetColliderType() const { return ColliderType::SPECIAL; }
    /// Whether aircraft hurt it by touching it. False for weak spots, shields, sensors and decoys.
    virtual bool CanBeRammed() const { return true; }
    /// Where its hits and damage numbers show.
    virtual SceneObject* DamageInfoTransform() const { return object; }

    /// Attaches the modules, once. Public, because pools set units up before they are switched on.
    void Initialize();
    void OnCreate() override { Initialize(); }

    /// Returns whether it is in view and on the extended battle area. With `oneTimeSwitch`, `enteredBattleArea` is enough.
    virtual bool EnteredBattleAreaCheck(bool oneTimeSwitch);

    /// Returns the unit to attack, or null. On the players' side that is a random enemy. Any other unit attacks its formation
    /// target, and chooses one at random if it has none.
    Ref<IHasHealthHandler> GeneralTarget();

    // ---- what it is free to do
    /// Takes the freedom from the unit until the returned block ends. Does nothing if the unit never has it.
    [[nodiscard]] engine::Block Hold(Freedom freedom);
    /// Whether it has the freedom now: no block takes it, and the unit itself, its side and the game state allow it.
    bool IsFreeTo(Freedom freedom) const;
    /// Gives back all freedoms that are still taken. Called as a new life begins.
    void EndHolds();

protected:
    /// Returns the counter of the blocks that take this freedom, or null if the unit never has it.
    virtual engine::BlockCount* HoldersOf(Freedom freedom) const;

private:
    bool createdModules = false;
    bool isActivated = false;
    Ref<IHasHealthHandler> myTarget;
};

/// A component that does one thing for its unit, such as HealthHandler.
class VaskModularUnitModule : public UpdateBaseMono {};

} // namespace Vask
