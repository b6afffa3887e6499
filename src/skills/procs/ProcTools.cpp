/*
 * Helpers that tie sounds, pad vibration and particles to skills. The Hold functions start
 * something at once and register its end with the caller's Changes. PlacedEffect makes its
 * particles once, then moves and restarts them for each use.
 */
#include "skills/procs/ProcTools.h"

#include "audio/Sounds.h"
#include "engine/particles/ParticleSystem.h"
#include "input/vibration/VibrationManager.h"
#include "skills/pilot/Pilot.h"
#include "skills/tools/Changes.h"
#include "skills/tools/ParkedRing.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/LayerManager.h"

namespace Vask {

bool IsAllButDown(const Wingman& wingman, float damage) {
    // The health is read after the hit: 60 damage to 100 leaves 40, and 60 >= 40 holds, while 40
    // damage leaves 60 and fails.
    return damage >= wingman.healthHandler->hp && !wingman.healthHandler->isImmortal() && !wingman.isGhostified;
}

void HoldSound(Changes& until, SoundFxLabel label, const Wingman& at) { HoldSound(until, label, {.source = at.object}); }

void HoldSound(Changes& until, SoundFxLabel label, const Sounds::Options& options) {
    // The source is copied, because the options may be gone when the undo runs.
    until.OnUndo(Sounds::Play(label, options), [source = options.source](SoundInstance& sound) { sound.EndSound(source.Get(), false, false); });
}

void HoldVibration(Changes& until, const Pilot& pilot, const VibrationCurve& curve, std::optional<float> loopFrom) {
    if (!pilot.playerReference) return;
    // Shared with the undo step, so that it stops the very vibration that was started here.
    const auto source = std::make_shared<VibrationSourceNode>(curve, PadSlots::OnlyOf(pilot.playerReference.Get()), loopFrom);
    VibrationManager::PlayVibration(VibrationType::Skill_Proc, source);
    until.OnUndo(pilot.wingman, [source](Wingman&) { source->Stop(); });
}

void PlacedEffect::Make(const SceneObject* prefab) {
    SceneObject* made = MakeParked(prefab);
    if (!made) return;
    particles = made->Get<engine::ParticleSystem>();
    int top = 0, bottom = 0;
    renderers = LayerManager::SetupBaseRenderers(made, top, bottom);
}

// Does nothing if Make found no particle system. Place, scale and drawing order are set before the
// restart, so the first particles already appear correctly.
void PlacedEffect::PlayAt(Vec3 position, const Wingman& over) {
    if (!particles || !over.altitude) return;
    particles->object->SetPosition(position);
    particles->object->SetLocalScale(Vec3(float(over.altitude->scaleFactor)));
    LayerManager::SortRelative(renderers, &over, RelativeHeight::OVER, RelativeHeight::OVER);
    particles->Restart();
}

} // namespace Vask
