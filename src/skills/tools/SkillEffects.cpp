/*
 * Shows copies of an effect on aircraft, one per slot. Flash and Show both go through Activate and
 * differ only in whether the effect ends by itself, while Hold also registers its end with a
 * Changes object. At checks the slot for all of them and returns null for a bad one.
 */
#include "skills/tools/SkillEffects.h"

#include "skills/tools/Changes.h"
#include "units/aircraft/Aircraft.h"
#include "world/layers/LayerManager.h"
#include "world/layers/OutlineChanger.h"

namespace Vask {

SkillEffects::SkillEffects(const SceneObject* prefab, const std::string& name) {
    // Without a template the list stays empty, so At returns null for each slot.
    for (int slot = 0; prefab && slot < slots; ++slot) effects.push_back(std::make_unique<SkillEffect>(prefab, name));
}

void SkillEffects::Flash(int slot, Aircraft& aircraft, RelativeHeight height) { Activate(slot, aircraft, height, true); }

void SkillEffects::Show(int slot, Aircraft& aircraft, RelativeHeight height) { Activate(slot, aircraft, height, false); }

void SkillEffects::Hold(Changes& until, int slot, Aircraft& aircraft, RelativeHeight height) {
    Show(slot, aircraft, height);
    until.OnUndo(Ref(At(slot)), [](SkillEffect& effect) { effect.DeActivateEffect(); });
}

void SkillEffects::Activate(int slot, Aircraft& aircraft, RelativeHeight height, bool endsByItself) {
    SkillEffect* effect = At(slot);
    // An effect that still shows keeps its present aircraft and height, even if the call names
    // others.
    if (!effect || effect->effectIsActive()) return;
    effect->ActivateEffect(aircraft, endsByItself);
    if (effect->effectObject())
        for (const OutlineChanger* outline : effect->effectObject()->GetAllInChildren<OutlineChanger>(engine::WithInactive))
            outline->SetupOutlineSprites(nullptr);
    LayerManager::SortRelative(effect, &aircraft, height, RelativeHeight::SAME, false);
}

void SkillEffects::Hide(int slot) {
    if (IsShown(slot)) At(slot)->DeActivateEffect();
}

} // namespace Vask
