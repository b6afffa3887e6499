/*
 * Joins the fade and the switches of nested groups into one state. StateOf climbs from an object
 * towards the root and finds groups through the entry that OnAttached makes in the widgets of the
 * rectangle. Within goes one group down instead, for a walk that carries the state along.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/object/Fields.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectTransform.h"

namespace engine {

FIELDS(CanvasGroup, Component, alpha, interactable, blocksRays, ignoresParentGroups)
FIELDS(Mask, Component)

void CanvasGroup::OnAttached() { RectTransform::Of(*object).widgets.group = this; }
void Mask::OnAttached() { RectTransform::Of(*object).widgets.mask = this; }

CanvasGroup::State CanvasGroup::Within(const State& outer) const {
    const State own{alpha, interactable, blocksRays};
    if (ignoresParentGroups) return own;
    return {own.alpha * outer.alpha, own.interactable && outer.interactable, own.blocksRays && outer.blocksRays};
}

CanvasGroup::State CanvasGroup::StateOf(const SceneObject& object) {
    State state;
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        const RectTransform* rectangle = RectTransform::Find(*at);
        const CanvasGroup* group = rectangle ? rectangle->widgets.group.Get() : nullptr;
        // A disabled group is skipped before its ignoresParentGroups is read, so the climb goes on
        // past it.
        if (!group || !group->IsEnabled()) continue;
        state = {state.alpha * group->alpha, state.interactable && group->interactable, state.blocksRays && group->blocksRays};
        if (group->ignoresParentGroups) break;
    }
    return state;
}

} // namespace engine
