#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace Vask {

/// A chain that reaches from its anchor for a target. Each link stays within its radius of the one before, and points its
/// "up" at the next.
class NeckMovement : public Component {
public:
    std::vector<Ref<SceneObject>> elements;     // from the anchor on
    Ref<SceneObject> target, anchor;
    float elementRadius = 1;                    // units, times the scale that a link has when the chain is made
    bool isActive = true;

    /// Makes the chain, which stays where it is. `isActive` is left alone.
    void Initialize();
    void Initialize(std::vector<Ref<SceneObject>> links, SceneObject* newTarget, SceneObject* newAnchor, float radius);
    /// It goes on from where its links are now, or from where they were when it was made.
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

    /// With all before it; gives its new place.
    Vec3 RepositionElement(std::size_t index, Vec3 targetPosition);
    void RotateElements();

    std::vector<NeckElement> neckElements;
};

} // namespace Vask
