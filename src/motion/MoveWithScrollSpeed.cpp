/*
 * Moves its object down with the level's scrolling, scaled by a parallax factor for the current
 * altitude. The factor is worked out on the first tick and again on each altitude change.
 */
#include "motion/MoveWithScrollSpeed.h"

#include "core/GameController.h"
#include "core/VaskTime.h"
#include "database/LevelData.h"
#include "wingmen/WingmanManager.h"
#include "world/CameraSystem.h"

namespace Vask {

FIELDS(MoveWithScrollSpeed, Component, disabled, minSpeed)

void MoveWithScrollSpeed::OnFirstTick() {
    if (Ref wingmen = WingmanManager::Instance()) wingmen->onAltitudeChange.Add(this, &MoveWithScrollSpeed::SetParallaxMod);
    if (Ref camera = CameraSystem::Instance()) SetParallaxMod(camera->currentAltitude);
}

void MoveWithScrollSpeed::SetParallaxMod(ALTITUDE* altitude) {
    Ref game = GameController::Instance();
    if (game && game->currentLevelData)
        parallaxMod = game->currentLevelData->GetParallaxModifier(ALTITUDE::GetEnumFromAltitude(altitude));
}

void MoveWithScrollSpeed::Tick() {
    Ref camera = CameraSystem::Instance();
    if (disabled || !camera) return;
    // The floor applies after the parallax: a scroll speed of 4 with a factor of 0.5 gives 2,
    // which a minSpeed of 3 raises to 3.
    const float speed = std::max(minSpeed, camera->GetLevelScrollSpeed() * parallaxMod);
    object->SetPosition(object->Position() - Vec3(0, speed * VaskTime::gameplayAndFX.deltaTime, 0));
}

} // namespace Vask
