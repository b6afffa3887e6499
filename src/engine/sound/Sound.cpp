/*
 * Owns the started voices and takes them through the frames of the game. Starting a voice only
 * adds it to a list; Sound::Update then advances fades, voices and playlists, removes what has
 * ended, and lets Hear share out the channels of the device. A voice keeps its own position by
 * game time, so it ages without a channel and can be picked up later where it has got to. In a
 * pause of all sound, only the mixer advances, while Hear fades the voices out.
 */
#include "engine/sound/Sound.h"

#include "engine/app/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Static.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/PackedSound.h"
#include "engine/sound/PlaylistController.h"
#include "engine/sound/SoundBank.h"
#include "engine/sound/SoundBus.h"
#include "engine/sound/SoundDevice.h"
#include "engine/sound/SoundRegister.h"
#include "engine/sound/Voice.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {

// The gain at or below which a voice gives up its channel, about -66 dB.
constexpr float inaudible = 0.0005f;
constexpr float widest = 0.75f;             // how far sounds move to the side at most (0 to 1), so that both ears hear them
constexpr float stay = 1.25f;               // how many times louder a sound must be to take the channel of another
constexpr double attack = 0.05;             // seconds; a sound that gets a channel so soon after its start plays from its start
constexpr double behind = 0.1;              // seconds that the clock of music and films may lag before it jumps to what is heard
constexpr float haltTime = 0.1f;            // seconds in which FadeAtHalt fades a sound out or in

// Sole owner of the voices; handles and controllers only refer to them. A voice that ends stays in
// the list until Sound::Update removes it, so loops over the list must check IsAlive.
struct Playing {
    Playing() = default;
    Playing(const Playing&) = delete;

    std::vector<std::unique_ptr<Voice>> voices;     // in the order of their starts
    bool isPaused = false;
    std::string heardGroup;                         // the only mixer group that is heard; empty: all

    std::map<const AudioClip*, int> startsInFrame;
    Sound::Volley greatestVolley;
};
Static<Playing> playing;
Static<SoundRegister> inScenes;

} // namespace

SoundRegister& SoundRegister::Get() { return inScenes; }

// ---- one voice

Voice::Voice(const Ref<AudioClip>& clip) : clip(clip) {
    // Without a clip, whoever creates the voice must set `packed` and `length`, as Sound::Play
    // does for computer speech.
    if (!clip) return;
    packed = clip->Packed();
    length = clip->Length();
}

Voice* Voice::Start(std::unique_ptr<Voice> voice) {
    if (const AudioClip* clip = voice->clip.Get())
        if (const int starts = ++playing->startsInFrame[clip]; starts > playing->greatestVolley.starts)
            playing->greatestVolley = {starts, std::string(clip->Name())};
    playing->voices.push_back(std::move(voice));
    // The pointer stays valid when the list grows, because the list holds pointers to the voices
    // and not the voices themselves.
    return playing->voices.back().get();
}

void Voice::Place(SceneObject* at, bool follows) {
    isPlaced = at != nullptr;
    // A sound that does not follow keeps the position that the object has now.
    source = follows ? at : nullptr;
    if (at) place = at->Position();
}

void Voice::End(bool ringsOut) {
    // Makes a second End harmless. The channel is forgotten below, so that this voice cannot
    // change a sound that gets the same channel later.
    if (!IsAlive()) return;
    if (ringsOut) SoundDevice::Leave(channel);
    else SoundDevice::Stop(channel);
    channel = -1;
    Die();
}

bool Voice::StandsStill() const { return isPaused || (bus && bus->IsPaused()); }

void Voice::Advance(float seconds) {
    // Copied anew in each frame, and before the check for a pause, so that changes made to the
    // owner in a pause are not lost.
    if (owner) {
        strength = owner->volume;
        pitch = owner->pitch;
    }
    // A pause holds back the fade as well as the position.
    if (StandsStill()) return;
    if (fade.Advance(volume, seconds) && stopsAfterFade) return End(false);
    // Counts seconds of the clip, not of the game: at a pitch of 1.5, a frame of 0.02 s moves it
    // by 0.03. A negative pitch counts as 0.
    position += double(seconds) * std::max(pitch, 0.0f) * (output ? output->TotalPitch() : 1.0f);
    if (position < length - 0.0001) return;
    // Keeps what goes beyond the end, so that the loop stays in time: 10.02 in a clip of 10 s
    // becomes 0.02. A clip of length 0 ends even if it loops, as fmod by 0 gives no number.
    // End(true) lets the channel finish what it still plays.
    if (isLooping && length > 0) position = std::fmod(position, double(length));
    else End(true);
}

// ---- which voices are heard

namespace {

// Fades the voice out in a pause or while the game has no focus, and in again afterwards. A silent voice loses its channel. In a
// pause it stands still; without focus it goes on unheard.
void FadeAtHalt(Voice& voice) {
    const bool isSilent = playing->isPaused || voice.StandsStill() || !Frame::HasFocus();
    const float step = Time::unscaledDeltaTime / haltTime;
    // At 0.02 s a frame, the step is 0.2, so a full fade takes five frames. A voice without a
    // channel drops to 0 at once, since nobody hears it, and fades in when the halt is over.
    voice.presence = isSilent && voice.channel < 0 ? 0 : Clamp01(voice.presence + (isSilent ? -step : step));
}

SoundDevice::Manner MannerOf(Voice& voice, const AudioListener* listener) {
    FadeAtHalt(voice);
    SoundDevice::Manner manner;
    // The gain is a product, so a single factor of 0 silences the voice and frees its channel.
    manner.gain = voice.volume * voice.strength * voice.presence;
    if (voice.group) manner.gain *= voice.group->Volume();
    if (voice.bus) manner.gain *= voice.bus->volume;
    manner.pitch = voice.pitch;
    if (const MixerGroup* output = voice.output.Get()) {
        manner.gain *= output->TotalGain();
        manner.pitch *= output->TotalPitch();
        manner.muffle = output->TotalMuffle();
    }

    // An inactive object may be back in a pool far away, so its sound stays where it was.
    if (SceneObject* source = voice.source.Get(); source && source->IsActive()) voice.place = source->Position();
    if (!voice.isPlaced) return manner;
    if (!listener) {
        if (!voice.isLooping) voice.strength = 0;       // an AudioListener that comes later would hear only its end
        manner.gain = 0;
        return manner;
    }
    const Vec3 ear = listener->object->Position();
    // Distance counts in units of the listener's reach, and depth is ignored. With a reach of 10,
    // a sound 20 to the right gives (2, 0): its side is 0.75 and its gain is halved. Within reach,
    // the gain stays whole. The lower limit prevents a division by 0.
    const Vec2 away = Vec2(voice.place.x - ear.x, voice.place.y - ear.y) / std::max(listener->reach, 0.01f);
    manner.isPlaced = true;
    manner.side = std::clamp(away.x, -1.0f, 1.0f) * widest;
    manner.gain /= std::max(1.0f, glm::length(away));
    return manner;
}

// While one mixer group is heard alone, a voice without an output is muted too.
bool IsWanted(const Voice& voice) { return playing->heardGroup.empty() || (voice.output && voice.output->IsWithin(playing->heardGroup)); }

/// Gives the channels of the sound card to the loudest voices. The others go on unheard.
void Hear() {
    if (!SoundDevice::IsOpen()) return;
    const std::vector<AudioListener*>& listeners = SoundRegister::Get().listeners;
    // If there are several listeners, the one registered last hears.
    const AudioListener* listener = listeners.empty() ? nullptr : listeners.back();
    std::vector<std::pair<Voice*, SoundDevice::Manner>> heard;
    for (const std::unique_ptr<Voice>& voice : playing->voices) {
        if (!voice->IsAlive() || !voice->packed) continue;
        const SoundDevice::Manner manner = MannerOf(*voice, listener);
        // The bonus keeps voices of similar loudness from taking a channel from each other in
        // turn: one with a gain of 0.4 counts as 0.5, and a newcomer must beat that.
        voice->loudness = manner.gain * (voice->channel >= 0 ? stay : 1.0f);
        if (manner.gain > inaudible) heard.emplace_back(voice.get(), manner);
        else if (voice->channel >= 0) SoundDevice::Stop(std::exchange(voice->channel, -1));
    }
    if (heard.size() > SoundDevice::channelCount) {
        const auto end = heard.begin() + SoundDevice::channelCount;
        // Only the split between winners and losers matters, so a full sort is not needed. The
        // losers stop before any new voice starts, which frees their channels in time.
        std::nth_element(heard.begin(), end, heard.end(),
                         [](const auto& a, const auto& b) { return a.first->loudness > b.first->loudness; });
        for (auto lost = end; lost != heard.end(); ++lost) SoundDevice::Stop(std::exchange(lost->first->channel, -1));
        heard.erase(end, heard.end());
    }
    for (auto& [voice, manner] : heard) {
        // Muted only after the channels are shared out, so HearOnly does not change which voices
        // get one.
        if (!IsWanted(*voice)) manner.gain = 0;
        if (voice->channel >= 0) {
            SoundDevice::Change(voice->channel, manner);
            const double heardUpTo = voice->keepsPace ? SoundDevice::Position(voice->channel) : 0;
            // If the device is at 12.15 s and the voice at 12, the voice jumps to 12.15; at 12.05
            // it would stay. It is never set back.
            if (heardUpTo > voice->position + behind) voice->position = heardUpTo;
        } else {
            // A voice at 0.03 s starts from 0, so that its onset is not lost; one at 0.3 s joins
            // in there.
            const double from = voice->position < attack ? 0 : voice->position;
            voice->channel = SoundDevice::Start(voice->packed, from, voice->isLooping, manner);
        }
    }
}

} // namespace

void Sound::Open() { SoundDevice::Open(); }
bool Sound::Record(const std::string& wavFile) { return SoundDevice::OpenFile(wavFile); }

void Sound::HearOnly(const std::string& mixerGroup) { playing->heardGroup = mixerGroup; }

void Sound::Close() {
    SoundDevice::Close();
    // The voices live on without a device. If one is opened again, Hear starts them at the
    // position they have reached.
    for (const std::unique_ptr<Voice>& voice : playing->voices) voice->channel = -1;
}

void Sound::Update() {
    // Unscaled time, so that slowing or stopping the game's time does not slow the sound.
    const float seconds = Time::unscaledDeltaTime;
    AudioMixer::AdvanceAll(seconds);
    if (!playing->isPaused) {
        for (SoundBus* bus : Buses())
            if (!bus->IsPaused()) bus->fade.Advance(bus->volume, seconds);
        std::vector<std::unique_ptr<Voice>>& voices = playing->voices;
        // Voices come before controllers, which then see the positions of this frame. It also
        // means that handlers of songEnded can start sounds, and so lengthen this list, only after
        // the loop is over.
        for (const std::unique_ptr<Voice>& voice : voices)
            if (voice->IsAlive()) voice->Advance(seconds);
        static std::vector<Ref<PlaylistController>> controllers;        // a copy, because one may remove another from the list
        controllers = SoundRegister::Get().controllers;
        for (const Ref<PlaylistController>& controller : controllers)
            if (controller) controller->Advance(seconds);
        controllers.clear();
    }
    std::erase_if(playing->voices, [](const std::unique_ptr<Voice>& voice) { return !voice->IsAlive(); });
    Hear();
    SoundDevice::Update();
    playing->startsInFrame.clear();
}

bool Sound::IsReady() { return !Buses().empty(); }
void Sound::SetPaused(bool paused) { playing->isPaused = paused; }
bool Sound::IsPaused() { return playing->isPaused; }

// ---- groups

SoundGroup* Sound::FindGroup(std::string_view name) {
    const auto& groups = SoundRegister::Get().groups;
    const auto found = groups.find(name);
    // The group registered last hides earlier ones of the same name. A name must leave the map
    // together with its last group, because back() needs a list that is not empty.
    return found == groups.end() ? nullptr : found->second.back();
}

Playlist* Sound::FindPlaylist(std::string_view name) {
    const std::vector<SoundBank*>& banks = SoundRegister::Get().banks;
    // Goes backwards, so that the last bank in the list wins if several have a playlist of this
    // name.
    for (auto bank = banks.rbegin(); bank != banks.rend(); ++bank)
        for (Playlist& playlist : (*bank)->playlists)
            if (playlist.name == name) return &playlist;
    return nullptr;
}

namespace {

/// Returns the index of a variation, chosen by weight. With three or more it is never the same twice in a row.
int Choose(const std::vector<SoundVariation>& variations, int last) {
    const bool skipsLast = variations.size() > 2;
    float sum = 0;
    for (int i = 0; i < int(variations.size()); ++i)
        if (!skipsLast || i != last) sum += variations[std::size_t(i)].weight;
    // With weights 1, 2 and 3 and index 1 played last, the sum is 4. A draw of 0.8 is used up by
    // index 0; 1.5 leaves 0.5 after it and so reaches index 2.
    float left = Random::Looks().Float(0, sum);
    int chosen = -1;
    // `chosen < 0` makes sure that something is chosen even for a draw of 0. If rounding leaves a
    // remainder, the last candidate stands.
    for (int i = 0; i < int(variations.size()) && (chosen < 0 || left > 0); ++i) {
        if (skipsLast && i == last) continue;
        chosen = i;
        left -= variations[std::size_t(i)].weight;
    }
    return chosen;
}

} // namespace

PlayedSound Sound::Play(SoundGroup* group, SceneObject* source, bool follow, float volume) {
    if (!group || group->data.variations.empty()) return {};
    const SoundGroupData& data = group->data;
    SoundBus* bus = FindBus(data.bus);
    // The group's own rest time comes before that of its bus, which does not hold for loops.
    const float restTime = data.restTime > 0 ? data.restTime : bus && !data.isLooping ? bus->restTime : 0;
    if (restTime > 0 && Time::realTime < group->lastStart + restTime - 0.0001) return {};
    if (data.maxCopies > 0 && std::ranges::count_if(playing->voices, [&](const auto& voice) {
            return voice->IsAlive() && voice->group.Get() == group; }) >= data.maxCopies) return {};

    // Set only once the sound is certain to play, so that refused attempts do not prolong the
    // rest.
    group->lastStart = Time::realTime;
    group->lastVariation = Choose(data.variations, group->lastVariation);
    const SoundVariation& chosen = data.variations[std::size_t(group->lastVariation)];
    auto voice = std::make_unique<Voice>(chosen.clip);
    voice->group = group;
    voice->bus = bus;
    if (voice->bus) voice->output = voice->bus->output;
    voice->baseVolume = voice->volume = chosen.volume;
    // The spread only lowers the volume, but moves the pitch both ways: 0.2 gives a factor from
    // 0.8 to 1 here, and 0.1 gives one from 0.9 to 1.1 below.
    voice->strength = volume * (1 - Random::Looks().Float(0, data.volumeSpread));
    voice->pitch = chosen.pitch * (1 + Random::Looks().Float(-data.pitchSpread, data.pitchSpread));
    voice->isLooping = data.isLooping;
    voice->Place(source, follow);
    return Voice::Start(std::move(voice));
}

PlayedSound Sound::Play(std::string_view group, SceneObject* source, bool follow, float volume) {
    return Play(FindGroup(group), source, follow, volume);
}

PlayedSound Sound::Play(std::shared_ptr<PackedSound> sound, std::string_view bus, SceneObject* source) {
    auto voice = std::make_unique<Voice>(nullptr);
    // Must come before the move, which leaves `sound` null. 48000 frames at a rate of 24000 last 2
    // s.
    voice->length = float(double(sound->measures.frames) / sound->measures.rate);
    voice->packed = std::move(sound);
    voice->bus = FindBus(bus);
    if (voice->bus) voice->output = voice->bus->output;
    voice->Place(source, true);
    return Voice::Start(std::move(voice));
}

std::vector<PlayedSound> Sound::Playing() {
    std::vector<PlayedSound> all;
    for (const std::unique_ptr<Voice>& voice : playing->voices)
        if (voice->IsAlive() && (voice->group || voice->bus)) all.emplace_back(voice.get());
    return all;
}

const Sound::Volley& Sound::GreatestVolley() { return playing->greatestVolley; }

// ---- buses

const std::vector<SoundBus*>& Sound::Buses() { return SoundRegister::Get().buses; }

SoundBus* Sound::FindBus(std::string_view name) {
    // Unlike with groups and playlists, the first bus of this name wins.
    for (SoundBus* bus : Buses())
        if (bus->name == name) return bus;
    return nullptr;
}

} // namespace engine
