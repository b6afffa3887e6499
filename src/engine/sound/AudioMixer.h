#pragma once

#include "engine/object/Asset.h"
#include "engine/object/Enum.h"
#include "engine/object/Ref.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The settings of a mixer group: volume in decibels, pitch as a factor, and how much of the high tones is removed (0 to 1).
ENUM(MixerKnob, Volume, Pitch, Muffle)

/// Changes the volume, pitch and high tones of the sounds that are played through it or through the groups below it. The topmost
/// group is called the master. A group has the name of its file.
class MixerGroup : public Asset {
public:
    Ref<MixerGroup> parent;     // none for the master
    float volume = 0;           // decibels; silent from -80 down
    float pitch = 1;
    float muffle = 0;

    /// Returns the present value, which a snapshot or the game may have changed.
    float Value(MixerKnob knob) const;

    // The joint effect of the group and all groups above it on a sound.
    float TotalGain() const;
    float TotalPitch() const;
    float TotalMuffle() const;
    /// Returns whether this group, or one above it, has this name.
    bool IsWithin(std::string_view name) const;

private:
    friend class AudioMixer;
    struct Knob {
        float value = 0;
        float from = 0;
        float target = 0;
        bool isMoved = false;       // the group uses `value` instead of the value from content
        bool isHeld = false;        // set by the game, so that snapshots leave it alone
    };
    // Returns the value from content.
    float Given(MixerKnob knob) const;

    std::array<Knob, 3> knobs;
};

/// The values that mixer groups have in a situation of the game, such as a pause.
class MixerSnapshot : public Asset {
public:
    struct Setting {
        Ref<MixerGroup> group;
        MixerKnob knob = MixerKnob::Volume;
        float value = 0;
    };
    /// All other knobs return to their values from content. Those that AudioMixer::Set has changed stay as they are.
    std::vector<Setting> settings;
};

/// A set of mixer groups. The game can set some of their values by name, and fade all others to those of a snapshot.
class AudioMixer : public Asset {
public:
    /// A value that the game can set, and the name for it.
    struct Exposed {
        std::string name;
        Ref<MixerGroup> group;
        MixerKnob knob = MixerKnob::Volume;
    };
    std::vector<Ref<MixerGroup>> groups;
    std::vector<Exposed> exposed;

    AudioMixer();
    ~AudioMixer() override;

    /// Sets an exposed value, which snapshots leave alone from then on. Returns false if there is none of this name.
    bool Set(std::string_view name, float value);
    bool Get(std::string_view name, float& value) const;
    /// Fades to the values of the snapshot, in `seconds` of real time. Values that Set has changed stay.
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
    float transitionLength = -1;        // seconds; below 0 while there is no transition
};

float GainOfDecibels(float decibels);

} // namespace engine
