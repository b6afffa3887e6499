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

    Ref<SceneObject> source;            // where it is heard
    bool alwaysHearable = false;        // else it fades when its source leaves the battle
    bool inUse = false;
    bool playsItsEnd = false;           // a HeldSound lets go then, so that the end is heard in full
    SoundInstanceState state = SoundInstanceState::START;
    engine::PlayedSound currentSoundVariation;      // what plays; its pitch may be bent

    /// Ends the loop and plays the sound's end at that place. Without an end, the loop fades out within 1 s, or 0.1 s with
    /// a hard cut. A start that is still playing goes on, unless `forcedStop` is set.
    void EndSound(SceneObject* endFxPosition, bool forcedStop, bool hardCut);
    /// Fades the sound out in 1 s, or in 0.1 s without `fadeOut`.
    void StopSound(bool fadeOut);
    void StopSoundNow();
    bool IsStillPlaying() const { return currentSoundVariation.IsPlaying(); }
    /// Whether it loops, or will after its start.
    bool LastsUntilItIsEnded() const { return source && state != SoundInstanceState::END && groups[Looping]; }
    /// `newVolume` is a factor of the sound's own volume. Returns false when nothing plays.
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
    float endTime = 0;                  // seconds in the clip that plays
    Ref<SceneObject> soundAnchor;       // its own, for sounds that stay where they are
    Ref<CameraSystem> camSysInstance;
    Ref<BattleArea> battleAreaInstance;
};
using SoundInstanceRef = Ref<SoundInstance>;

} // namespace Vask
