#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace Vask {

/// A chain that reaches from its anchor for a target. Each link keeps close to the link before it, at most `elementRadius` away,
/// and points its "up" at the next link.
class NeckMovement : public Component {
public:
    std::vector<Ref<SceneObject>> elements;     // from the anchor on
    Ref<SceneObject> target, anchor;
    float elementRadius = 1;                    // units, times the scale that a link has when the chain is made
    bool isActive = true;

    /// Makes the chain from the links as they are now.
    void Initialize();
    void Initialize(std::vector<Ref<SceneObject>> links, SceneObject* newTarget, SceneObject* newAnchor, float radius);
    /// Goes on from where the links are now, or with `resetToInitial` from where they were when the chain was made.
    void Reset(bool resetToInitial);
    void Toggle(bool active) { isActive = active; }

    void Tick() override;

private:
    struct NeckElement {
        Ref<SceneObject> transform;
        Vec3 nextPosition;
        float radius;
        Vec3 initialLocalPosition, initialLocalEulerRotation;
    };

    /// Finds the next place of this link and of all before it. Returns that of this link.
    Vec3 RepositionElement(std::size_t index, Vec3 targetPosition);
    void RotateElements();

    std::vector<NeckElement> neckElements;
};

} // namespace Vask
