/*
 * Tints the ground and plays particles across the battle area, and registers with the caller's
 * Changes how each of them ends. The tools read the level's singletons, so they belong to a
 * running level.
 */
#include "skills/tools/Spectacle.h"

#include "engine/particles/ParticleSystem.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

namespace Vask {

ALTITUDE* AltitudeOf(const Wingman& wingman) { return wingman.altitude ? wingman.altitude : CameraSystem::Instance()->currentAltitude; }

ScreenFxCanvas& ScreenCanvas() { return *ScreenEffects::Instance()->backgroundFx; }

void TintGround(Changes& until, Color color, float fadeSeconds, float seconds) {
    const int id = ScreenCanvas().ColorizeFXBackground(ScreenFxPriority::MIDDLE, fadeSeconds, seconds, color);
    until.OnUndo(Ref(&ScreenCanvas()), [id](ScreenFxCanvas& canvas) { canvas.EndColorizeFXBackground(id); });
}

void PlayOverBattleArea(Changes& until, SceneObject* effect) {
    const Ref particles = effect ? effect->Get<engine::ParticleSystem>() : nullptr;
    if (!particles) return;
    const BattleArea& area = *BattleArea::Instance();
    effect->SetParent(area.FixedReferenece.Get(), engine::KeepWorld);
    // Position and scale come after the new parent, because the scale is relative to it.
    effect->SetPosition(area.object->Position());
    effect->SetLocalScale(Vec3(float(CameraSystem::Instance()->currentAltitude->scaleFactor)));
    effect->SetActive(true);
    particles->Restart();
    // Undo only stops the particles. The object stays active in the battle area, and a later call
    // starts it again with Restart.
    until.OnUndo(particles, [](engine::ParticleSystem& same) { same.Stop(); });
}

} // namespace Vask
