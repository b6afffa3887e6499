#pragma once

#include "engine/base/Curve.h"
#include "engine/object/Asset.h"
#include "engine/object/Ref.h"

#include <array>
#include <cstddef>
#include <vector>

namespace engine {

class ClassInfo;
class Component;
class Data;
class FieldReader;
class SceneObject;
struct FieldType;

/// One thing that a clip changes: a part of an object's pose, whether it is active, or any field of a component.
/// Floats, vectors and colours move along curves; all other values, integers too, jump from key to key.
struct ClipTrack {
    enum class Target : std::uint8_t { Position, Angles, Scale, Active, Enabled, Field };

    struct Channel {
        int index;                      // 0 for x or red, 1 for y or green…
        Curve curve;
    };
    struct Step {
        float time;
        alignas(8) std::array<std::byte, 32> value;     // an object of the field's type
        std::string text;                               // the value of a text field, instead of `value`
    };

    std::string object;                 // path from the animated object; empty for the animated object itself
    Target target = Target::Field;
    const ClassInfo* component = nullptr;               // for `Enabled` and `Field`
    const FieldType* type = nullptr;    // of the value; null for position, angles and scale
    std::ptrdiff_t offset = 0;          // of the field within the component
    std::vector<Channel> channels;
    std::vector<Step> steps;            // sorted by time

    /// What the track changes for one particular animated object. Pointers are null if the track does not need them or finds nothing.
    struct Place {
        SceneObject* object = nullptr;
        Component* component = nullptr;
        void* field = nullptr;
    };
    Place FindBelow(SceneObject& animated) const;
};

/// The tracks as content writes them, a line each:
///
///     x: {0: 0, 0.5: 3, 1: 0}                         # of the animated object
///     Wing/Flap.angle: {0: 0, 0.4: [30, out], 1: 0}   # of the object Wing/Flap; slows down towards this key
///     Flash.SpriteRenderer.color.a: {0: 1, 0.3: 0, ease: in}      # a part of a field; speeds up towards every key
///     Flash.SpriteRenderer.sprite: {0: bang_0, 0.1: bang_1}
///
/// Besides x, a track can change y, z, at ([x, y]), angle (about z, in degrees), angles ([x, y, z]), scale and active.
/// Ways to reach a key: linear (if none is named), ease (slow at both ends), in (speeds up), out (slows down), back (goes too far
/// and returns), windup (first goes the wrong way), step (jumps).
struct ClipTracks {
    std::vector<ClipTrack> list;

    void ReadFrom(const Data& data, FieldReader& reader);
};

/// Calls of methods with at most one argument, on every enabled component of the animated object that has the method:
///
///     0.5: PlayWingFlipSound
///     1: {DeathEvent: 2.5}
///     1.2: [PanelsReady, {Blast: BIG}]
struct ClipEvents {
    struct Event {
        float time;
        std::string method;
        double number = 0;              // the argument, if it is a number or a bool
        std::string text;               // the argument, if it is a text
    };
    std::vector<Event> list;            // sorted by time

    void ReadFrom(const Data& data, FieldReader& reader);
};

/// An animation: how an object and those below it move and change for a while, and which methods are called meanwhile.
/// A clip may consist of events alone.
class AnimationClip final : public Asset {
public:
    float length = 0;                   // seconds; reaches at least to the last key or event
    bool loop = false;
    ClipTracks tracks;
    ClipEvents events;

    /// The time at which a track takes a step, or an event happens.
    struct Mark {
        float time;
        std::int32_t track;             // index of the track; -1 for an event
        std::uint32_t index;            // of the step or event
    };
    const std::vector<Mark>& Marks() const { return marks; }       // sorted by time

    /// Works out the marks and the length. Call it after changing the tracks or events of a clip made in code.
    void OnAfterDeserialize();

private:
    std::vector<Mark> marks;
};

} // namespace engine
