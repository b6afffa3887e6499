/*
 * Bends a chain of links from an anchor towards a target, once a frame. Tick first finds the next
 * positions, from the last link back to the first, then turns the links by those positions, and
 * writes the positions last. Initialize has to fill the private list from `elements` before that,
 * as Tick does nothing while it is empty.
 */
#include "bosses/common/NeckMovement.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

#include <ranges>

namespace Vask {

FIELDS(NeckMovement, Component, elements, target, anchor, elementRadius, isActive)

void NeckMovement::Initialize(std::vector<Ref<SceneObject>> links, SceneObject* newTarget, SceneObject* newAnchor, float radius) {
    elements = std::move(links);
    target = newTarget;
    anchor = newAnchor;
    elementRadius = radius;
    Initialize();
}

void NeckMovement::Initialize() {
    neckElements.clear();
    for (const Ref<SceneObject>& link : elements)
        neckElements.push_back({link, {}, link->Scale().y * elementRadius, Vec3(Vec2(link->LocalPosition()), 0), link->LocalAngles()});
    Reset(true);
}

void NeckMovement::Reset(bool resetToInitial) {
    for (NeckElement& element : neckElements) {
        if (resetToInitial) {
            element.transform->SetLocalPosition(element.initialLocalPosition);
            element.transform->SetLocalAngles(element.initialLocalEulerRotation);
        }
        element.nextPosition = element.transform->Position();
    }
}

void NeckMovement::Tick() {
    if (!isActive || VaskTime::isPaused || neckElements.empty() || !target || !anchor) return;
    RepositionElement(neckElements.size() - 1, target->Position());
    RotateElements();
    // Written after the turning and from the anchor on, so if links are nested, a parent's turn or
    // move does not displace the links after it.
    for (const NeckElement& element : neckElements) element.transform->SetPosition(element.nextPosition);
}

// Each link steps towards the target by its radius at most, and the links before it are then
// placed for what is left of the way. With radius 1, the anchor at 0, the first link at 1 and the
// target at 5, link 1 takes an offset of 1, link 0 gets the target 4 and lands on 1, so link 1
// lands on 2.
Vec3 NeckMovement::RepositionElement(std::size_t index, Vec3 targetPosition) {
    NeckElement& element = neckElements[index];
    const Vec3 way = targetPosition - (index > 0 ? neckElements[index - 1].nextPosition : anchor->Position());
    const Vec3 offset = VaskMath::Normalize(way) * std::min(glm::length(Vec2(way)), element.radius);
    return element.nextPosition = offset + (index > 0 ? RepositionElement(index - 1, targetPosition - offset) : anchor->Position());
}

void NeckMovement::RotateElements() {
    constexpr float tooClose = 0.1f;
    Vec2 next(target->Position());
    for (const NeckElement& element : neckElements | std::views::reverse) {
        const Vec2 way = next - Vec2(element.nextPosition);
        SceneObject& link = *element.transform;
        // At 0.1 or nearer the direction says little, so the link keeps its angle.
        if (glm::length(way) > tooClose) link.SetAngles({0, 0, link.Angles().z + engine::SignedAngle(Vec2(link.Up()), way)});
        next = Vec2(element.nextPosition);
    }
}

} // namespace Vask
