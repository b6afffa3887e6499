#pragma once

#include "audio/SoundInstance.h"
#include "core/types/AudioTypes.h"

namespace Vask {
enum class SoundFxLabel : std::int32_t;
}

/// These functions play sounds. They return null, and do no harm, if the game has no sounds, or none for a label.
///
///     Sounds::Play(SoundFxLabel::Dash, {.source = object, .alwaysHearable = true});
namespace Vask::Sounds {

struct Options {
    Ref<SceneObject> source = nullptr;      // where the sound is heard; null: at the battle area
    bool follow = true;                     // false: the sound stays where the source is now
    bool alwaysHearable = false;            // false: the sound fades out once its source is out of view and off the battle area
};

SoundInstanceRef Play(SoundFxLabel label, const Options& options = {});
/// Plays a sound at a place. Of the options only `alwaysHearable` counts.
SoundInstanceRef PlayAt(SoundFxLabel label, Vec3 position, const Options& options = {});
/// Plays a sound of menus and displays, which is heard wherever the camera is.
SoundInstanceRef PlayInterface(SoundFxLabel label);

// These choose the sound by the weapon or engine that makes it. The sound always moves with its source.
SoundInstanceRef PlayWeapon(WeaponSounds kind, const Options& options);
SoundInstanceRef PlayEngine(EngineType engine, EngineSound sound, const Options& options);
SoundInstanceRef PlayImpact(WeaponSounds kind, SceneObject* source);
SoundInstanceRef PlayPrewarm(PrewarmSounds kind, SceneObject* source);
SoundInstanceRef PlayFormation(EngineType engine, SceneObject* source);

} // namespace Vask::Sounds
