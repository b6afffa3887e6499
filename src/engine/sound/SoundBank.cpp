/*
 * Turns the group descriptions of a bank into SoundGroup objects, either at once or spread over
 * frames, and enters them in the shared SoundRegister. `created` follows the order of `groups`, so
 * its size is both the progress so far and the index of the next group to make. RemoveGroups
 * undoes all of this and stops the sounds that still play.
 */
#include "engine/sound/SoundBank.h"

#include "engine/base/Log.h"
#include "engine/base/Static.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundRegister.h"

#include <algorithm>

namespace engine {

FIELDS(SoundVariation, void, clip, volume, pitch, weight)
FIELDS(SoundGroupData, void, name, bus, volume, volumeSpread, pitchSpread, isLooping, maxCopies, restTime, variations)
FIELDS(Song, void, name, clip, volume, tail)
FIELDS(Playlist, void, name, songs, crossfade)
FIELDS(SoundBank, Component, groups, playlists)

namespace {
Static<SoundBankLimiter*> limiter = nullptr;
}

void SoundBank::SetLimiter(SoundBankLimiter* newLimiter) { limiter = newLimiter; }

SoundBank::~SoundBank() { RemoveGroups(); }

void SoundBank::CreateGroups() {
    Register();
    while (created.size() < groups.size()) CreateNext();
}

Routine SoundBank::CreateGroupsOverTime() {
    Register();
    while (created.size() < groups.size()) {
        if (limiter && !limiter->IsRunning()) limiter->StartTimer();
        // At least one group is made in each turn, even if the limit is already reached, so the
        // work moves on.
        do CreateNext();
        while (created.size() < groups.size() && !(limiter && limiter->LimitReached()));
        if (created.size() == groups.size()) break;
        co_await NextFrame();
        if (limiter) limiter->StartTimer();
    }
}

void SoundBank::Register() {
    if (std::exchange(isRegistered, true)) return;
    SoundRegister::Get().banks.push_back(this);
}

void SoundBank::CreateNext() {
    const SoundGroupData& data = groups[created.size()];
    created.push_back(std::make_unique<SoundGroup>(data));
    SoundRegister::Get().groups[data.name].push_back(created.back().get());
    if (Sound::IsReady() && !data.bus.empty() && !Sound::FindBus(data.bus))
        LogWarning("Sound group ", data.name, " wants the bus ", data.bus, ", which does not exist");
    for (const SoundVariation& variation : data.variations)
        if (variation.clip) variation.clip->LoadData();
}

void SoundBank::RemoveGroups() {
    // Teardown and the destructor both end up here; the second call finds the flag cleared and
    // does nothing.
    if (!std::exchange(isRegistered, false)) return;
    SoundRegister& all = SoundRegister::Get();
    std::erase(all.banks, this);
    for (const std::unique_ptr<SoundGroup>& group : created) {
        const auto found = all.groups.find(group->Name());
        if (found == all.groups.end()) continue;
        std::erase(found->second, group.get());
        if (found->second.empty()) all.groups.erase(found);
    }
    // Must come before `created` is cleared, because the sounds are matched by the address of
    // their group.
    for (const PlayedSound& sound : Sound::Playing())
        if (std::ranges::any_of(created, [&](const auto& group) { return group.get() == sound.Group(); })) sound.Stop();
    created.clear();
}

} // namespace engine
