/*
 * Recomputes the playfield's bounds in each update from the camera's shape, the current altitude
 * and a centre point. The inner, extended and normal bounds share one size, which depends on the
 * altitude and not on the zoom. Queries between updates see the bounds of the last one.
 */
#include "world/camera/BattleArea.h"

#include "core/constants/BattleArea.h"
#include "core/constants/Camera.h"
#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"

#include <algorithm>
#include <cfloat>

namespace Vask {

FIELDS(BattleArea, UpdateBaseMono, MissionRelated, Formations, Wingmen, PilotSystemEffects, FixedReferenece)

// The playfield is wider than a tablet's screen, so the view pans across it.
static constexpr float tabletAspect = 16.0f / 9;

void BattleArea::OnCreate() {
    Singleton::OnCreate();
    Ref global = GlobalController::Instance();
    isTabletVersion = global && global->isTabletVersion;
    // Set here already, so that sizes asked for before the first update have the tablet's shape.
    if (isTabletVersion) cameraSystemAspect = tabletAspect;
}

void BattleArea::UpdateMe() {
    Ref game = GameController::Instance();
    Ref camera = CameraSystem::Instance();
    // Until the game and camera are ready the bounds stay as they are, and a requested reference
    // position waits too.
    if (!game || !game->isInitialized || !camera || !camera->gameCamera) return;
    const engine::Camera& view = *camera->gameCamera;
    // A game that starts in a window of a tablet's shape may get a wider one later.
    cameraSystemAspect = isTabletVersion ? std::max(tabletAspect, view.Aspect()) : view.Aspect();
    const Vec2 size = GetCorrespondingBattleAreaSize(camera->currentAltitude);
    BATTLE_AREA_SIZE = size;
    // The exchange clears the request, so the centre returns to the object in the following
    // update.
    centerPosition = std::exchange(useReferencePosition, false) ? referencePosition : object->Position();

    using namespace GameConstants::BattleArea;
    battleAreaBounds = {centerPosition, Vec3(size, FLT_MAX)};
    // The extra unit of height is split by the centring: half a unit above and half below.
    battleAreaExtendedBounds = {centerPosition, Vec3(size * EXTENSION_FACTOR + Vec2(0, 1), FLT_MAX)};
    battleAreaInnerBounds = {centerPosition, Vec3(size * INNER_FACTOR, FLT_MAX)};
    // `view.size` is half the view's height, hence the doubling: a size of 5 at an aspect of 1.6
    // gives 16 by 10.
    battleAreaBoundsCamDependent = {centerPosition, Vec3(view.size * view.Aspect(), view.size, 0) * 2.0f};
}

float BattleArea::RelativeHeightinBattleArea(float worldPositionY) const {
    // With a lower edge at -5 and a height of 10, a y of 0 gives 0.5.
    return (worldPositionY - battleAreaBounds.Min().y) / battleAreaBounds.Size().y;
}

Vec2 BattleArea::GetCorrespondingBattleAreaSize(const ALTITUDE* altitude) const {
    // Width follows from height: a 4:3 tablet counts as 16:9, so a height of 9 gives a width of
    // 16.
    const float height = const_cast<ALTITUDE*>(altitude)->scaleFactor * GameConstants::Camera::GAME_CAMERA_MAX_SIZE;
    return {height * cameraSystemAspect, height};
}

engine::Bounds BattleArea::GetCorrespondingCollisionBounds(const ALTITUDE* altitude) const {
    return {centerPosition, Vec3(GetCorrespondingBattleAreaSize(altitude), 0)};
}

// Must be called before the update it is meant for. A second call before that update replaces the
// first.
void BattleArea::SetBattleAreaReferencePositionForThisFrame(Vec3 newReferencePosition) {
    useReferencePosition = true;
    referencePosition = newReferencePosition;
}

} // namespace Vask
