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

/// Returns whether the aircraft has just lost at least as much health as it has left, and is neither immortal nor a ghost.
bool IsAllButDown(const Wingman& wingman, float damage);

/// Plays a sound at an aircraft, until these changes are undone.
void HoldSound(Changes& until, SoundFxLabel label, const Wingman& at);
/// Plays a sound at any other source, which `options` must name.
void HoldSound(Changes& until, SoundFxLabel label, const Sounds::Options& options);
/// Rumbles a player's pad until these changes are undone. With `loopFrom`, the curve is repeated from that second on.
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
