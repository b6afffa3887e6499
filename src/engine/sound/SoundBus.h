#pragma once

#include "engine/object/Component.h"
#include "engine/sound/Fade.h"

#include <string>
#include <vector>

namespace engine {

class MixerGroup;

/// Sounds that are paused and turned down together. While the bus is paused, its sounds and all their fades stand still.
class SoundBus : public Living {
public:
    std::string name;
    Ref<MixerGroup> output;
    float volume = 1;
    float restTime = 0;         // shortest time between two starts of a SoundGroup that sets none, in seconds; not for loops

    std::string Describe() const override { return name; }
    void Pause() { isPaused = true; }
    void Unpause() { isPaused = false; }
    bool IsPaused() const { return isPaused; }
    void SetVolume(float newVolume) { FadeTo(newVolume, 0); }
    void FadeTo(float newVolume, float seconds) { fade.Start(volume, newVolume, seconds); }

private:
    friend class Sound;
    Fade fade;
    bool isPaused = false;
};

/// Holds the buses of the game. Sound::IsReady is true while there are any.
class SoundDesk : public Component {
public:
    std::vector<SoundBus> buses;

    void OnCreate() override;
    void OnTeardown() override;
};

} // namespace engine
