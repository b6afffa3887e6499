// Reads the tracks and events of clips from content.

#include "engine/animation/AnimationClip.h"

#include "engine/base/Text.h"
#include "engine/content/DataAccess.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

#include <algorithm>

namespace engine {

namespace {

using Target = ClipTrack::Target;

/// A track's name for a part of an object's pose, or for whether the object is active.
struct PoseWord {
    std::string_view name;
    Target target;
    int channel;                    // 0 for x, 1 for y, 2 for z, -1 for all
};
constexpr PoseWord poseWords[] = {
    {"x", Target::Position, 0},     {"y", Target::Position, 1},     {"z", Target::Position, 2},
    {"at", Target::Position, -1},   {"angle", Target::Angles, 2},   {"angles", Target::Angles, -1},
    {"scale", Target::Scale, -1},   {"active", Target::Active, -1},
};

/// How a value gets from one key to the next: its speed at the start and at the end, where 1 is that of a straight line.
struct Easing {
    std::string_view name;
    float start, end;
};
// "linear" must stay first, because `ReadKeys` and `ReadEasing` fall back on `easings[0]`.
// Infinity marks a jump and is not a speed.
constexpr Easing easings[] = {
    {"linear", 1, 1}, {"ease", 0, 0}, {"in", 0, 2}, {"out", 2, 0}, {"back", 4.7f, 0}, {"windup", 0, 4.7f},
    {"step", Infinity, Infinity},
};

template<class List>
auto Named(const List& list, std::string_view name) -> decltype(&list[0]) {
    for (const auto& one : list)
        if (one.name == name) return &one;
    return nullptr;
}

// "Arm.Image.color.a" gives four parts. A text without a dot, even an empty one, gives one part,
// so the result always has a `back()`.
std::vector<std::string_view> Split(std::string_view text) {
    std::vector<std::string_view> parts;
    for (std::size_t dot; (dot = text.find('.')) != text.npos; text.remove_prefix(dot + 1))
        parts.push_back(text.substr(0, dot));
    parts.push_back(text);
    return parts;
}

/// Returns the seconds that a key stands for. Reports any other text and returns -1.
float TimeOf(const Data& value, std::string_view key, FieldReader& reader) {
    const Data time = NumberFromText(key);
    // NaN fails these comparisons too. Since negative times are refused here, -1 cannot be
    // mistaken for a time.
    if (time.IsNumber() && time.Float() >= 0 && time.Float() < Infinity) return time.Float();
    reader.Report(value, ToText("a time in seconds is expected, not \"", key, "\""));
    return -1;
}

// Fills one track. `ReadName` must come first, because it sets the type, the offset and the number
// of channels by which `ReadKeys` reads the values.
class TrackReader {
public:
    TrackReader(ClipTrack& track, FieldReader& reader) : track(track), reader(reader) {}

    /// Finds out what a track's name refers to. Reports an unknown name and returns false.
    bool ReadName(std::string_view name, const Data& place) {
        const std::vector<std::string_view> parts = Split(name);
        // The component may be the first part, or the second after an object's path, and at least
        // one part must follow it as the field. If Image is a component and Arm is not,
        // "Arm.Image.color.a" is found with `i` = 1: the object is "Arm", and `ReadField` gets
        // "color" and "a".
        for (std::size_t i = 0; i < 2 && i + 1 < parts.size(); ++i) {
            const ClassInfo* type = ClassInfo::Find(parts[i]);
            if (!type || !type->Is(ClassInfo::Of<Component>())) continue;
            track.component = type;
            if (i > 0) track.object = parts[0];
            return ReadField(std::span(parts).subspan(i + 1), place);
        }
        const PoseWord* word = parts.size() <= 2 ? Named(poseWords, parts.back()) : nullptr;
        if (!word) {
            reader.Report(place, ToText("\"", name, "\" cannot be animated; possible are x, y, z, at, angle, angles, scale, active and "
                                        "Component.field, for a child with its path and a dot in front"));
            return false;
        }
        if (parts.size() == 2) track.object = parts[0];
        track.target = word->target;
        single = word->channel;
        count = single >= 0 ? 1 : 3;
        // The other pose words leave the type null, which later tells them from fields. With a
        // type but without `moves`, the keys of "active" are read as steps.
        if (track.target == Target::Active) track.type = &FieldTypeOf<bool>();
        return true;
    }

    void ReadKeys(const Data& data) {
        if (!data.IsMap()) return reader.Report(data, "keys are expected, {time: value, …}");
        const Easing* common = &easings[0];
        // Looked up before the loop, so that it applies to all keys wherever it stands in the map.
        // A key's own easing takes precedence.
        if (const Data* name = data.Find("ease")) common = ReadEasing(*name);
        for (const auto& [key, value] : data.Members()) {
            if (key == "ease") continue;
            const float time = TimeOf(value, key.Text(), reader);
            if (time < 0) continue;
            if (track.type && !moves) ReadStep(time, value);
            else ReadKey(time, value, common);
        }
        // The content may list its keys in any order. Keys of the same time, such as "1" and
        // "1.0", keep theirs.
        if (track.type && !moves)
            std::stable_sort(track.steps.begin(), track.steps.end(), [](auto& a, auto& b) { return a.time < b.time; });
        else
            MakeCurves();
    }

private:
    struct Key {
        float time;
        Vec4 value;
        const Easing* easing;
    };

    bool ReadField(std::span<const std::string_view> names, const Data& place) {
        if (names.size() == 1 && names[0] == "enabled") {
            track.target = Target::Enabled;
            track.type = &FieldTypeOf<bool>();
            return true;
        }
        const ClassInfo* owner = track.component;
        // Each round goes one record deeper and adds the field's offset. Any other type ends the
        // walk, and names that are left over, such as "a" in "color.a", go to `SetKind`.
        // `ReadName` passes at least one name, so `track.type` is set after the loop.
        while (owner && !names.empty()) {
            const ClassInfo::Found found = owner->FindField(names[0]);
            if (!found) {
                std::vector<std::string_view> known;
                owner->EachField([&](const Field& field, std::ptrdiff_t) { known.push_back(field.name); });
                reader.Report(place, ToText(owner->name, " has no field \"", names[0], "\"", Suggest(names[0], known)));
                return false;
            }
            track.type = found.field->type;
            track.offset += found.offset;
            names = names.subspan(1);
            owner = track.type->kind == FieldKind::Record ? &track.type->record() : nullptr;
        }
        if (SetKind(names)) return true;
        reader.Report(place, "no clip can change this kind of field");
        return false;
    }

    /// Finds out whether the field follows a curve or jumps, and which part of it is meant. Returns false if no clip can change it.
    bool SetKind(std::span<const std::string_view> part) {
        switch (track.type->kind) {
            case FieldKind::Float: count = 1; break;
            case FieldKind::Vec2: count = 2; break;
            case FieldKind::Vec3: count = 3; break;
            case FieldKind::Vec4:
            case FieldKind::Color: count = 4; break;
            case FieldKind::MinMaxCurve:
                track.offset += offsetof(MinMaxCurve, max);     // a MinMaxCurve that is a constant has its value there
                count = 1;
                break;
            case FieldKind::String:
            case FieldKind::AssetReference: return part.empty();
            // `ReadStep` reads the value straight into the bytes of a step, so the type must be
            // plain and fit in there.
            default: return part.empty() && track.type->isPlain && track.type->size <= sizeof(ClipTrack::Step::value);
        }
        moves = true;
        if (part.empty()) return true;
        const std::string_view letters = track.type->kind == FieldKind::Color ? "rgba" : "xyzw";
        const std::size_t letter = part.size() == 1 && part[0].size() == 1 ? letters.find(part[0]) : letters.npos;
        // `npos` is larger than the count and fails here too. "z" of a Vec2 has index 2 and is
        // refused; "a" of a color has index 3, below 4, and becomes the single channel. A lone
        // number has no parts, though "x" would pass as index 0.
        if (letter >= std::size_t(count) || count == 1) return false;
        single = int(letter);
        count = 1;
        return true;
    }

    const Easing* ReadEasing(const Data& name) {
        if (const Easing* found = Named(easings, name.Text())) return found;
        std::string all;
        for (const Easing& one : easings) all += ToText(all.empty() ? "" : ", ", one.name);
        reader.Report(name, ToText("there is no easing \"", name.Text(), "\"; possible are ", all));
        return &easings[0];
    }

    void ReadStep(float time, const Data& value) {
        ClipTrack::Step& step = track.steps.emplace_back();
        step.time = time;
        if (track.type->kind == FieldKind::String) return reader.ReadValue(value, *track.type, &step.text);
        if (track.type->clear) track.type->clear(step.value.data());
        reader.ReadValue(value, *track.type, step.value.data());
    }

    void ReadKey(float time, const Data& value, const Easing* easing) {
        Key key{time, Vec4(0), easing};
        // The last item may name the easing: [3, 4, out] is the place [3, 4], and [5, out] is the
        // plain number 5, which is why a rest of one item is taken out of its list.
        if (value.IsList() && value.Count() > 1 && Named(easings, value.Items().back().Text())) {
            key.easing = ReadEasing(value.Items().back());
            Data rest = value;
            rest.Items().pop_back();
            ReadNumbers(rest.Count() == 1 ? rest.Items()[0] : rest, key.value);
        } else {
            ReadNumbers(value, key.value);
        }
        keys.push_back(key);
    }

    void ReadNumbers(const Data& value, Vec4& numbers) {
        if (count > 1 && track.type) return reader.ReadValue(value, *track.type, &numbers);
        // One number fills all channels, so a scale of 2 means (2, 2, 2), and `MakeCurves` finds
        // the value of a single channel at index 0.
        if (value.IsNumber() && (count == 1 || track.target == Target::Scale)) return void(numbers = Vec4(value.Float()));
        const bool isPlace = count == 3 && value.IsList() && (value.Count() == 2 || value.Count() == 3);
        for (std::size_t i = 0; isPlace && i < value.Count(); ++i) {
            if (!value.Items()[i].IsNumber()) return reader.Report(value, "numbers are expected");
            numbers[int(i)] = value.Items()[i].Float();
            // One key with three numbers is enough to give z a curve; z is then 0 in keys with
            // only two.
            given = std::max(given, int(i) + 1);
        }
        if (!isPlace) reader.Report(value, count == 1 ? "a number is expected" : "two or three numbers are expected, [x, y]");
    }

    void MakeCurves() {
        std::stable_sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
        // Positions and scales of two numbers leave z as it is.
        if (!track.type && count == 3 && given > 0) count = given;
        for (int channel = 0; channel < count; ++channel) {
            std::vector<CurveKey> curve;
            for (const Key& key : keys) {
                CurveKey next{key.time, key.value[channel], 0, 0};
                // Keys at the same time get no slope, because their distance of 0 would be the
                // divisor.
                if (!curve.empty() && next.time > curve.back().time) {
                    // The easing of the later key shapes the way to it, so the first key's easing
                    // has no effect. From 0 at 0 s to 10 at 2 s the slope is 5; "in" then leaves
                    // with 0 * 5 = 0 and arrives with 2 * 5 = 10.
                    const float slope = (next.value - curve.back().value) / (next.time - curve.back().time);
                    // Tested before any multiplication, because Infinity times a slope of 0 is not
                    // a number.
                    const bool jumps = key.easing->start == Infinity;
                    curve.back().outTangent = jumps ? Infinity : key.easing->start * slope;
                    next.inTangent = jumps ? Infinity : key.easing->end * slope;
                }
                curve.push_back(next);
            }
            // A single channel is read at index 0 but stored under its own index: "y" has one
            // curve, for channel 1.
            track.channels.push_back({single >= 0 ? single : channel, Curve(std::move(curve))});
        }
    }

    ClipTrack& track;
    FieldReader& reader;
    std::vector<Key> keys;
    int count = 1;              // of channels that change
    int single = -1;            // the index of the only channel that changes; -1: all do
    int given = 0;              // how many numbers the longest key has, such as 2 for [x, y]
    bool moves = false;         // true for a field that follows curves
};

/// Returns whether any class of components has a method of this name.
bool IsMethod(std::string_view name) {
    for (const ClassInfo* type : ClassInfo::All())
        if (type->FindMethod(name)) return true;
    return false;
}

// A text is one call without an argument, and a map has one call for each method, with its
// argument. A list may mix these forms; its items are read by recursion and share the same time.
void ReadCalls(const Data& data, float time, std::vector<ClipEvents::Event>& list, FieldReader& reader) {
    auto add = [&](std::string_view method, const Data& argument) {
        // The search goes through the classes one by one, so it is left to readers that check the
        // content. The call is added either way.
        if (reader.IsChecking() && !IsMethod(method))
            reader.Report(data, ToText("no component has a method \"", method, "\""));
        const double number = argument.GetKind() == Data::Kind::Bool ? argument.Bool() : argument.Number();
        list.push_back({time, std::string(method), number, argument.Text()});
    };
    if (data.IsText()) return add(data.Text(), {});
    if (data.IsList())
        for (const Data& one : data) ReadCalls(one, time, list, reader);
    else if (data.Count() > 0)
        for (const auto& [method, argument] : data.Members()) add(method.Text(), argument);
    else
        reader.Report(data, "the name of a method is expected");
}

} // namespace

// An unknown name drops its track, and the other tracks are still read.
void ClipTracks::ReadFrom(const Data& data, FieldReader& reader) {
    for (const auto& [name, keys] : data.Members()) {
        ClipTrack track;
        TrackReader trackReader(track, reader);
        if (!trackReader.ReadName(name.Text(), keys)) continue;
        trackReader.ReadKeys(keys);
        list.push_back(std::move(track));
    }
}

void ClipEvents::ReadFrom(const Data& data, FieldReader& reader) {
    for (const auto& [key, calls] : data.Members())
        if (const float time = TimeOf(calls, key.Text(), reader); time >= 0) ReadCalls(calls, time, list, reader);
    // Calls of the same time keep the order in which they are written.
    std::stable_sort(list.begin(), list.end(), [](const Event& a, const Event& b) { return a.time < b.time; });
}

} // namespace engine
