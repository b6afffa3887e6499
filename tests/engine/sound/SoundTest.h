#pragma once

#include "support/SceneTest.h"

#include "engine/sound/AudioClip.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "engine/sound/SoundBus.h"

#include <memory>
#include <string>
#include <vector>

/// Returns the bytes of a sound file with a steady tone in it. `format` is sndfile's number for the kind of file; 0 makes a WAV.
std::string SoundFile(float seconds, int channels = 1, int format = 0);

/// A scene with two buses, "Effects" and "Weather", and whatever sounds a test makes.
class SoundTest : public SceneTest {
protected:
    SoundTest();

    engine::AudioClip* Clip(float seconds, int channels = 1);
    /// Makes a bank with one group for each named sound, and creates these groups, so that Sound::Play can play them. Each group
    /// has a single take.
    engine::SoundBank* Bank(const std::vector<std::pair<const char*, engine::AudioClip*>>& sounds, const char* bus = "Effects");

    /// Steps until a condition holds, and returns the number of frames; -1 if it does not within ten seconds.
    template<class Condition>
    int FramesUntil(Condition condition) {
        for (int frame = 0; frame <= 600; ++frame) {
            if (condition()) return frame;
            Step();
        }
        return -1;
    }

private:
    std::vector<std::unique_ptr<engine::AudioClip>> clips;
};
