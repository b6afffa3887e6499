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

/// It has just lost at least as much as it has left, and can die of it.
bool IsAllButDown(const Wingman& wingman, float damage);

/// A sound at an aircraft, until these changes are undone.
void HoldSound(Changes& until, SoundFxLabel label, const Wingman& at);
/// Or from any other source, which has to be given.
void HoldSound(Changes& until, SoundFxLabel label, const Sounds::Options& options);
/// The same for the pad of a pilot who is a player. With `loopFrom` the curve comes round from that second.
void HoldVibration(Changes& until, const Pilot& pilot, const VibrationCurve& curve, std::optional<float> loopFrom);

/// Particles that play somewhere in the sky, and stay there.
class PlacedEffect {
public:
    void Make(const SceneObject* prefab);
    /// Over this aircraft, and as large as things are at its altitude.
    void PlayAt(Vec3 position, const Wingman& over);
    /// Those at its top.
    Ref<engine::ParticleSystem> particles;

private:
    RendererTable renderers;
};

} // namespace Vask
