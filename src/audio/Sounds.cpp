/*
 * Passes requests for sounds on to the one SoundFxHandler, so that callers need not know whether
 * it exists. Each function that asks the handler looks it up anew and returns null if there is
 * none, so a caller has to check the result before using it.
 */
#include "audio/Sounds.h"

#include "audio/SoundFxHandler.h"

namespace Vask::Sounds {

SoundInstanceRef Play(SoundFxLabel label, const Options& options) {
    Ref sounds = SoundFxHandler::Instance();
    return sounds ? sounds->PlaySound(label, options.source.Get(), options.follow, options.alwaysHearable) : nullptr;
}

SoundInstanceRef PlayAt(SoundFxLabel label, Vec3 position, const Options& options) {
    Ref sounds = SoundFxHandler::Instance();
    return sounds ? sounds->PlaySoundWithAnchor(label, position, options.alwaysHearable) : nullptr;
}

// No source is given, so there is nothing to follow and nothing that could go out of sight.
SoundInstanceRef PlayInterface(SoundFxLabel label) { return Play(label, {.follow = false, .alwaysHearable = true}); }

// Of the options only the source and `alwaysHearable` are handed on; `follow` has no effect here,
// nor in PlayEngine.
SoundInstanceRef PlayWeapon(WeaponSounds kind, const Options& options) {
    Ref sounds = SoundFxHandler::Instance();
    return sounds ? sounds->PlayWeaponSound(kind, options.source.Get(), options.alwaysHearable) : nullptr;
}

SoundInstanceRef PlayEngine(EngineType engine, EngineSound sound, const Options& options) {
    Ref sounds = SoundFxHandler::Instance();
    return sounds ? sounds->PlayEngineSound(options.source.Get(), sound, engine, options.alwaysHearable) : nullptr;
}

SoundInstanceRef PlayImpact(WeaponSounds kind, SceneObject* source) {
    Ref sounds = SoundFxHandler::Instance();
    return sounds ? sounds->PlayImpactSound(kind, source) : nullptr;
}

SoundInstanceRef PlayPrewarm(PrewarmSounds kind, SceneObject* source) {
    Ref sounds = SoundFxHandler::Instance();
    return sounds ? sounds->PlayPrewarmSound(kind, source) : nullptr;
}

SoundInstanceRef PlayFormation(EngineType engine, SceneObject* source) {
    Ref sounds = SoundFxHandler::Instance();
    return sounds ? sounds->PlayFormationSound(source, engine) : nullptr;
}

} // namespace Vask::Sounds
