#pragma once

#include "core/update/UpdateBase.h"
#include "engine/base/BlockCount.h"
#include "units/Capabilities.h"
#include "units/Freedom.h"

namespace Vask {

class FormationTarget;

/// The base of everything that takes part in the fight: aircraft, ground units, bosses and their parts, shots, drops, sensors. A
/// class derives from the capabilities that its units need, and each capability adds its module to the unit's object.
class VaskModularUnit : public UpdateBaseMono, public virtual IVaskModularUnitInterface {
public:
    FACTION spriteSheetFaction = FACTION::ALLIES;       // the side whose sprites an aircraft's weapons show; NONE: its own side
    bool enteredBattleArea = false;                     // the last result of EnteredBattleAreaCheck, unless other code has set it
    Ref<SceneObject> battleAreaCheckTransform;          // the object that EnteredBattleAreaCheck tests; the unit's own by default
    Ref<FormationTarget> formationTarget;               // what this unit aims at if it fights against the squad

    SceneObject* transform() const final { return object; }

    /// Whether the unit is in play, as SetGotActivated was told last. AircraftPool::BackToPool does not change this.
    virtual bool gotActivated() const { return isActivated; }
    virtual void SetGotActivated(bool value) { isActivated = value; }

    /// Returns the type that the unit's colliders get, unless they are set up with another type.
    virtual ColliderType GetColliderType() const { return ColliderType::SPECIAL; }
    /// Whether aircraft hurt this unit by touching it. False for weak spots, shields, sensors, hallucinations and
    /// the snake boss.
    virtual bool CanBeRammed() const { return true; }
    /// Returns the object at which hits on this unit and damage numbers are shown.
    virtual SceneObject* DamageInfoTransform() const { return object; }

    /// Attaches the modules, once. Public, because pools set units up before they are switched on.
    void Initialize();
    void OnCreate() override { Initialize(); }

    /// Whether the unit is in view, and on the battle area or the margin around it. With `oneTimeSwitch` it is enough that the
    /// unit has been there before.
    virtual bool EnteredBattleAreaCheck(bool oneTimeSwitch);

    /// Returns the unit to attack, or null. On the players' side that is a random enemy. Any other unit attacks its formation
    /// target, and chooses one at random if it has none.
    Ref<IHasHealthHandler> GeneralTarget();

    // ---- freedoms: what the unit may do, and what may happen to it
    /// Takes the freedom from the unit until the returned block ends. Does nothing if the unit never has this freedom.
    [[nodiscard]] engine::Block Hold(Freedom freedom);
    /// Whether the unit has the freedom now: no block takes it, and the unit itself, its side and the game state allow it.
    bool IsFreeTo(Freedom freedom) const;
    /// Ends all blocks from Hold, but undoes no call such as HealthHandler::SetImmortal. Called as a new life begins.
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
