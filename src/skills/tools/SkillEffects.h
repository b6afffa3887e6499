#pragma once

#include "core/types/WorldTypes.h"
#include "skills/effects/Effect.h"

#include <memory>
#include <vector>

namespace Vask {

class Aircraft;
class Changes;

/// Four copies of an effect, so that each aircraft of the squad can show one. `slot` is the number of the copy, from 0 to 3. The
/// skill chooses it: usually the aircraft's `wingmanIndex`, or its index in the list of the skill's targets. Calls with another
/// slot do nothing, and neither do any calls if the skill has no template for the effect.
class SkillEffects {
public:
    static constexpr int slots = 4;

    SkillEffects() = default;
    SkillEffects(const SceneObject* prefab, const std::string& name);

    /// Shows the effect once. Does nothing if it still shows in this slot.
    void Flash(int slot, Aircraft& aircraft, RelativeHeight height = RelativeHeight::OVER);
    /// Shows the effect until Hide.
    void Show(int slot, Aircraft& aircraft, RelativeHeight height = RelativeHeight::OVER);
    /// Shows the effect until the caller undoes `until`.
    void Hold(Changes& until, int slot, Aircraft& aircraft, RelativeHeight height = RelativeHeight::OVER);
    void Hide(int slot);

    bool IsShown(int slot) const { return At(slot) && At(slot)->effectIsActive(); }
    /// Returns null if there is no copy with this number.
    SkillEffect* At(int slot) const { return slot >= 0 && slot < int(effects.size()) ? effects[std::size_t(slot)].get() : nullptr; }
    SceneObject* ObjectAt(int slot) const { return At(slot) ? At(slot)->effectObject() : nullptr; }

private:
    void Activate(int slot, Aircraft& aircraft, RelativeHeight height, bool endsByItself);

    std::vector<std::unique_ptr<SkillEffect>> effects;
};

} // namespace Vask
