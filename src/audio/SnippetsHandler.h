#pragma once

#include "core/Singleton.h"
#include "core/types/AudioTypes.h"

#include <array>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class AudioClip;
class AudioSource;
class MixerGroup;
class PlaylistController;
}

namespace Vask {

class LevelData;
struct SnippetPoolData;

/// Plays the music of a level, which is put together from short clips as it goes on. Two audio sources take turns: each clip begins
/// while the one before rings out. A third source plays intros, outros and clips that cover a change. The object outlives levels.
class SnippetsHandler : public Singleton<SnippetsHandler> {
public:
    using Snippets = std::vector<Ref<engine::AudioClip>>;

    // ---- set by the scene
    Ref<engine::AudioSource> snippetPlayerA;
    Ref<engine::AudioSource> snippetPlayerB;
    Ref<engine::AudioSource> interruptPlayer;
    Ref<engine::MixerGroup> snippetsMixer;                      // the output of all three sources
    Ref<engine::PlaylistController> snippetPlaylistController;  // plays the playlists of level events, such as the credits' music

    int setupCounter = 0;               // how many of the three parts of the level's music are loaded
    bool playInOrder = false;           // false: the next clip of a pool is mostly a random one, see ChooseNext
    bool blockUnpauseOnce = false;      // the music resumes a frame late after this pause; set when the level restarts

    Routine InitializeAsync(Ref<LevelData> levelData);

    // ---- pools: a level has a pool of clips for each situation, such as a fight or a quiet cutscene. When the pool changes, the
    // current clip still plays to its end, unless a function says otherwise.
    void PlayNewSnippets(SnippetTypes type, const Snippets& startClips = {});
    /// Plays the start clips, then the pool. Each clip begins `newFadingTime` seconds before the previous one ends.
    /// `newBeatLength` is the time from beat to beat, in seconds, because StopWithBeat stops the music on a beat.
    void PlayNewSnippets(const Snippets& pool, float newBeatLength, float newFadingTime, const Snippets& startClips = {});
    void SnippetExchangeWithBeat(SnippetTypes type, bool useMaskingEffect);
    /// Plays the intro, and starts the pool just before the intro ends.
    void SnippetsIntroTransition(SnippetTypes type) { Start(PlayIntro(type)); }
    /// Fades the music out, then starts the pool with the clip at `startIndex`. For -1, ChooseNext picks that clip, as it picks
    /// all later ones. With `useMaskingClip`, a masking clip covers the change.
    void SnippetsDelayedTransition(SnippetTypes type, bool useMaskingClip, int startIndex = -1);
    /// Fades the music out, then starts the pool. One of the level's stings, a short clip, covers the change.
    void SnippetsStingTransition(SnippetTypes type);
    void SnippetsHardCut(SnippetTypes type);

    // ---- ending the music
    void TransitionToOutro(bool endAllRunningCoroutines);
    void TransitionToEnd(bool endAllRunningCoroutines);
    void FadeOutPlayer() { Start(FadeToEnd(false)); }
    void StopNow(bool stopAlsoInterruptPlayer, bool stopCoroutines, bool removeSnippets);
    void StopWithBeat() { state = CROSSFADERSTATE::STOP_WITH_BEAT; }

    // ---- clips outside of the pools, played by the third source
    void PlayIntroOnly() { PlayIndependentSoundNow(introClip.Get()); }
    void PlayOutro() { PlayIndependentSoundNow(outroClip.Get()); }
    void PlayIndependentSoundNow(engine::AudioClip* clip);
    /// Returns the seconds until the third source's clip ends, or 0 if that source is silent.
    float LeftBeside() const;

    /// Fades the music to a volume: 0 is silence, 0.8 and above full volume. `startCrossfader` restarts music that was stopped.
    void ChangeGeneralVolume(float targetVolume, float fadingTime, bool startCrossfader);

    void UpdateMe() override;

private:
    enum class CROSSFADERSTATE : std::uint8_t { PLAY, STOP_NOW, STOP_WITH_BEAT };
    static constexpr float startLag = 1.5f / 60;    // seconds by which a clip is heard later than it is started, on average
    struct Pool {
        Snippets clips;
        float fadingTime = 0;
    };

    // ---- loading
    Routine LoadPool(SnippetTypes type, SnippetPoolData data);
    Routine LoadAll(std::string bundle, Snippets* clips);
    Routine LoadClip(std::string bundleEnd, std::string clipPath, Ref<engine::AudioClip>* clip);

    // ---- one clip after the other
    void StartCrossfader();
    void PrepareNextSnippet();
    void CheckForSwitch();
    int ChooseNext() const;

    // ---- transitions
    static engine::AudioClip* AnyOf(const Snippets& clips);
    bool MayCutShort() const;
    Routine PlayIntro(SnippetTypes type);
    Routine ChangeUnder(engine::AudioClip* cover, SnippetTypes type, int startIndex, bool mayCutCoverShort);
    Routine FadeToEnd(bool playOutro);
    void StartPool(SnippetTypes type, int startIndex);

    void UpdateGeneralVolume(float step);
    void SetMixerVolume(float decibels) const;
    void ShowFade();

    std::array<Pool, 7> pools;                      // by SnippetTypes
    Ref<engine::AudioClip> introClip;
    Ref<engine::AudioClip> outroClip;
    Snippets maskingClips;                          // one of these covers a change of pools
    bool fadeOutSoundsAtSkip = false;

    CROSSFADERSTATE state = CROSSFADERSTATE::STOP_NOW;
    Snippets newSnippetList;                        // becomes currentSnippetList when the next clip begins
    Snippets currentSnippetList;
    std::deque<Ref<engine::AudioClip>> specialSnippets;     // start clips that are still to be played before the pool
    int currentSnippetA = 0;                        // index of the clip that source A played last; -1 for a start clip
    int currentSnippetB = 0;                        // the same for source B
    int previousSnippetIndex = -1;
    float fadingTime = 0;
    float beatLength = 1;
    float newFadingTime = 0;
    float newBeatLength = 1;
    float timeTillSnippetStart = 0;                 // seconds since the current clip began
    float timeToSwitch = 0;                         // seconds into the clip at which the next one begins
    bool readyToStartNewSnippet = true;
    bool hasBeenPaused = false;

    float volumeFaderDelayedTransition = 1;
    float generalVolumeFadingDuration = 0;
    float generalVolumeFadingTimer = 0;
    float generalfadingTargetVolume = 0;            // decibels
    float previousMixerVolume = 0;
};

} // namespace Vask
