#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/sound/PlayedSound.h"

#include <string>

namespace Vask {

class BattleArea;
class CameraSystem;
struct SoundFx;

/// A sound effect that is playing: its start, then its loop until EndSound is called, then its end. Once all has been heard,
/// references to the instance read as null, and the handler uses it for another sound.
class SoundInstance final : public engine::Living {
public:
    enum class SoundInstanceState : std::uint8_t { START, LOOP, END };

    Ref<SceneObject> source;            // the object at which the sound is heard
    bool alwaysHearable = false;        // false: the sound fades out when its source flies out of sight
    bool inUse = false;
    bool playsItsEnd = false;           // the end clip is playing; a HeldSound reads as null then, so that nobody cuts it short
    SoundInstanceState state = SoundInstanceState::START;
    engine::PlayedSound currentSoundVariation;      // the clip that is playing; callers may change its pitch

    /// Ends the loop, and plays the end clip where `endFxPosition` is now. Without an end clip, the loop fades out in 1 s, or in
    /// 0.1 s with `hardCut` or `forcedStop`. A start clip that is still playing goes on beside the end clip, unless `forcedStop`
    /// is set.
    void EndSound(SceneObject* endFxPosition, bool forcedStop, bool hardCut);
    /// Fades the sound out in 1 s, or in 0.1 s without `fadeOut`.
    void StopSound(bool fadeOut);
    void StopSoundNow();
    bool IsStillPlaying() const { return currentSoundVariation.IsPlaying(); }
    /// Returns whether the sound loops, or will loop after its start clip.
    bool LastsUntilItIsEnded() const { return source && state != SoundInstanceState::END && groups[Looping]; }
    /// Fades to `newVolume`, a factor of the sound's own volume. Returns false if nothing plays.
    bool FadeToVolume(float newVolume, float fadingTime) const;

private:
    friend class SoundFxHandler;
    friend struct SoundFx;

    enum Phase : std::uint8_t { Starting, Looping, Ending };

    void Setup(const SoundFx& soundFxType, SceneObject* newSource, bool follow, bool isAlwaysHearable);
    /// Called in every frame. Goes on from phase to phase, and returns true when there is nothing left to play.
    bool CheckIfFinished();
    /// Makes the object ready for another sound. References to it read as null from now on.
    void Renew();

    bool Has(Phase phase) const { return !names[phase].empty(); }
    bool Play(Phase phase);
    bool HasNoPhase() const { return !Has(Starting) && !Has(Looping) && !Has(Ending); }
    /// Whether the clip that plays has ended.
    bool HasEnded() const { return !IsStillPlaying() || currentSoundVariation.Position() >= endTime; }
    bool IsOutOfSight();

    std::string names[3];
    Ref<engine::SoundGroup> groups[3];
    float volumePercentage = 1;
    bool followTransform = true;
    bool alreadyFadingOut = false;
    float endTime = 0;                  // position in the playing clip at which it counts as over, in seconds
    Ref<SceneObject> soundAnchor;       // the instance's own object, for sounds that stay in one place
    Ref<CameraSystem> camSysInstance;
    Ref<BattleArea> battleAreaInstance;
};
using SoundInstanceRef = Ref<SoundInstance>;

} // namespace Vask
