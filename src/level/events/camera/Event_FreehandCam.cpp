/*
 * Flies the camera along the recorded points, one step per frame, and finishes the event on
 * arrival. While the flight lasts, isTravelling is set, so that GiveBack refocuses the battle area
 * only if the flight was cut short.
 */
#include "level/events/camera/Event_FreehandCam.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_FreehandCam, LevelEvent)

void Event_FreehandCam::Begin() {
    // Also catches a speed that is not a number. At speed 0 the loop in Travel would never reach
    // its goal.
    if (record->freeHandCamPoints.empty() || !(record->freeHandSpeed > 0)) OnEventFinished(0);
    else Start(Travel());
}

Routine Event_FreehandCam::Travel() {
    Ref camera = CameraSystem::Instance();
    camera->StartFreehandCam();
    isTravelling = true;
    Vec3 place = camera->GetCurrentFreehandAnchorPosition();
    for (std::size_t i = 1; i < record->freeHandCamPoints.size(); ++i) {
        const Vec2 goal{record->freeHandCamPoints[i].camPositionX, record->freeHandCamPoints[i].camPositionY};
        // The comparison is exact, so the loop relies on MoveTowards landing on the goal itself.
        while (Vec2(place) != goal) {
            co_await NextFrame();
            place = Vec3(engine::MoveTowards(Vec2(place), goal, VaskTime::levelExecution.deltaTime * record->freeHandSpeed), place.z);
            camera->MoveFreehandCam(place);
        }
    }
    isTravelling = false;
    OnEventFinished(0);
}

void Event_FreehandCam::GiveBack() {
    if (Ref camera = CameraSystem::Instance(); camera && std::exchange(isTravelling, false)) camera->FocusBattleArea(1);
}

} // namespace Vask
