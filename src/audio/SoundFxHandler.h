#pragma once

#include "audio/SoundFx.h"
#include "core/Singleton.h"
#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "core/types/SaveTypes.h"
#include "core/types/UnitTypes.h"
#include "engine/base/Curve.h"
#include "engine/base/OrderedMap.h"

#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {
class SoundBank;
}

namespace Vask {

class DamageInfo;
class LevelData;
class Voices;
class Wingman;
enum class SoundFxLabel : std::int32_t;

/// Plays sound effects by their labels, and loads the sound banks, which are sets of sounds that are loaded together. It lives as
/// long as the game runs. Each playing sound takes a SoundInstance from a pool.
class SoundFxHandler : public Singleton<SoundFxHandler> {
public:
    static constexpr int SOUND_INSTANCES_POOLING_AMOUNT = 130;
    static constexpr int soundInstancesPerPlayer = 40;  // added for each player after the first

    std::vector<SoundFxEntry> soundFxPool;              // the sound table; a label has one row at most
    Ref<Voices> voices;
    engine::Curve pitchBellCurveSteep{{{0, 1}, {0.3f, 1.3f}, {1, 1}}};

    // ---- playing. These return null for a label that is not in the table, and while the game's sounds are not loaded.
    /// Plays a sound at `source`, or at the battle area if that is null. With `follow`, the sound moves with its source.
    SoundInstanceRef PlaySound(SoundFxLabel soundFxLabel, SceneObject* source, bool follow, bool alwaysHearable);
    SoundInstanceRef PlaySoundWithAnchor(SoundFxLabel soundFxLabel, Vec3 position, bool alwaysHearable);
    /// Stops all sounds except the click of a button pressed just now. The pool gets no instances back for the stopped sounds
    /// until ResetAllSoundInstances is called.
    void StopAllSoundFx();
    /// Stops all sounds but those that loop until their owner ends them.
    void StopPassingSoundFx();

    // ---- spoken lines, by the key of their text. If there is a recording, a sound group with the key as its name, it is played.
    // Otherwise a synthetic voice speaks the text. If there is no text either, nothing is played.
    /// Plays a line, or nothing while a cutscene is being skipped. In the Axis campaign, "AXIS" replaces "ALLIES" in the key.
    engine::PlayedSound PlayVocal(std::string audioID, SceneObject* audioSource);
    /// Plays a line of a dialogue. General lines, which every character has, need a speaker, whose name is added to the key.
    engine::PlayedSound PlayVocal(std::string audioID, bool isGeneralVocal, std::optional<CharacterIdentity> characterID);
    /// Plays one of the general lines with these numbers, chosen at random.
    engine::PlayedSound PlayRandomVocal(std::span<const int> lines, std::string_view speaker, SceneObject* audioSource);
    /// Reads out a caption of a storybook. Neither a skip nor another voice prevents or ends it.
    engine::PlayedSound PlayNarration(std::string_view key) const { return Speak(key, {}, nullptr); }

    // ---- shouts of the squad's pilots in a fight. They are heard only now and then, and never while shouts are blocked or
    // somebody speaks. With `forced`, neither chance nor blocks nor other voices prevent a shout.
    float randomVocalsPauseMin = 6, randomVocalsPauseMax = 12;      // seconds without shouts after any spoken line has begun
    /// With false, blocks these shouts until a call with true. Blocks are counted, and a level begins with one.
    void SetTriggeredVocalsAllowed(bool allowed) { vocalsBlockedCounter = std::max(0, vocalsBlockedCounter + (allowed ? -1 : 1)); }
    bool triggeredVocalsAllowed() const;
    void RegisterVocalEvents(bool isRegistered);
    void VocalTrigger(UnitType predator, UnitType victim, bool isGoingToDie, DamageInfo* dmgInfo);
    void VocalsWingmanKilled(Wingman* crashingWingman, bool forced);
    void VocalsCallForSupport(Wingman* wingmanInDanger, bool forced);
    void VocalsWingmanHurt(Wingman* damagedWingman, bool forced);
    void VocalsEnemyKilled(Wingman* shooter, bool forced);
    void VocalsCritDealed(Wingman* shooter, bool forced);
    void VocalsWelcomeAfterRevive(Wingman* revivedWingman, bool forced);
    void VocalsEnemiesIncoming(int directionOClock, bool forced);
    /// Plays nothing, because there are no lines about crates.
    void VocalsPowerUpCollected(Wingman* /*collector*/, bool /*forced*/) {}
    /// Chooses a wingman, if possible one who can speak and was not the last to do so. Returns null for an empty list.
    Wingman* GetRandomWingman(const std::vector<Wingman*>& allowedWingmen);

    // ---- sounds chosen by what makes them. They move with `source`. The calls return null for a type without a sound; only
    // PlayImpactSound plays the usual impact then.
    static std::optional<SoundFxLabel> GetSoundLabelForWeaponSounds(WeaponSounds soundType);
    SoundInstanceRef PlayWeaponSound(WeaponSounds soundType, SceneObject* source, bool alwaysHearable);
    SoundInstanceRef PlayImpactSound(WeaponSounds soundType, SceneObject* source);
    SoundInstanceRef PlayEngineSound(SceneObject* source, EngineSound engineSound, EngineType engineType, bool alwaysHearable);
    SoundInstanceRef PlayFormationSound(SceneObject* source, EngineType engineType);
    SoundInstanceRef PlayPrewarmSound(PrewarmSounds soundType, SceneObject* source);

    // ---- volumes, which change over `fadingTime` seconds
    /// Changes the volume of the sound effects of the battle and its surroundings: 0 is silence, 0.8 and above full volume.
    void ChangeGeneralVolume(float targetVolume, float fadingTime);
    /// Changes the volume of all sounds and music.
    void ChangeGeneralMASTERVolume(float decibels, float fadingTime);
    /// Ends a change that ChangeGeneralVolume has started: the new volume is reached at once.
    void CancelVolumeChange();
    /// Lets an engine rev: its pitch rises and falls back within `duration` seconds, on top of any other change of the pitch.
    void BellCurvePitch(float duration, engine::PlayedSound sound) { Start(BendPitch(duration, sound)); }

    // ---- banks. Loading begins with the call. Await or start the returned routine, too: it may have more to do once the banks
    // are loaded. It does not wait for banks that are loaded or loading already, or that no installed DLC has. `fastLoading`
    // loads without regard to the frame rate.
    /// Loads the master banks, and prepares the sound table. Unlike the others, it begins only when its routine runs.
    Routine InitAsync();
    Routine LoadMasterDSGs(bool fastLoading);
    Routine LoadPlaylists(bool fastLoading);
    Routine LoadSoundGroup(SoundGroup soundGroup, bool fastLoading);
    /// Loads the voices of a level, and the sounds of its boss and of those aircraft that have a bank of their own. Throws for an
    /// unknown boss.
    Routine InitializeLevelSoundsAsync(Ref<LevelData> levelData, bool fastLoading);
    Routine InitializeStorybookSoundsAsync(std::string storyBookName, bool fastLoading);
    /// Called when a level is left, also for a `restart`. Unloads the level's own voices, and the sounds of its boss and units,
    /// except those of helicopters and small UFOs.
    void UnLoadSoundGroups(bool restart);
    /// Forgets the banks with both sides' general lines, because a return to the splash screen destroys them. Levels
    /// load them again.
    void BackToSplashReset();

    // ---- the pool of instances, which outlives scenes
    static std::shared_ptr<SoundInstance> GetEmptySoundInstance();
    /// Adds instances for a level with several players. The pool never shrinks.
    static void FillFor(int players);
    /// Takes all instances back into the pool. Called between two scenes.
    void ResetAllSoundInstances();

    void OnCreate() override;
    void OnFirstTick() override;
    void UpdateMe() override;

private:
    struct Bank {
        Ref<engine::SoundBank> sounds;
        std::string scene;
        std::string bundle;
        bool isLoading = false;
    };
    struct BankKind {
        const char* scenePrefix;
        const char* bundlePrefix;
    };
    static const BankKind masterBanks, levelBanks, playlistBanks;
    using Loads = std::vector<RoutineHandle>;

    // ---- banks
    void FinishInit();
    void InitSoundGroups();
    void Load(Loads& loads, std::string name, const BankKind& kind, bool fastLoading);
    Routine LoadBank(std::string name, bool fastLoading);
    static Routine WaitFor(Loads loads);
    void LoadBanksOfUnits(Loads& loads, const LevelData& level);
    void LoadBankOfBoss(Loads& loads, const LevelData& level);
    void Unload(const std::string& name);

    // ---- volumes
    struct VolumeFade {
        std::span<const std::string_view> names;        // of the mixer's parameters that change
        float from = 0, to = 0;                         // decibels
        float timer = 0;
        float duration = 0;                             // seconds; 0 while it does not run
    };
    static void StartFade(VolumeFade& fade, std::span<const std::string_view> names, float decibels, float seconds);
    void UpdateVolume(float step);

    // ---- playing
    SoundFx* Find(SoundFxLabel soundFxLabel);
    SoundInstanceRef Play(std::optional<SoundFxLabel> label, SceneObject* source, bool alwaysHearable);
    void CheckAndReStoreAllSfx();
    void SetPaused(bool pause);

    Routine BendPitch(float duration, engine::PlayedSound sound) const;

    // ---- vocals
    engine::PlayedSound Speak(std::string_view key, std::string_view speaker, SceneObject* source) const;
    engine::PlayedSound StartVocal(std::string audioID, std::string_view speaker, SceneObject* source);
    void Shout(int line, Wingman* speaker);
    bool MayShout(float chance) const;
    void UpdateOngoingVocals();
    Routine ListenToFightAfter(Loads loads);

    std::vector<engine::PlayedSound> ongoingVocals;
    int vocalsBlockedCounter = 1;
    float currentRandomVocalsPauseTimer = 0;
    bool areVocalsFading = false;                       // because a cutscene is being skipped
    WINGMAN_NAME lastRandomVocalSpeaker = WINGMAN_NAME::_MAX;

    static std::shared_ptr<SoundInstance> CreateOneSoundInstance();
    static void CreateSoundInstance();
    static SceneObject* MakeSoundAnchor();

    std::unordered_map<SoundFxLabel, SoundFx*> soundFxDictionary;
    engine::OrderedMap<std::string, Bank> banks;        // loaded or loading, by name
    std::vector<std::string> levelBankNames;            // unloaded after the level, as are the banks in `banksOfLevels`
    bool paused = false;
    VolumeFade effectsFade;
    VolumeFade masterFade;
    // The volume, in decibels, that ChangeGeneralVolume found at its first call. It never sets a higher one.
    std::optional<float> loudestEffects;

    struct Pool {
        std::deque<std::shared_ptr<SoundInstance>> free;
        std::vector<std::shared_ptr<SoundInstance>> total;
        Ref<SceneObject> anchorParent;
    };
    static inline engine::Static<Pool> pool;
};

} // namespace Vask
