/*
 * Turns an endless scroll position into views of a map of finite height. SetBackgroundCam wraps
 * the position for the main camera and, while that view reaches past the map's top, lets a second
 * camera show the map's bottom, so that the two pictures join. It needs Initialize first, which
 * supplies the map's height. The two views it stores answer the visibility questions, and
 * PlaceInBattle carries map points over to the game camera's world.
 */
#include "world/background/LevelBackgroundLooper.h"

#include "core/VaskMath.h"
#include "core/constants/Camera.h"
#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/MapRendererManager.h"
#include "world/camera/CameraSystem.h"

#include <algorithm>

namespace Vask {

using namespace GameConstants::Camera;

FIELDS(LevelBackgroundLooper, UpdateBaseMono, backgroundCamera, auxCamera)

static constexpr float cameraDepth = -10;

static engine::Camera* GameCamera() {
    Ref camera = CameraSystem::Instance();
    return camera ? camera->gameCamera.Get() : nullptr;
}

void LevelBackgroundLooper::Initialize(const std::vector<Ref<engine::SpriteRenderer>>& mapSpriteRenderer) {
    isInitialized = true;
    Ref game = GameController::Instance();
    levelTop = game->levelBackgroundManager->levelBounds.Size().y;
    auxCamera->SetEnabled(false);
    const engine::Camera* gameCamera = GameCamera();
    const float aspect = gameCamera ? gameCamera->Aspect() : backgroundCamera->Aspect();
    // LEVEL_WIDTH is half the map's width, so dividing by the aspect gives half the height of a
    // view.
    if (game->backgroundObjectsManager)
        game->backgroundObjectsManager->Initialize((LevelBackgroundLayer::LEVEL_WIDTH - BACKROUND_FRAME) / aspect);
    if (Ref map = MapRendererManager::Instance()) map->Initialize(backgroundCamera.Get(), auxCamera.Get(), mapSpriteRenderer);
}

void LevelBackgroundLooper::SetBackgroundCamSize() {
    const engine::Camera* gameCamera = GameCamera();
    if (!gameCamera) return;
    const float zoom = gameCamera->size * 2 / GAME_CAMERA_MAX_SIZE;
    // Otherwise a wide screen would show the map's sides when the camera zooms out.
    const float largest = std::min(BACKGROUND_CAMERA_MAX_SIZE, LevelBackgroundLayer::LEVEL_WIDTH / gameCamera->Aspect());
    // A camera's size is half its view's height. At an aspect of 2 the map's sides allow at most
    // 22 / 2 = 11, unless BACKGROUND_CAMERA_MAX_SIZE is smaller.
    const float size = VaskMath::Clamp(zoom * BACKGROUND_CAMERA_MAX_SIZE * MOBILE_BACKGROUND_SHRINK_FACTOR, 0.0f, largest);
    // Both cameras need the same size and viewport, or their pictures would not meet at the seam.
    for (engine::Camera* camera : {backgroundCamera.Get(), auxCamera.Get()}) {
        camera->size = size;
        camera->viewport = gameCamera->viewport;
    }
}

void LevelBackgroundLooper::SetBackgroundCam(Vec3 scrollpos) {
    if (!isInitialized || levelTop <= 0) return;
    SetBackgroundCamSize();
    // Adds half the height of the largest view, so that no view reaches below the map.
    const Vec3 place(scrollpos.x, BACKGROUND_CAMERA_MAX_SIZE + engine::Repeat(scrollpos.y, levelTop), cameraDepth);
    backgroundCamera->object->SetPosition(place);
    const float size = backgroundCamera->size;
    const Vec3 viewSize = Vec3(size * backgroundCamera->Aspect(), size, 0) * 2.0f;
    mainView = {place, viewSize};

    // With a map height of 100, a place at 95 and a size of 10, the view ends at 105. The second
    // camera then stands at -5 and sees up to 5, which fills the missing strip. Just before the
    // scroll position wraps, it stands where the main camera lands next, so the jump does not
    // show.
    const bool reachesTop = place.y + size > levelTop;
    auxCamera->SetEnabled(reachesTop);
    if (reachesTop) {
        const Vec3 below = place - Vec3(0, levelTop, 0);
        auxCamera->object->SetPosition(below);
        auxView = {below, viewSize};
    }
    // Fires once, in the call where the view stops reaching past the top. That is usually the
    // wrap, but zooming in or scrolling back can cause it too.
    if (std::exchange(auxCameraWasEnabled, reachesTop) && !reachesTop) onBackgroundLoop();
}

engine::Camera* LevelBackgroundLooper::GetBackgroundCameraReference() const {
    return auxCamera && auxCamera->IsEnabled() ? auxCamera.Get() : backgroundCamera.Get();
}

// Goes through screen coordinates, so the result lies where the player sees the map point. If
// either camera is missing, the point keeps its x and y; z becomes 0 in both cases.
Vec3 LevelBackgroundLooper::PlaceInBattle(Vec3 onMap) {
    Ref looper = Instance();
    const engine::Camera* mapCamera = looper ? looper->GetBackgroundCameraReference() : nullptr;
    const engine::Camera* gameCamera = GameCamera();
    return Vec3(Vec2(mapCamera && gameCamera ? gameCamera->ScreenToWorld(mapCamera->WorldToScreen(onMap)) : onMap), 0);
}

bool LevelBackgroundLooper::IsVisibleInBackground(Vec2 position) const {
    // `auxView` keeps its last box after the second camera goes off, hence the check of the flag.
    return mainView.Contains2D(position) || (auxCameraWasEnabled && auxView.Contains2D(position));
}

bool LevelBackgroundLooper::DelayedGuMotionResetCheck(Vec2 topRight, Vec2 bottomLeft) const {
    // Both corners must lie in the same view, so an area split between the two views does not
    // count as whole.
    const auto isWhole = [&](const engine::Bounds& view) { return view.Contains2D(topRight) && view.Contains2D(bottomLeft); };
    return DelayedGuMotionReset && (isWhole(mainView) || (auxCameraWasEnabled && isWhole(auxView)));
}

} // namespace Vask
