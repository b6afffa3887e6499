#pragma once

#include "engine/sound/PlayedSound.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class PackedSound;
class SoundBus;
struct Playlist;

/// Plays all sounds. They advance and end with the frames of the game, even if there is no sound device.
class Sound {
public:
    /// Opens the sound device. If there is none, it logs that, and the game goes on unheard.
    static void Open();
    /// Writes the sound into a WAV file instead of playing it: with each Update, exactly one frame of the game.
    static bool Record(const std::string& wavFile);
    /// Mutes all sounds that do not run through the mixer group of this name. They go on unheard.
    static void HearOnly(const std::string& mixerGroup);
    static void Close();

    /// Called once a frame, after everything has moved.
    static void Update();

    /// Returns whether the game's buses are loaded. A bus pauses and turns down many sounds together.
    static bool IsReady();
    /// Pauses all sounds, or lets them go on.
    static void SetPaused(bool paused);
    static bool IsPaused();

    /// Null when no loaded bank has it.
    static SoundGroup* FindGroup(std::string_view name);
    static Playlist* FindPlaylist(std::string_view name);
    /// Plays a random variation of the group. It is heard from the place of `source`, which it may follow, or the same everywhere
    /// if `source` is null. Plays nothing if `group` is null, or its maxCopies or restTime forbid it.
    static PlayedSound Play(SoundGroup* group, SceneObject* source = nullptr, bool follow = true, float volume = 1);
    static PlayedSound Play(std::string_view group, SceneObject* source = nullptr, bool follow = true, float volume = 1);
    /// Plays a sound that is in no bank, such as computer speech, through the bus of this name.
    static PlayedSound Play(std::shared_ptr<PackedSound> sound, std::string_view bus, SceneObject* source);
    /// Returns the sounds that Play has started and that have not ended.
    static std::vector<PlayedSound> Playing();

    /// How often a clip was started within one frame.
    struct Volley {
        int starts = 0;
        std::string clip;
    };
    /// Returns the greatest volley so far. Copies that begin together are only heard as one loud sound.
    static const Volley& GreatestVolley();

    static const std::vector<SoundBus*>& Buses();
    /// Null when there is none.
    static SoundBus* FindBus(std::string_view name);
};

} // namespace engine
