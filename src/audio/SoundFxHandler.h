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

/// Plays every sound effect by its label, and brings the banks that hold the sounds. It stays for the whole run.
class SoundFxHandler : public Singleton<SoundFxHandler> {
public:
    static constexpr int SOUND_INSTANCES_POOLING_AMOUNT = 130;
    static constexpr int soundInstancesPerPlayer = 40;  // more, for each player after the first

    std::vector<SoundFxEntry> soundFxPool;              // the sound table; a label has one row at most
    Ref<Voices> voices;
    engine::Curve pitchBellCurveSteep{{{0, 1}, {0.3f, 1.3f}, {1, 1}}};

    // ---- playing. None for a label without a row, and while there are no sounds.
    /// From the source, following it or staying where it is now; without one, from the battle area.
    SoundInstanceRef PlaySound(SoundFxLabel soundFxLabel, SceneObject* source, bool follow, bool alwaysHearable);
    SoundInstanceRef PlaySoundWithAnchor(SoundFxLabel soundFxLabel, Vec3 position, bool alwaysHearable);
    /// What it stops is missing from the pool until ResetAllSoundInstances.
    void StopAllSoundFx();
    /// What loops until its owner ends it plays on.
    void StopPassingSoundFx();

    // ---- spoken lines, by the key of their text: a sound group of that name if there is one, else the text in the speaker's
    // voice. Nothing plays for a key that has neither.
    /// Nothing during a skip. In the Axis campaign "ALLIES" in the key stands for "AXIS".
    engine::PlayedSound PlayVocal(std::string audioID, SceneObject* audioSource);
    /// Of a dialogue. A general line needs a speaker.
    engine::PlayedSound PlayVocal(std::string audioID, bool isGeneralVocal, std::optional<CharacterIdentity> characterID);
    /// One of these general lines.
    engine::PlayedSound PlayRandomVocal(std::span<const int> lines, std::string_view speaker, SceneObject* audioSource);
    /// A caption of a storybook: only played, whatever goes on in a level.
    engine::PlayedSound PlayNarration(std::string_view key) const { return Speak(key, {}, nullptr); }

    // ---- what computer pilots shout by themselves, now and then, and never over another voice unless it is forced
    float randomVocalsPauseMin = 6, randomVocalsPauseMax = 12;      // seconds of quiet after every line
    /// Adds a block with false, and takes one back with true. A level begins with one.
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
    /// Nobody has anything to say about a crate.
    void VocalsPowerUpCollected(Wingman* /*collector*/, bool /*forced*/) {}
    /// Rather one who can speak, and who was not the last to. Null for an empty list.
    Wingman* GetRandomWingman(const std::vector<Wingman*>& allowedWingmen);

    // ---- by what makes the sound. These follow their source; none for a kind without a sound.
    static std::optional<SoundFxLabel> GetSoundLabelForWeaponSounds(WeaponSounds soundType);
    SoundInstanceRef PlayWeaponSound(WeaponSounds soundType, SceneObject* source, bool alwaysHearable);
    SoundInstanceRef PlayImpactSound(WeaponSounds soundType, SceneObject* source);
    SoundInstanceRef PlayEngineSound(SceneObject* source, EngineSound engineSound, EngineType engineType, bool alwaysHearable);
    SoundInstanceRef PlayFormationSound(SceneObject* source, EngineType engineType);
    SoundInstanceRef PlayPrewarmSound(PrewarmSounds soundType, SceneObject* source);

    // ---- volumes, which go there within so many seconds
    /// Of the battle: 0 is silence, 0.8 and above as loud as ever.
    void ChangeGeneralVolume(float targetVolume, float fadingTime);
    /// Of everything.
    void ChangeGeneralMASTERVolume(float decibels, float fadingTime);
    /// The battle's volume arrives at once.
    void CancelVolumeChange();
    /// An engine revs: its pitch rises and falls again within these seconds, whatever else changes it.
    void BellCurvePitch(float duration, engine::PlayedSound sound) { Start(BendPitch(duration, sound)); }

    // ---- banks. One begins to load with the call that asks for it; the routine that comes back only waits. One that is
    // there already, or that no installed content has, is not waited for.
    Routine InitAsync();
    Routine LoadMasterDSGs(bool fastLoading);
    Routine LoadPlaylists(bool fastLoading);
    Routine LoadSoundGroup(SoundGroup soundGroup, bool fastLoading);
    /// Voices, special aircraft and the boss. Throws for a boss that nobody knows.
    Routine InitializeLevelSoundsAsync(Ref<LevelData> levelData, bool fastLoading);
    Routine InitializeStorybookSoundsAsync(std::string storyBookName, bool fastLoading);
    /// What only the level needed.
    void UnLoadSoundGroups(bool restart);
    /// The voices of both sides are loaded anew.
    void BackToSplashReset();

    // ---- the pool of instances, which outlives scenes
    static std::shared_ptr<SoundInstance> GetEmptySoundInstance();
    /// More for a level that several play. They stay.
    static void FillFor(int players);
    /// Between two scenes.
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
        std::span<const std::string_view> names;        // of the mixer's values
        float from = 0, to = 0;                         // decibels
        float timer = 0;
        float duration = 0;                             // 0 while it does not run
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
    bool areVocalsFading = false;                       // for a skip
    WINGMAN_NAME lastRandomVocalSpeaker = WINGMAN_NAME::_MAX;

    static std::shared_ptr<SoundInstance> CreateOneSoundInstance();
    static void CreateSoundInstance();
    static SceneObject* MakeSoundAnchor();

    std::unordered_map<SoundFxLabel, SoundFx*> soundFxDictionary;
    engine::OrderedMap<std::string, Bank> banks;        // asked for, by name
    std::vector<std::string> levelBankNames;            // voices of the level and of storybooks
    bool paused = false;
    VolumeFade effectsFade;
    VolumeFade masterFade;
    std::optional<float> loudestEffects;                // decibels that the mixer began with

    struct Pool {
        std::deque<std::shared_ptr<SoundInstance>> free;
        std::vector<std::shared_ptr<SoundInstance>> total;
        Ref<SceneObject> anchorParent;
    };
    static inline engine::Static<Pool> pool;
};

} // namespace Vask
