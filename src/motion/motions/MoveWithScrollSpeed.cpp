/*
 * Shifts an object down in each tick by the level's scroll speed times a factor for the altitude.
 * The factor is set on the first tick and again at each change of altitude.
 */
#include "motion/motions/MoveWithScrollSpeed.h"

#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "flow/game/GameController.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(MoveWithScrollSpeed, Component, disabled, minSpeed)

void MoveWithScrollSpeed::OnFirstTick() {
    if (Ref wingmen = WingmanManager::Instance()) wingmen->onAltitudeChange.Add(this, &MoveWithScrollSpeed::SetParallaxMod);
    // The event reports later changes only, so the current altitude is applied by hand.
    if (Ref camera = CameraSystem::Instance()) SetParallaxMod(camera->currentAltitude);
}

void MoveWithScrollSpeed::SetParallaxMod(ALTITUDE* altitude) {
    Ref game = GameController::Instance();
    // Without level data the previous factor stays, at first 1.
    if (game && game->currentLevelData)
        parallaxMod = game->currentLevelData->GetParallaxModifier(ALTITUDE::GetEnumFromAltitude(altitude));
}

void MoveWithScrollSpeed::Tick() {
    Ref camera = CameraSystem::Instance();
    if (disabled || !camera) return;
    // minSpeed is a floor: with a scroll speed of 2, a factor of 0.5 and a minSpeed of 3, the
    // object moves at 3, not 1.
    const float speed = std::max(minSpeed, camera->GetLevelScrollSpeed() * parallaxMod);
    object->SetPosition(object->Position() - Vec3(0, speed * VaskTime::gameplayAndFX.deltaTime, 0));
}

} // namespace Vask
