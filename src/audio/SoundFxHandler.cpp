/*
 * Plays, stops and pauses the sounds of the table, and manages the pool of instances behind them.
 * An instance goes from `free` into the list of the SoundFx that plays it, and UpdateMe brings it
 * back once it has finished. `total` keeps the regular instances wherever they are, which lets
 * ResetAllSoundInstances find those that never came back.
 */
#include "audio/SoundFxHandler.h"

#include "audio/voices/Voices.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "engine/sound/SoundBus.h"
#include "world/camera/BattleArea.h"

#include <algorithm>

namespace Vask {

FIELDS(SoundFxHandler, UpdateBaseMono, soundFxPool, voices, pitchBellCurveSteep)

SoundFx* SoundFxHandler::Find(SoundFxLabel soundFxLabel) {
    const auto found = soundFxDictionary.find(soundFxLabel);
    return found == soundFxDictionary.end() ? nullptr : found->second;
}

SoundInstanceRef SoundFxHandler::PlaySound(SoundFxLabel soundFxLabel, SceneObject* source, bool follow, bool alwaysHearable) {
    // Without a battle area, `source` stays null and is passed on like that.
    if (Ref area = source ? nullptr : BattleArea::Instance()) source = area->object;
    SoundFx* sound = Find(soundFxLabel);
    return sound ? sound->ForcePlay(source, follow, alwaysHearable) : nullptr;
}

SoundInstanceRef SoundFxHandler::PlaySoundWithAnchor(SoundFxLabel soundFxLabel, Vec3 position, bool alwaysHearable) {
    SoundFx* sound = Find(soundFxLabel);
    return sound ? sound->ForcePlayWithAnchor(position, alwaysHearable) : nullptr;
}

// Takes its own last factor out of the pitch before it applies the next, so changes by others
// survive. With a duration of 2 seconds, the default curve gives 1.3 after 0.6 seconds; if
// something else then doubles the pitch from 1.3 to 2.6, the division by 1.3 leaves that 2 intact.
// The curve must never reach 0.
Routine SoundFxHandler::BendPitch(float duration, engine::PlayedSound sound) const {
    float factor = 1;
    for (float time = 0; time < duration && sound.IsPlaying(); time += VaskTime::gameplayAndFX.deltaTime) {
        const float next = pitchBellCurveSteep.Evaluate(time / duration);
        sound.SetPitch(sound.Pitch() / factor * next);
        factor = next;
        co_await NextFrame();
    }
    sound.SetPitch(sound.Pitch() / factor);
}

// Returns whether a sound is the click of a button that was pressed just now. Such a click plays to its end, even if its button
// ends the scene, and with it all other sounds.
static bool IsPress(const engine::PlayedSound& sound) {
    constexpr float justNow = 0.1f;             // seconds; a level that is restarted stops its sounds two frames after the click
    const engine::SoundGroup* group = sound.Group();
    return group && group->Bus() == "Interface" && !group->IsLooping() && sound.Position() < justNow;
}

void SoundFxHandler::StopAllSoundFx() {
    // Emptying its handle separates the instance from the click, so that StopAllInstances does not
    // end it. The second loop then stops sounds that belong to no row, and spares the click by the
    // same test.
    for (SoundFxEntry& row : soundFxPool) {
        for (const std::shared_ptr<SoundInstance>& instance : row.soundFx.instances)
            if (IsPress(instance->currentSoundVariation)) instance->currentSoundVariation = {};
        row.soundFx.StopAllInstances();
    }
    for (const engine::PlayedSound& sound : engine::Sound::Playing())
        if (!IsPress(sound)) sound.Stop();
}

void SoundFxHandler::StopPassingSoundFx() {
    // Remembers the sounds of the instances that stay, because the last loop goes through
    // everything that plays and would stop them, too.
    std::vector<engine::PlayedSound> lasting;
    for (SoundFxEntry& row : soundFxPool)
        for (const std::shared_ptr<SoundInstance>& instance : row.soundFx.instances) {
            if (instance->LastsUntilItIsEnded()) lasting.push_back(instance->currentSoundVariation);
            else instance->StopSoundNow();
        }
    for (const engine::PlayedSound& sound : engine::Sound::Playing())
        if (!std::ranges::count(lasting, sound)) sound.Stop();
}

void SoundFxHandler::UpdateMe() {
    if (VaskTime::isPaused != paused) SetPaused(VaskTime::isPaused);
    // During a pause, finished instances are not collected, and volume changes and spoken lines
    // are not updated.
    if (paused) return;
    CheckAndReStoreAllSfx();
    UpdateVolume(VaskTime::gameUITimeInfo.deltaTime);
    UpdateOngoingVocals();
}

// Pauses or resumes all sounds but those of the interface, because a menu is open during a pause.
void SoundFxHandler::SetPaused(bool pause) {
    paused = pause;
    for (engine::SoundBus* bus : engine::Sound::Buses())
        if (!bus->name.starts_with("Interface")) pause ? bus->Pause() : bus->Unpause();
}

void SoundFxHandler::CheckAndReStoreAllSfx() {
    for (SoundFxEntry& row : soundFxPool) {
        std::vector<std::shared_ptr<SoundInstance>>& instances = row.soundFx.instances;
        // Goes backwards, because erasing moves the later elements down: if 1 of 0 to 2 is erased,
        // the old 2 moves to 1, but it has been checked already.
        for (std::size_t i = instances.size(); i-- > 0;) {
            if (!instances[i]->CheckIfFinished()) continue;
            instances[i]->StopSound(false);
            instances[i]->Renew();
            // Put at the back, while GetEmptySoundInstance takes from the front, so the instance
            // that has been free the longest is used next.
            pool->free.push_back(std::move(instances[i]));
            instances.erase(instances.begin() + std::ptrdiff_t(i));
        }
    }
}

// ---- the pool of sound instances

SceneObject* SoundFxHandler::MakeSoundAnchor() {
    Ref<SceneObject>& parent = pool->anchorParent;
    if (!parent) {
        parent = SceneObject::Make("SoundAnchorParent");
        engine::KeepAcrossScenes(parent.Get());
    }
    return SceneObject::Make("SoundAnchor", parent.Get());
}

std::shared_ptr<SoundInstance> SoundFxHandler::CreateOneSoundInstance() {
    auto instance = std::make_shared<SoundInstance>();
    instance->soundAnchor = MakeSoundAnchor();
    return instance;
}

void SoundFxHandler::CreateSoundInstance() {
    // Fills the pool at the first call; later calls change nothing, so each user of the pool can
    // begin with this.
    if (!pool->total.empty()) return;
    for (int i = 0; i < SOUND_INSTANCES_POOLING_AMOUNT; ++i) pool->total.push_back(CreateOneSoundInstance());
    pool->free.assign(pool->total.begin(), pool->total.end());
}

void SoundFxHandler::FillFor(int players) {
    CreateSoundInstance();
    // One player needs 130 instances, three need 130 + 40 * 2 = 210.
    const std::size_t wanted = std::size_t(SOUND_INSTANCES_POOLING_AMOUNT + soundInstancesPerPlayer * (players - 1));
    while (pool->total.size() < wanted) {
        pool->total.push_back(CreateOneSoundInstance());
        pool->free.push_back(pool->total.back());
    }
}

std::shared_ptr<SoundInstance> SoundFxHandler::GetEmptySoundInstance() {
    CreateSoundInstance();
    if (pool->free.empty()) {
        engine::LogError("Pool more SoundInstances.");
        pool->free.push_back(CreateOneSoundInstance());
    }
    std::shared_ptr<SoundInstance> instance = std::move(pool->free.front());
    pool->free.pop_front();
    if (!instance->soundAnchor) instance->soundAnchor = MakeSoundAnchor();      // a return to the splash screen destroys them all
    return instance;
}

void SoundFxHandler::ResetAllSoundInstances() {
    for (const std::shared_ptr<SoundInstance>& instance : pool->total) {
        if (!instance->soundAnchor) instance->soundAnchor = MakeSoundAnchor();
        instance->Renew();
    }
    // Has to come before the search for lost instances, which takes each one that is not in `free`
    // for lost, even if it is still in a row's list.
    CheckAndReStoreAllSfx();
    // StopAllSoundFx does not give the instances of the stopped sounds back to the pool, so new ones replace them.
    const std::size_t before = pool->total.size();
    std::erase_if(pool->total, [](const std::shared_ptr<SoundInstance>& instance) {
        const bool isLost = std::ranges::find(pool->free, instance) == pool->free.end();
        // The anchor is an object in the scene that would otherwise remain under its parent
        // without an instance.
        if (isLost) engine::Destroy(instance->soundAnchor.Get());
        return isLost;
    });
    // If 5 of 130 instances were lost, 125 are left here and 5 new ones bring the pool back to its
    // size.
    while (pool->total.size() < before) {
        engine::LogInfo("Have to generate new SoundInstance");
        pool->total.push_back(CreateOneSoundInstance());
        pool->free.push_back(pool->total.back());
    }
}

} // namespace Vask
