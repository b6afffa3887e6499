/*
 * Keeps the test pilot and the aircraft beside it out of searchlights in stealth missions. Each
 * look turns a light into circles, compares them with those stored for the same spotter at the
 * last look, and passes every circle on with its speed.
 */
#include "engine/base/Static.h"
#include "engine/object/Time.h"
#include "missions/kinds/Mission_Stealth.h"
#include "missions/mapobjects/PlayerSpotter.h"
#include "tools/flight/Advice.h"
#include "units/contacts/ColliderHandler.h"

#include <map>

namespace Vask {

namespace {

/// The area that an enemy's searchlight covers, as a row of circles.
struct LitPlaces {
    std::vector<Vec2> middles;
    float radius = 0;
    std::int64_t frame = 0;
};

engine::LevelStatic<std::map<const PlayerSpotter*, LitPlaces>> lightsAtLastLook;

// A sensor without a sub-collider gives one circle. A beam gives eight, spaced evenly from its
// bottom edge to its top at 0/7, 1/7 and so on to 7/7, each half as wide in radius as the beam.
LitPlaces PlacesLitBy(const Collider& sensor) {
    constexpr int pieces = 7;
    if (sensor.subCollider.empty()) return {{sensor.currentMainCollider}, sensor.currentMainColliderRadius, engine::Time::frameCount};
    const SubCollider& beam = sensor.subCollider.front();
    LitPlaces lit{{}, glm::length(beam.currentRightDirection) / 2, engine::Time::frameCount};
    for (int i = 0; i <= pieces; ++i)
        lit.middles.push_back(beam.currentBottomLeft + beam.currentRightDirection / 2.0f + beam.currentUpDirection * (float(i) / pieces));
    return lit;
}

} // namespace

static void AdviseOnStealth(Advice& advice) {
    constexpr float berth = 0.55f;          // units beyond the light
    // Two looks at a light tell its speed. If more frames than this lie between them, the light counts as standing still.
    constexpr int longestLook = 40;
    const auto* stealth = Mission::Current<Mission_Stealth>();
    if (!stealth || !stealth->IsActive()) return;
    for (const PlayerSpotter* spotter : engine::FindAllAnywhere<PlayerSpotter>(engine::ActiveOnly)) {
        const auto& sensors = spotter->colliderHandler->Colliders;
        if (sensors.empty() || spotter->extensionState == PlayerSpotter::ExtensionState::INACTIVE) continue;
        const LitPlaces now = PlacesLitBy(*sensors.front()), before = std::exchange((*lightsAtLastLook)[spotter], now);
        const std::int64_t frames = now.frame - before.frame;
        // A spotter's first look finds an empty entry, so the sizes differ and the speed is 0. The
        // size check also keeps before.middles[i] within range.
        const bool isFollowed = before.middles.size() == now.middles.size() && frames > 0 && frames <= longestLook && engine::Time::deltaTime > 0;
        for (std::size_t i = 0; i < now.middles.size(); ++i) {
            // For example, 0.4 units in 10 frames of 0.02 seconds make 2 units a second.
            const Vec2 speed = isFollowed ? (now.middles[i] - before.middles[i]) / (float(frames) * engine::Time::deltaTime) : Vec2(0);
            advice.Avoid(now.middles[i], now.radius + berth, speed);
            // Shifting the circle by the offset from another aircraft keeps that one out of the
            // light, too.
            for (Vec2 beside : advice.fromOthers) advice.Avoid(now.middles[i] + beside, now.radius + berth, speed);
        }
    }
}
ADVISER(AdviseOnStealth)

} // namespace Vask
