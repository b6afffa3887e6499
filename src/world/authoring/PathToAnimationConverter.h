#pragma once

#include "core/types/ComponentTypes.h"
#include "database/levels/FlightPathData.h"
#include "world/camera/ALTITUDE.h"

#include <optional>
#include <vector>

namespace engine {
class AnimationClip;
}

namespace Vask {

/// Turns a flight path into animation tracks, so that something in a cutscene can fly as a formation does.
class PathToAnimationConverter : public Component {
public:
    Ref<SceneObject> toMove;
    float timeOffset = 0;
    ALTITUDE_ENUM altitude = ALTITUDE_ENUM::MIDDLE;
    float speed = 4;
    std::string flightPathID;
    std::string flightVariantID;

    /// Lets the object at `objectPath` fly along these points while the clip plays. The object keeps `eulerAngle`, or without
    /// this angle turns to where it flies. A path without a second point adds nothing.
    static void AppendToAnimation(std::string_view objectPath, engine::AnimationClip& clip, std::vector<FlightPoint> flightPoint,
                                  const ALTITUDE& altitude, float baseSpeed, std::optional<float> eulerAngle, float timeOffset);
    static void AppendToAnimation(std::string_view objectPath, engine::AnimationClip& clip, const std::vector<FlightPoint>& flightPoint,
                                  const ALTITUDE& altitude, float baseSpeed, float timeOffset) {
        AppendToAnimation(objectPath, clip, flightPoint, altitude, baseSpeed, std::nullopt, timeOffset);
    }
};

} // namespace Vask
