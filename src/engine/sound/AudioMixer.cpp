/*
 * Works out how loud, how high and how muffled a sound gets in a chain of groups, and lets the
 * game or a snapshot change that. Each knob has a value from content and may have a moved one,
 * which Value prefers. TransitionTo notes start and target of the knobs, Advance moves them in
 * between, and Set takes a knob out of this for good. The totals read the result through
 * EachAbove.
 */
#include "engine/sound/AudioMixer.h"

#include "engine/content/AssetKind.h"
#include "engine/object/Fields.h"

#include <algorithm>
#include <cmath>

namespace engine {

FIELDS(MixerGroup, Asset, parent, volume, pitch, muffle)
FIELDS(MixerSnapshot::Setting, void, group, knob, value)
FIELDS(MixerSnapshot, Asset, settings)
FIELDS(AudioMixer::Exposed, void, name, group, knob)
FIELDS(AudioMixer, Asset, groups, exposed)
ASSET_KIND(MixerGroup, nullptr, ".mixergroup")
ASSET_KIND(MixerSnapshot, nullptr, ".snapshot")
ASSET_KIND(AudioMixer, nullptr, ".mixer")

namespace {

constexpr MixerKnob allKnobs[] = {MixerKnob::Volume, MixerKnob::Pitch, MixerKnob::Muffle};
constexpr int deepest = 16;     // longest chain of a group's parents; a longer one can only be a circle

/// Returns all mixers. The list is never destroyed, because some mixers live until the program ends.
std::vector<AudioMixer*>& All() {
    static auto& all = *new std::vector<AudioMixer*>;
    return all;
}

// Starts with the group itself, then climbs to the master. The limit ends the walk even if the
// parents form a circle.
template<class See>
void EachAbove(const MixerGroup* group, See see) {
    for (int depth = 0; group && depth < deepest; ++depth, group = group->parent.Get()) see(*group);
}

} // namespace

// 20 decibels less are a tenth of the amplitude: -20 gives 0.1, -40 gives 0.01. From -80 down it
// is exact silence instead of 0.0001.
float GainOfDecibels(float decibels) { return decibels > -80 ? std::pow(10.0f, decibels / 20) : 0.0f; }

float MixerGroup::Given(MixerKnob knob) const {
    return knob == MixerKnob::Volume ? volume : knob == MixerKnob::Pitch ? pitch : muffle;
}

float MixerGroup::Value(MixerKnob knob) const {
    const Knob& own = knobs[std::size_t(knob)];
    return own.isMoved ? own.value : Given(knob);
}

float MixerGroup::TotalGain() const {
    float gain = 1;
    EachAbove(this, [&](const MixerGroup& group) { gain *= GainOfDecibels(group.Value(MixerKnob::Volume)); });
    return gain;
}

float MixerGroup::TotalPitch() const {
    float total = 1;
    EachAbove(this, [&](const MixerGroup& group) { total *= group.Value(MixerKnob::Pitch); });
    return total;
}

float MixerGroup::TotalMuffle() const {
    float open = 1;
    // Multiplies what each group lets through, so that the total stays between 0 and 1: two groups
    // with 0.5 leave 0.5 * 0.5 = 0.25 open, which makes 0.75 muffled.
    EachAbove(this, [&](const MixerGroup& group) { open *= 1 - std::clamp(group.Value(MixerKnob::Muffle), 0.0f, 1.0f); });
    return 1 - open;
}

bool MixerGroup::IsWithin(std::string_view name) const {
    bool isFound = false;
    EachAbove(this, [&](const MixerGroup& group) { isFound |= group.Name() == name; });
    return isFound;
}

AudioMixer::AudioMixer() { All().push_back(this); }
AudioMixer::~AudioMixer() { std::erase(All(), this); }

bool AudioMixer::Set(std::string_view name, float value) {
    for (const Exposed& one : exposed) {
        if (one.name != name || !one.group) continue;
        MixerGroup::Knob& knob = one.group->knobs[std::size_t(one.knob)];
        knob.value = value;
        // Without `isMoved`, Value would go on returning the value from content; `isHeld` makes
        // Advance skip the knob, even in a fade that is under way.
        knob.isMoved = knob.isHeld = true;
        return true;
    }
    return false;
}

bool AudioMixer::Get(std::string_view name, float& value) const {
    for (const Exposed& one : exposed) {
        if (one.name != name || !one.group) continue;
        value = one.group->Value(one.knob);
        return true;
    }
    return false;
}

void AudioMixer::TransitionTo(const MixerSnapshot* snapshot, float seconds) {
    if (!snapshot) return;
    for (const Ref<MixerGroup>& group : groups) {
        if (!group) continue;
        for (const MixerKnob knob : allKnobs) {
            MixerGroup::Knob& own = group->knobs[std::size_t(knob)];
            // Starts from the present value, so that a fade begun in the middle of another does
            // not jump.
            own.from = group->Value(knob);
            own.target = group->Given(knob);
            // If a snapshot sets a knob twice, the last setting wins.
            for (const MixerSnapshot::Setting& setting : snapshot->settings)
                if (setting.group == group && setting.knob == knob) own.target = setting.value;
        }
    }
    transitionTime = 0;
    transitionLength = std::max(seconds, 0.0f);
    if (transitionLength == 0) Advance(0);
}

void AudioMixer::Advance(float seconds) {
    if (transitionLength < 0) return;
    transitionTime += seconds;
    const bool isThere = transitionTime >= transitionLength - 0.0001f;
    for (const Ref<MixerGroup>& group : groups) {
        if (!group) continue;
        for (MixerGroup::Knob& knob : group->knobs) {
            if (knob.isHeld) continue;
            // Arrival is tested first, so a length of 0 never reaches the division. From 0 to -20
            // decibels in 2 seconds, the value after 0.5 seconds is -5.
            knob.value = isThere ? knob.target : Lerp(knob.from, knob.target, transitionTime / transitionLength);
            knob.isMoved = true;
        }
    }
    if (isThere) transitionLength = -1;
}

void AudioMixer::AdvanceAll(float seconds) {
    for (AudioMixer* mixer : All()) mixer->Advance(seconds);
}

MixerGroup* AudioMixer::FindGroup(std::string_view name) const {
    for (const Ref<MixerGroup>& group : groups)
        if (group && group->Name() == name) return group.Get();
    return nullptr;
}

AudioMixer* AudioMixer::Of(const MixerGroup* group) {
    // Goes through the mixers in order of creation, so if several have the group, the oldest is
    // returned.
    for (AudioMixer* mixer : All())
        if (std::ranges::find(mixer->groups, group, &Ref<MixerGroup>::Get) != mixer->groups.end()) return mixer;
    return nullptr;
}

} // namespace engine
