#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/sound/PlayedSound.h"

#include <string>

namespace Vask {

class BattleArea;
class CameraSystem;
struct SoundFx;

/// A sound effect that somebody asked for: its start, its loop until it is told to end, and its end. Once it has finished,
/// whoever holds it holds none, and the handler uses the object for another sound.
class SoundInstance final : public engine::Living {
public:
    enum class SoundInstanceState : std::uint8_t { START, LOOP, END };

    Ref<SceneObject> source;            // where it is heard
    bool alwaysHearable = false;        // else it fades when its source leaves the battle
    bool inUse = false;
    bool playsItsEnd = false;           // that is heard out, whoever held it
    SoundInstanceState state = SoundInstanceState::START;
    engine::PlayedSound currentSoundVariation;      // what plays; its pitch may be bent

    /// Ends a loop and plays the end there. What is still at its start plays on, unless it is forced. A hard cut leaves
    /// the loop no time to fade.
    void EndSound(SceneObject* endFxPosition, bool forcedStop, bool hardCut);
    /// With a fade of 1 s, or 0.1 s.
    void StopSound(bool fadeOut);
    void StopSoundNow();
    bool IsStillPlaying() const { return currentSoundVariation.IsPlaying(); }
    /// It loops, or will.
    bool LastsUntilItIsEnded() const { return source && state != SoundInstanceState::END && groups[Looping]; }
    /// Times the volume that it had by itself. False when nothing plays.
    bool FadeToVolume(float newVolume, float fadingTime) const;

private:
    friend class SoundFxHandler;
    friend struct SoundFx;

    enum Phase : std::uint8_t { Starting, Looping, Ending };

    void Setup(const SoundFx& soundFxType, SceneObject* newSource, bool follow, bool isAlwaysHearable);
    /// Goes on from phase to phase; true when there is nothing left to play.
    bool CheckIfFinished();
    /// Ready for another sound, and none to whoever holds it.
    void Renew();

    bool Has(Phase phase) const { return !names[phase].empty(); }
    bool Play(Phase phase);
    bool HasNoPhase() const { return !Has(Starting) && !Has(Looping) && !Has(Ending); }
    /// Of the clip that plays.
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
