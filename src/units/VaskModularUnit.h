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
    FACTION spriteSheetFaction = FACTION::ALLIES;       // whose colours it wears
    bool enteredBattleArea = false;                     // it has been seen inside; who asks the check below notes it here
    Ref<SceneObject> battleAreaCheckTransform;          // the point that decides; its own unless somebody sets another
    Ref<FormationTarget> formationTarget;               // whom a unit of the enemy aims at

    SceneObject* transform() const final { return object; }

    /// It is in play.
    virtual bool gotActivated() const { return isActivated; }
    virtual void SetGotActivated(bool value) { isActivated = value; }

    /// What its colliders are, as far as its kind decides it.
    virtual ColliderType GetColliderType() const { return ColliderType::SPECIAL; }
    /// False for what aircraft pass through unharmed, though it has health: weak spots, sensors, decoys.
    virtual bool CanBeRammed() const { return true; }
    /// Where its hits and damage numbers show.
    virtual SceneObject* DamageInfoTransform() const { return object; }

    /// Attaches the modules, once. Public, because pools set units up before they are switched on.
    void Initialize();
    void OnCreate() override { Initialize(); }

    /// Whether it is inside now, in view and on the extended battle area. With `oneTimeSwitch` it stays inside once it was.
    virtual bool EnteredBattleAreaCheck(bool oneTimeSwitch);

    /// Whom it attacks, or none: the target that was set or a random enemy on the player's side, a friendly aircraft for
    /// all others.
    Ref<IHasHealthHandler> GeneralTarget();

    // ---- what it is free to do
    /// Takes the freedom from it until the block ends. Nothing for a unit that never has it.
    [[nodiscard]] engine::Block Hold(Freedom freedom);
    /// Whether it has the freedom now: nobody holds it, and the unit itself, its side and the game state allow it.
    bool IsFreeTo(Freedom freedom) const;
    /// For a new life: whatever is still held of the former one is let go.
    void EndHolds();

protected:
    /// Counts who holds the freedom; null for a unit that never has it.
    virtual engine::BlockCount* HoldersOf(Freedom freedom) const;

private:
    bool createdModules = false;
    bool isActivated = false;
    Ref<IHasHealthHandler> myTarget;
};

/// A part of a unit that does one thing for it.
class VaskModularUnitModule : public UpdateBaseMono {};

} // namespace Vask
