#pragma once

#include "core/types/WorldTypes.h"
#include "skills/effects/Effect.h"

#include <memory>
#include <vector>

namespace Vask {

class Aircraft;
class Changes;

/// Four copies of an effect, one for each friendly aircraft. A slot is a place among a skill's targets, or a
/// `wingmanIndex`. For a slot that there is not, and without a template, nothing shows.
class SkillEffects {
public:
    static constexpr int slots = 4;

    SkillEffects() = default;
    SkillEffects(const SceneObject* prefab, const std::string& name);

    /// It ends by itself. One that still shows goes on as it is.
    void Flash(int slot, Aircraft& aircraft, RelativeHeight height = RelativeHeight::OVER);
    /// It stays until it is hidden,
    void Show(int slot, Aircraft& aircraft, RelativeHeight height = RelativeHeight::OVER);
    /// or until these changes are undone.
    void Hold(Changes& until, int slot, Aircraft& aircraft, RelativeHeight height = RelativeHeight::OVER);
    void Hide(int slot);

    bool IsShown(int slot) const { return At(slot) && At(slot)->effectIsActive(); }
    /// Null where there is none.
    SkillEffect* At(int slot) const { return slot >= 0 && slot < int(effects.size()) ? effects[std::size_t(slot)].get() : nullptr; }
    SceneObject* ObjectAt(int slot) const { return At(slot) ? At(slot)->effectObject() : nullptr; }

private:
    void Activate(int slot, Aircraft& aircraft, RelativeHeight height, bool endsByItself);

    std::vector<std::unique_ptr<SkillEffect>> effects;
};

} // namespace Vask
