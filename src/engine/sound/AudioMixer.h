#pragma once

#include "engine/object/Asset.h"
#include "engine/object/Enum.h"
#include "engine/object/Ref.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What can be turned at a mixer group: decibels, a factor, and how much of the high tones is taken away (0 to 1).
ENUM(MixerKnob, Volume, Pitch, Muffle)

/// A place in the mixer that sounds run through on their way to the master. Known by the name of its file.
class MixerGroup : public Asset {
public:
    Ref<MixerGroup> parent;     // none for the master
    float volume = 0;           // decibels; silent from -80 down
    float pitch = 1;
    float muffle = 0;

    /// As it stands now, which a snapshot or the game may have moved.
    float Value(MixerKnob knob) const;

    // What the group and all above it make of a sound.
    float TotalGain() const;
    float TotalPitch() const;
    float TotalMuffle() const;
    /// It is the group of this name, or stands somewhere below it.
    bool IsWithin(std::string_view name) const;

private:
    friend class AudioMixer;
    struct Knob {
        float value = 0;
        float from = 0;
        float target = 0;
        bool isMoved = false;       // else it stands as content gave it
        bool isHeld = false;        // by the game
    };
    float Given(MixerKnob knob) const;

    std::array<Knob, 3> knobs;
};

/// Settings for a situation of the game.
class MixerSnapshot : public Asset {
public:
    struct Setting {
        Ref<MixerGroup> group;
        MixerKnob knob = MixerKnob::Volume;
        float value = 0;
    };
    std::vector<Setting> settings;      // what is not named stands as its group has it
};

/// Values that the game sets by name, and the movement between snapshots.
class AudioMixer : public Asset {
public:
    struct Exposed {
        std::string name;
        Ref<MixerGroup> group;
        MixerKnob knob = MixerKnob::Volume;
    };
    std::vector<Ref<MixerGroup>> groups;
    std::vector<Exposed> exposed;

    AudioMixer();
    ~AudioMixer() override;

    /// One that was set this way is no longer moved by snapshots. False when there is none of the name.
    bool Set(std::string_view name, float value);
    bool Get(std::string_view name, float& value) const;
    /// Everything else goes there within `seconds` of real time.
    void TransitionTo(const MixerSnapshot* snapshot, float seconds);

    /// Null when there is none.
    MixerGroup* FindGroup(std::string_view name) const;
    /// The mixer that has the group; null when it is in none.
    static AudioMixer* Of(const MixerGroup* group);

private:
    friend class Sound;
    static void AdvanceAll(float seconds);
    void Advance(float seconds);

    float transitionTime = 0;
    float transitionLength = -1;        // below 0 while nothing moves
};

/// Decibels as a factor.
float GainOfDecibels(float decibels);

} // namespace engine
