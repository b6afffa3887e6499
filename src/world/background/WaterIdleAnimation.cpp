/*
 * Moves the tagged objects along a sine wave around the pose they had at the first tick.
 * OnFirstTick collects them all and then gives each group a common phase and range; Tick advances
 * one shared clock and lets MoveTo place the objects that are in view.
 */
#include "world/background/WaterIdleAnimation.h"

#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Fields.h"

#include <algorithm>

namespace Vask {

FIELDS(WaterIdleAnimation, Component, m_IdleSpeed, m_IdleMoveDirection_X, m_IdleMoveDirection_Y)

void WaterIdleAnimation::OnFirstTick() {
    for (SceneObject* found : engine::FindObjectsWithTag("WaterIdle"))
        waterIdleObjects.push_back({found, found->GetInChildren<engine::Renderer>(engine::ActiveOnly), found->LocalPosition(), found->Angles().z});
    engine::Random& random = engine::Random::Looks();
    for (const WaterIdleGroup& group : Groups()) {
        // The phase is a head start of up to 2 seconds at any positive speed. A negative range
        // makes a group swing the opposite way.
        const float start = random.Float(0, 2 * m_IdleSpeed), range = random.Float(-1.5f, 1.5f);
        for (WaterIdleObject* member : group) {
            member->customIdleStart = start;
            member->customIdleRange = range;
        }
    }
}

// Returns groups of objects that lie close together. An object between two groups joins both, and moves with the later group.
std::vector<WaterIdleAnimation::WaterIdleGroup> WaterIdleAnimation::Groups() {
    constexpr float reach = 2;
    std::vector<WaterIdleGroup> groups;
    for (WaterIdleObject& floating : waterIdleObjects) {
        const auto isNear = [&](const WaterIdleObject* member) {
            const Vec3 way = member->defaultPosition - floating.defaultPosition;
            // One near member is enough, so groups can form chains: objects at x = 0, 1.5 and 3,
            // found in this order, all share a group.
            return std::abs(way.x) < reach && std::abs(way.y) < reach;
        };
        bool hasJoined = false;
        for (WaterIdleGroup& group : groups) {
            if (std::ranges::none_of(group, isNear)) continue;
            group.push_back(&floating);
            hasJoined = true;
        }
        if (!hasJoined) groups.push_back({&floating});
    }
    return groups;
}

void WaterIdleAnimation::Tick() {
    for (const WaterIdleObject& floating : waterIdleObjects)
        if (floating.idleObject && (!floating.idleRenderer || floating.idleRenderer->IsVisible())) MoveTo(floating);
    // Advances for hidden objects too, so they are in step with their group when they come into
    // view. At speed 1 a full swing takes about 6.3 seconds.
    m_time += VaskTime::gameplayAndFX.deltaTime * m_IdleSpeed;
}

void WaterIdleAnimation::MoveTo(const WaterIdleObject& floating) const {
    const float wave = std::sin(m_time + floating.customIdleStart);
    const Vec3 direction(m_IdleMoveDirection_X, m_IdleMoveDirection_Y, 0);
    // Starts from the stored position each time, so errors don't add up. With a direction of 0.1
    // and a range of 1.5 the offset reaches 0.15 on each axis.
    floating.idleObject->SetPosition(floating.defaultPosition + direction * (wave * floating.customIdleRange));
    floating.idleObject->SetAngles({0, 0, floating.defaultAngle + wave});
}

} // namespace Vask
