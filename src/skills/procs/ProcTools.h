#pragma once

#include "audio/Sounds.h"
#include "core/types/ComponentTypes.h"
#include "world/layers/IHaveRenderer.h"

#include <optional>

namespace engine {
class ParticleSystem;
}

namespace Vask {

class Changes;
class Pilot;
class Wingman;
struct VibrationCurve;
enum class SoundFxLabel : std::int32_t;

/// Call it just after a hit. Returns whether `damage` was at least half of the health that the aircraft had before the hit.
/// Returns false if the aircraft is immortal, or if a curse has turned its pilot into a ghost (see Wingman).
bool IsAllButDown(const Wingman& wingman, float damage);

/// Plays a sound at an aircraft, until the caller undoes `until`.
void HoldSound(Changes& until, SoundFxLabel label, const Wingman& at);
/// Plays a sound at any other source, which `options` must name.
void HoldSound(Changes& until, SoundFxLabel label, const Sounds::Options& options);
/// Rumbles the pad of the pilot's player, until the caller undoes `until`. With `loopFrom`, the curve repeats from that second.
void HoldVibration(Changes& until, const Pilot& pilot, const VibrationCurve& curve, std::optional<float> loopFrom);

/// Particles that play somewhere in the sky, and stay there.
class PlacedEffect {
public:
    void Make(const SceneObject* prefab);
    /// Plays the particles, drawn over the given aircraft and in the scale of its altitude.
    void PlayAt(Vec3 position, const Wingman& over);
    /// The particle system of the template's top object.
    Ref<engine::ParticleSystem> particles;

private:
    RendererTable renderers;
};

} // namespace Vask
