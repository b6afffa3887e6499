/*
 * Gives sound tests a scene with a mixing desk of two buses, a sound bank and the handler that
 * plays from it. A test describes its sounds with AddGroup and AddRow, calls Begin once, and then
 * steps time and asks which groups are heard. The clips are silent WAV data made on the spot, so
 * only their length matters.
 */
#pragma once

#include "audio/SoundFxHandler.h"
#include "core/types/SoundFxLabel.h"
#include "core/update/UpdateManager.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "engine/sound/SoundBus.h"
#include "flow/game/GlobalController.h"
#include "support/SceneTest.h"

/// Returns the content of a silent WAV file.
inline std::string WavOf(float seconds) {
    constexpr std::uint32_t rate = 8000;
    // Samples are 16 bits wide on one channel. Half a second makes 4000 samples and 8000 bytes,
    // and the RIFF size is then 36 more, 8036.
    const auto size = std::uint32_t(std::lround(seconds * rate)) * 2;
    // WAV numbers start with their lowest byte, so number(16, 4) gives the bytes 16, 0, 0, 0.
    const auto number = [](std::uint32_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i) text += char(value >> (8 * i));
        return text;
    };
    return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) + number(rate, 4) +
           number(rate * 2, 4) + number(2, 2) + number(16, 2) + "data" + number(size, 4) + std::string(size, '\0');
}

/// A scene with sound, and with silent clips of the length that a test needs.
class SoundScene : public SceneTest {
protected:
    SoundScene() {
        engine::SceneObject* desk = Make("Desk");
        // The object stays inactive until both buses have their names, so the desk does not become
        // active with an unfinished list.
        desk->SetActive(false);
        desk->Add<engine::SoundDesk>()->buses.resize(2);
        desk->Get<engine::SoundDesk>()->buses[0].name = "Effects";
        desk->Get<engine::SoundDesk>()->buses[1].name = "Interface";
        desk->SetActive(true);
        bank = Make<engine::SoundBank>();
    }

    engine::AudioClip* Clip(float seconds, const char* name = "") {
        // The fixture owns the clips. Each one is held by its own pointer, so the addresses given
        // out stay valid while the list grows.
        clips.push_back(std::make_unique<engine::AudioClip>());
        clips.back()->Load(WavOf(seconds));
        clips.back()->path = name;
        return clips.back().get();
    }
    void AddGroup(const std::string& name, float seconds, bool isLooping = false, const char* bus = "Effects") {
        bank->groups.push_back({.name = name, .bus = bus, .isLooping = isLooping, .variations = {{.clip = Clip(seconds)}}});
    }
    void AddRow(Vask::SoundFxLabel label, const char* start, const char* loop = "", const char* end = "") {
        // The reference is good only until the next row is added, because the pool may then move.
        // An empty name means that the sound lacks this part.
        Vask::SoundFxEntry& row = sounds->soundFxPool.emplace_back();
        row.soundFxLabel = label;
        row.soundFx.startFxName = start;
        row.soundFx.loopFxName = loop;
        row.soundFx.endFxName = end;
    }
    /// Makes the sounds ready to play. Call this after the last AddGroup and AddRow.
    void Begin() {
        // Rows look up their groups by name, so the groups must exist before the handlers are
        // initialized.
        bank->CreateGroups();
        updates->Initialize();
        Step();
    }
    // Expects every playing sound to belong to a group.
    static bool IsHeard(std::string_view group) {
        for (const engine::PlayedSound& sound : engine::Sound::Playing())
            if (sound.IsPlaying() && sound.Group()->Name() == group) return true;
        return false;
    }

    std::vector<std::unique_ptr<engine::AudioClip>> clips;
    engine::SoundBank* bank;
    // These members are set in this order, before the constructor's body runs. The controller and
    // the update manager therefore exist before the sound handler is made.
    Vask::GlobalController* global = Make<Vask::GlobalController>();
    Vask::UpdateManager* updates = Make<Vask::UpdateManager>();
    Vask::SoundFxHandler* sounds = Make<Vask::SoundFxHandler>();
};
