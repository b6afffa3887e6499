#pragma once

#include "engine/object/Component.h"

namespace engine {

/// What holds for a widget and all below it. Alpha multiplies; the others hold when every group up to the first that
/// ignores its parents agrees. Alpha says nothing about hits: a group at 0 still catches pointers.
class CanvasGroup final : public Component {
public:
    float alpha = 1;
    bool interactable = true;           // for buttons, sliders and switches; handlers of pointer events go on
    bool blocksRays = true;             // whether pointers hit what is in it
    bool ignoresParentGroups = false;

    struct State {
        float alpha = 1;
        bool interactable = true;
        bool blocksRays = true;
    };
    /// What holds for an object.
    static State StateOf(const SceneObject& object);

    /// Of everything below, when this holds above.
    State Within(const State& outer) const;

    void OnAttached();
};

} // namespace engine
