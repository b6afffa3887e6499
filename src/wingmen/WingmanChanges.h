#pragma once

#include "core/types/UnitTypes.h"
#include "engine/object/Event.h"
#include "skills/tools/Changes.h"

#include <memory>

namespace Vask {

class BaseMotionBehaviour;

/// Changes that a hindrance, an enemy's curse or the like makes to an aircraft of the squad, until Undo takes them back.
class WingmanChanges : public Changes {
public:
    // ---- flight
    /// Lets the aircraft fly by this motion instead of its own.
    void Fly(Aircraft& aircraft, std::shared_ptr<BaseMotionBehaviour> motion);
    /// Multiplies the speed and the strength of the aircraft's hovering, the slow waves in which it leans and drifts. The speed
    /// changes gradually, within `seconds`.
    void Tremble(Aircraft& aircraft, float speedFactor, float seconds, float strengthFactor = 1);

    // ---- weapons
    void BlockTurrets(Aircraft& aircraft);
    void BlockWeapons(Aircraft& aircraft);
    /// Makes the aircraft fire all the time.
    void Barrage(Aircraft& aircraft);

    // ---- health, contacts and looks
    /// Multiplies the maximum health. A respawn resets it, and Undo then leaves it alone.
    void MaximumHealth(Wingman& wingman, float factor);
    void CollideAs(Aircraft& aircraft, ColliderType type);
    /// Fades a tint in within `seconds`. Tints of skills override it.
    void Discolor(Aircraft& aircraft, Color color, float seconds);
    /// Dims the HUD's panel of the player who flies this aircraft. Does nothing for a computer pilot.
    void DimPlayerDisplay(Wingman& wingman);

    // ---- any field or event of any object
    /// Sets a field. Undo brings its former value back.
    template<class T, class Base, class Value>
    void Set(const Ref<T>& owner, Value Base::* field, std::type_identity_t<Value> value) {
        if (!owner) return;
        OnUndo(owner, [field, former = std::exchange(owner.Get()->*field, value)](T& same) { same.*field = former; });
    }
    template<class T, class Base, class... Args>
    void Listen(const Ref<T>& owner, engine::Event<Args...> Base::* event, typename engine::Event<Args...>::Handler handler) {
        if (!owner) return;
        (owner.Get()->*event).Add(handler);
        OnUndo(owner, [event, handler](T& same) { (same.*event).Remove(handler); });
    }
};

} // namespace Vask
