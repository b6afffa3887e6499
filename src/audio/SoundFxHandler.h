#pragma once

#include "audio/SoundFx.h"
#include "core/Singleton.h"
#include "engine/base/BlockCount.h"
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

class LevelData;

/// Plays every sound effect by its label, and brings the banks that hold the sounds. It stays for the whole run.
class SoundFxHandler : public Singleton<SoundFxHandler> {
public:
    static constexpr int SOUND_INSTANCES_POOLING_AMOUNT = 130;

    std::vector<SoundFxEntry> soundFxPool;              // the sound table; a label has one row at most

    // ---- playing. None for a label without a row, and while there are no sounds.
    /// From the source, following it or staying where it is now; without one, from the battle area.
    SoundInstanceRef PlaySound(SoundFxLabel soundFxLabel, SceneObject* source, bool follow, bool alwaysHearable);
    SoundInstanceRef PlaySoundWithAnchor(SoundFxLabel soundFxLabel, Vec3 position, bool alwaysHearable);
    /// What it stops is missing from the pool until ResetAllSoundInstances.
    void StopAllSoundFx();

    /// Of pilots who comment on what happens. Adds a block with false, and takes one back with true.
    void SetTriggeredVocalsAllowed(bool allowed) {
        if (allowed) triggeredVocalsBlocked.Release();
        else triggeredVocalsBlocked.Add();
    }
    bool triggeredVocalsAllowed() const { return !triggeredVocalsBlocked.Blocked(); }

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

    static Routine BendPitch(float duration, engine::PlayedSound sound);

    static std::shared_ptr<SoundInstance> CreateOneSoundInstance();
    static void CreateSoundInstance();
    static SceneObject* MakeSoundAnchor();

    std::unordered_map<SoundFxLabel, SoundFx*> soundFxDictionary;
    engine::OrderedMap<std::string, Bank> banks;        // asked for, by name
    std::vector<std::string> levelBankNames;            // voices of the level and of storybooks
    engine::BlockCount triggeredVocalsBlocked;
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
