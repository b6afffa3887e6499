#pragma once

#include "engine/object/Component.h"

namespace engine {

/// Fades or disables a widget and all below it. Groups within groups multiply their alpha; `interactable` and `blocksRays` must
/// be true in all of them. Groups above one that ignores its parents do not count. A group with alpha 0 still catches pointers.
class CanvasGroup final : public Component {
public:
    float alpha = 1;
    bool interactable = true;           // for buttons and all other Selectables; other pointer handlers always work
    bool blocksRays = true;             // whether widgets in the group catch pointers
    bool ignoresParentGroups = false;

    struct State {
        float alpha = 1;
        bool interactable = true;
        bool blocksRays = true;
    };
    /// Returns the joint state of all groups on an object and above it.
    static State StateOf(const SceneObject& object);

    /// Returns the state below this group, if `outer` is the state above it.
    State Within(const State& outer) const;

    void OnAttached();
};

} // namespace engine
