/*
 * Keeps each link's world position from the last frame and pulls it after its leader, front to
 * back, so that a turn runs down the tail with a delay.
 */
#include "bosses/snake/SnakeMovement.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace Vask {

FIELDS(SnakeMovement, Component, target, segmentTransform, headRadius)

void SnakeMovement::OnCreate() {
    constexpr float overlap = 0.9f;
    for (const Ref<SceneObject>& part : segmentTransform) {
        const float radius = links.empty() ? headRadius : overlap * glm::distance(links.back().startingLocalPosition, part->LocalPosition());
        links.push_back({part, radius, part->LocalPosition(), {}});
    }
}

void SnakeMovement::OnActivated() {
    for (Link& link : links) {
        link.transform->SetLocalPosition(link.startingLocalPosition);
        link.place = Vec2(link.transform->Position());
    }
}

void SnakeMovement::LateTick() {
    if (VaskTime::isPaused) return;
    const float scale = object->Scale().x;
    Vec2 leader(target->Position());
    for (Link& link : links) {
        const float distance = glm::distance(link.place, leader);
        // Pulls, but never pushes: at scale 1 and radius 0.9, a link 1.2 units from its leader
        // moves 0.3 closer, while one only 0.5 away stays where it is.
        link.place = engine::MoveTowards(link.place, leader, std::max(distance - scale * link.radius, 0.0f));
        link.transform->SetPosition(Vec3(link.place, 0));
        if (distance > 0) link.transform->SetAngles({0, 0, engine::SignedAngle({0, 1}, leader - link.place)});
        leader = link.place;
    }
}

} // namespace Vask
