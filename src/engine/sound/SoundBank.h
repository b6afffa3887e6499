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
    float weight = 1;           // how often it is chosen, compared with the others
};

/// Several takes of the same sound, as content describes them.
struct SoundGroupData {
    std::string name;
    std::string bus;
    float volume = 1;
    float volumeSpread = 0;     // each start is quieter by a random fraction between 0 and this
    float pitchSpread = 0;      // each start is higher or lower by a random fraction between 0 and this
    bool isLooping = false;
    int maxCopies = 0;          // how many may play at once; 0: any number
    float restTime = 0;         // shortest time between two starts, in seconds; 0: that of its bus, or none for a loop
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
    float crossfade = 0;        // a song counts as ended, and the next one starts, this many seconds before its `tail`
};

/// A sound that can be played, with all its variations: see Sound::Play. Its SoundBank makes and removes it.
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

/// Limits how much of each frame is spent on making sound groups.
class SoundBankLimiter {
public:
    virtual ~SoundBankLimiter() = default;
    virtual bool LimitReached() const = 0;
    virtual bool IsRunning() const = 0;
    virtual void StartTimer() = 0;
};

/// Sound groups and playlists from content. The game can play them only after CreateGroups or CreateGroupsOverTime, and until
/// RemoveGroups. If several banks have a group or playlist of the same name, the one added last is used.
class SoundBank : public Component {
public:
    std::vector<SoundGroupData> groups;
    std::vector<Playlist> playlists;        // code may replace songs; a song that is playing goes on

    /// Makes all groups at once.
    void CreateGroups();
    /// Makes the groups over several frames, as the limiter allows.
    Routine CreateGroupsOverTime();
    void RemoveGroups();

    ~SoundBank() override;
    void OnTeardown() override { RemoveGroups(); }

    /// Sets the limiter for all banks. Without one, all groups are made in one frame.
    static void SetLimiter(SoundBankLimiter* limiter);

private:
    void Register();
    void CreateNext();

    std::vector<std::unique_ptr<SoundGroup>> created;
    bool isRegistered = false;
};

} // namespace engine
