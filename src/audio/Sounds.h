#pragma once

#include "audio/SoundInstance.h"
#include "core/types/AudioTypes.h"

namespace Vask {
enum class SoundFxLabel : std::int32_t;
}

/// How the game plays a sound. Each call returns null, and does no harm, if the game has no sounds or not this one.
///
///     Sounds::Play(SoundFxLabel::Dash, {.source = object, .alwaysHearable = true});
namespace Vask::Sounds {

struct Options {
    Ref<SceneObject> source = nullptr;      // without one it comes from the battle area
    bool follow = true;                     // else it stays where the source is now
    bool alwaysHearable = false;            // else it fades when its source leaves the battle
};

SoundInstanceRef Play(SoundFxLabel label, const Options& options = {});
/// Plays a sound at a place. Of the options only `alwaysHearable` counts.
SoundInstanceRef PlayAt(SoundFxLabel label, Vec3 position, const Options& options = {});
/// Plays a sound of menus and displays, which is heard wherever the camera is.
SoundInstanceRef PlayInterface(SoundFxLabel label);

// These choose the sound by what makes it, and always follow their source.
SoundInstanceRef PlayWeapon(WeaponSounds kind, const Options& options);
SoundInstanceRef PlayEngine(EngineType engine, EngineSound sound, const Options& options);
SoundInstanceRef PlayImpact(WeaponSounds kind, SceneObject* source);
SoundInstanceRef PlayPrewarm(PrewarmSounds kind, SceneObject* source);
SoundInstanceRef PlayFormation(EngineType engine, SceneObject* source);

} // namespace Vask::Sounds
