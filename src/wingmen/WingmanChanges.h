#pragma once

#include "core/types/UnitTypes.h"
#include "engine/object/Event.h"
#include "skills/tools/Changes.h"

#include <memory>

namespace Vask {

class BaseMotionBehaviour;

/// What a hindrance or a curse takes from a friendly aircraft, until Undo gives it back.
class WingmanChanges : public Changes {
public:
    // ---- flight
    /// Before all other motions.
    void Fly(Aircraft& aircraft, std::shared_ptr<BaseMotionBehaviour> motion);
    /// Of its hovering: the speed gets there within so many seconds, the strength at once.
    void Tremble(Aircraft& aircraft, float speedFactor, float seconds, float strengthFactor = 1);

    // ---- weapons
    void BlockTurrets(Aircraft& aircraft);
    void BlockWeapons(Aircraft& aircraft);
    /// It fires all the time.
    void Barrage(Aircraft& aircraft);

    // ---- body
    /// A new life has its own maximum again, and nothing is taken back from that.
    void MaximumHealth(Wingman& wingman, float factor);
    void CollideAs(Aircraft& aircraft, ColliderType type);
    /// Behind the tints of skills; it fades in within so many seconds.
    void Discolor(Aircraft& aircraft, Color color, float seconds);
    /// The corner of the player who flies it, if one does.
    void DimPlayerDisplay(Wingman& wingman);

    // ---- anything
    /// The former value comes back.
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
