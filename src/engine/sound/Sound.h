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

/// Everything that sounds. It keeps time by the frame, with a sound device or without.
class Sound {
public:
    /// Looks for a sound device. When there is none this says so, and the game goes on unheard.
    static void Open();
    /// In place of a device: what would be heard goes into a WAV file, exactly one frame of it with each Update.
    static bool Record(const std::string& wavFile);
    /// Of all that sounds only what runs through the mixer group of this name is heard. Everything else goes on as before.
    static void HearOnly(const std::string& mixerGroup);
    static void Close();

    /// A step of the frame, after everything has moved.
    static void Update();

    /// Whether the buses are there that the game's sounds need.
    static bool IsReady();
    /// Everything stands still while it is set.
    static void SetPaused(bool paused);
    static bool IsPaused();

    /// Null when no loaded bank has it.
    static SoundGroup* FindGroup(std::string_view name);
    static Playlist* FindPlaylist(std::string_view name);
    /// One of its variations by chance: heard from the source, following it or staying where it is now; from the
    /// middle if there is none. Nothing is started without a group, or when its own rules forbid it.
    static PlayedSound Play(SoundGroup* group, SceneObject* source = nullptr, bool follow = true, float volume = 1);
    static PlayedSound Play(std::string_view group, SceneObject* source = nullptr, bool follow = true, float volume = 1);
    /// One that no bank has, through the bus of this name.
    static PlayedSound Play(std::shared_ptr<PackedSound> sound, std::string_view bus, SceneObject* source);
    /// All that these have started and that has not ended.
    static std::vector<PlayedSound> Playing();

    /// How often a clip was started within one frame.
    struct Volley {
        int starts = 0;
        std::string clip;
    };
    /// The greatest one so far. Copies that begin together are no more than one loud sound.
    static const Volley& GreatestVolley();

    static const std::vector<SoundBus*>& Buses();
    /// Null when there is none.
    static SoundBus* FindBus(std::string_view name);
};

} // namespace engine
