#pragma once

#include "core/types/AudioTypes.h"
#include "core/types/EngineTypes.h"
#include "engine/base/BlockCount.h"
#include "units/Freedom.h"

#include <functional>
#include <vector>

namespace Vask {

class Aircraft;
class VaskModularUnit;
class Wingman;

/// Makes a skill's temporary changes, such as more damage for an aircraft. Each change applies at once. Undo takes all of them
/// back, the latest first, and skips objects that no longer exist.
///
///     changes.Damage(*aircraft, 1.5f);
///     changes.Hold(*aircraft, Freedom::BE_HURT);
///     changes.Multiply(game->dropManager, &DropManager::dropRateModifier, 2);
class Changes {
public:
    void Undo();
    bool IsEmpty() const { return undoings.empty(); }

    // ---- what a unit, or all units of a side, may not do until Undo, such as fire or be hurt
    void Hold(VaskModularUnit& unit, Freedom freedom);
    void Hold(Side side, Freedom freedom);
    /// Takes over a block that the caller has put on something, such as on all skills, and ends it at Undo.
    void Hold(engine::Block block);

    // ---- changes of an aircraft. These multiply a value by a factor,
    void Damage(Aircraft& aircraft, float factor);
    void FireRate(Aircraft& aircraft, float factor);
    void Speed(Aircraft& aircraft, float factor);
    // and these add an amount to it.
    void CritChance(Aircraft& aircraft, float amount);
    void CritMultiplier(Aircraft& aircraft, float amount);
    void DamageReduction(Aircraft& aircraft, float amount);
    /// Does nothing if the wingman cannot dodge.
    void DodgeChance(Wingman& wingman, float amount);
    /// Takes precedence over all other tints, and fades in within `seconds`.
    void Tint(Aircraft& aircraft, Color color, float seconds);

    // ---- changes of the level
    void HoldTimeline();
    /// Undo restores the former mix, unless somebody else has changed it since.
    void SoundMix(SnapshotType snapshot);

    // ---- changes of any object
    /// Multiplies a field of the owner. Ignores a factor of 0, because Undo could not divide by it.
    template<class T, class Base>
    void Multiply(const Ref<T>& owner, float Base::* value, float factor) {
        if (!owner || factor == 0) return;
        owner.Get()->*value *= factor;
        OnUndo(owner, [=](T& same) { same.*value /= factor; });
    }
    template<class T, class Base>
    void Add(const Ref<T>& owner, float Base::* value, float amount) {
        if (!owner) return;
        owner.Get()->*value += amount;
        OnUndo(owner, [=](T& same) { same.*value -= amount; });
    }
    /// Registers how to take back something that the caller itself has changed. `undo` gets the owner, if that still exists.
    template<class T, class Call>
    void OnUndo(const Ref<T>& owner, Call undo) {
        undoings.push_back([owner, undo] {
            if (owner) undo(*owner);
        });
    }

private:
    std::vector<std::function<void()>> undoings;
};

} // namespace Vask
