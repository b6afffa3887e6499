/*
 * Keeps a unit on a circle round a map object that another camera draws. Each update finds the
 * object if it is not known yet, carries its position over to the game's world and adds the
 * circle. Until all of these are there, the unit stays where it is.
 */
#include "motion/SpotCircleMotion.h"

#include "core/GameController.h"
#include "engine/draw/Camera.h"
#include "world/CameraSystem.h"
#include "world/LevelBackgroundLooper.h"
#include "world/LevelBackgroundManager.h"
#include "world/SpecialInterestObject.h"

#include <cmath>

namespace Vask {

SpotCircleMotion::SpotCircleMotion(IHasMotion* movingObject, std::string mapTargetName, float radius)
    : BasicFlightMotion(movingObject, FACING::PATH, 0), mapTargetName(std::move(mapTargetName)), radius(radius) {
    returnsGlobalPosition = true;
}

void SpotCircleMotion::UpdateBaseMotion() {
    constexpr float speed = 60, margin = 5, hidden = -6666;
    newPosition = Moved().Position();
    Ref game = GameController::Instance();
    Ref camera = CameraSystem::Instance();
    Ref looper = LevelBackgroundLooper::Instance();
    if (!mapTarget && game && game->levelBackgroundManager)
        if (const auto* found = game->levelBackgroundManager->GetSpecificMapObject(mapTargetName)) mapTarget = found->object;
    const engine::Camera* map = looper ? looper->GetBackgroundCameraReference() : nullptr;
    if (!mapTarget || !map || !camera || !camera->gameCamera) return;

    // Map and game have separate cameras, and the screen is what they share: the point goes from
    // the map's world to the screen and from there to the game's world.
    const Vec3 centre = camera->gameCamera->ScreenToWorld(map->WorldToScreen(mapTarget->Position()));
    // A wider circle takes longer: with Speed() at 2, a radius of 3 gives 40 degrees a second and
    // a radius of 6 gives 20. Radius 0 would divide by zero; the unit then sits on the target.
    if (radius > 0) currentAngle += DeltaTime() * Speed() / radius * speed;
    const float angle = currentAngle * engine::RadiansPerDegree;
    newPosition = centre + radius * Vec3(std::cos(angle), std::sin(angle), 0);
    const engine::Bounds& view = camera->gameCameraBounds;
    // Only the height counts. With a view centred on 0 and reaching 10 up and down, the unit shows
    // up to 15 and is moved far away in z beyond that.
    newPosition.z = std::abs(newPosition.y - view.center.y) <= view.extents.y + margin ? 0 : hidden;
}

} // namespace Vask
