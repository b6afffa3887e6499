/*
 * Hands a shaking pattern with optional zoom steps to the CameraSystem. One total time serves the
 * pattern, the end of the zoom and the end of the event.
 */
#include "level/events/camera/Event_ActionCam.h"

#include "engine/object/Fields.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_ActionCam, LevelEvent)

// Returns the zoom over time, which jumps from one value to the next.
static engine::Curve ZoomSteps(const EventData_ActionCam& record, float totalTime) {
    const std::size_t count = record.includeCamZoom ? std::min(record.zoomFramesX.size(), record.zoomFramesY.size()) : 0;
    if (count == 0) return {};
    std::vector<engine::CurveKey> keys;
    // The infinite tangent holds a value until the next key. Values 5 and 8 at seconds 0 and 1
    // give 5 up to second 1, then 8.
    for (std::size_t i = 0; i < count; ++i) keys.push_back({record.zoomFramesX[i], record.zoomFramesY[i], INFINITY, 0});
    // Stretches the curve to the end of the pattern.
    keys.push_back({totalTime, record.zoomFramesY.back(), INFINITY, 0});
    return engine::Curve(std::move(keys));
}

void Event_ActionCam::Begin() {
    const float totalTime = record->eventDuration + CameraFreeHand::SHIVER_FADING_DURATION + 0.1f;
    CameraSystem::Instance()->AddActionCamPattern(totalTime, record->shiverSpeed, record->shiverMagnitude, record->includeCamZoom,
                                                  ZoomSteps(*record, totalTime));
    OnEventFinished(totalTime);
}

} // namespace Vask
