#pragma once

#include "engine/object/Component.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class AudioClip;

/// One take of a sound.
struct SoundVariation {
    Ref<AudioClip> clip;
    float volume = 1;
    float pitch = 1;
    float weight = 1;           // how often it is chosen, beside the others
};

/// Several takes of the same sound, as content describes them.
struct SoundGroupData {
    std::string name;
    std::string bus;
    float volume = 1;
    float volumeSpread = 0;     // up to so much quieter, by chance
    float pitchSpread = 0;      // up to so much higher or lower
    bool isLooping = false;
    int maxCopies = 0;          // more at once are not started; 0 for any number
    float restTime = 0;         // seconds from one start to the next; 0 for that of its bus
    std::vector<SoundVariation> variations;
};

struct Song {
    std::string name;
    Ref<AudioClip> clip;
    float volume = 1;
    float tail = 0;             // seconds that it rings on after its last bar, under the next song
};

struct Playlist {
    std::string name;
    std::vector<Song> songs;
    float crossfade = 0;        // seconds before its end at which a song counts as ended and the next one starts
};

/// Sounds that can be played while one is wanted: see Sound::FindGroup.
class SoundGroup : public Living {
public:
    explicit SoundGroup(const SoundGroupData& from) : data(from) {}

    const std::string& Name() const { return data.name; }
    const std::string& Bus() const { return data.bus; }
    float Volume() const { return data.volume; }
    bool IsLooping() const { return data.isLooping; }

    std::string Describe() const override { return data.name; }

private:
    friend class Sound;
    SoundGroupData data;
    int lastVariation = -1;
    double lastStart = -1e9;
};

/// Ends the share of a frame that goes into the making of groups.
class SoundBankLimiter {
public:
    virtual ~SoundBankLimiter() = default;
    virtual bool LimitReached() const = 0;
    virtual bool IsRunning() const = 0;
    virtual void StartTimer() = 0;
};

/// Brings sound groups and playlists and takes them away again. Several banks may bring the same name: the newest
/// answers to it.
class SoundBank : public Component {
public:
    std::vector<SoundGroupData> groups;
    std::vector<Playlist> playlists;        // songs may be exchanged; that counts from their next start

    /// At once.
    void CreateGroups();
    /// Over as many frames as the limiter makes of it.
    Routine CreateGroupsOverTime();
    void RemoveGroups();

    ~SoundBank() override;
    void OnTeardown() override { RemoveGroups(); }

    /// For all banks; without one all groups are made in one frame.
    static void SetLimiter(SoundBankLimiter* limiter);

private:
    void Register();
    void CreateNext();

    std::vector<std::unique_ptr<SoundGroup>> created;
    bool isRegistered = false;
};

} // namespace engine
