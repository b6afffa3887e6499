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
/// Numbers move along curves, everything else jumps from key to key.
struct ClipTrack {
    enum class Target : std::uint8_t { Position, Angles, Scale, Active, Enabled, Field };

    struct Channel {
        int index;                      // 0 for x or red, 1 for y or green…
        Curve curve;
    };
    struct Step {
        float time;
        alignas(8) std::array<std::byte, 32> value;     // as it stands in the field
        std::string text;                               // in place of it, for texts
    };

    std::string object;                 // its path from the animated object; empty for that one itself
    Target target = Target::Field;
    const ClassInfo* component = nullptr;               // of a field
    const FieldType* type = nullptr;
    std::ptrdiff_t offset = 0;          // of the field within the component
    std::vector<Channel> channels;
    std::vector<Step> steps;            // by time

    /// What it changes below an animated object; parts of it are null when they are not there.
    struct Place {
        SceneObject* object = nullptr;
        Component* component = nullptr; // of a field
        void* field = nullptr;
    };
    Place FindBelow(SceneObject& animated) const;
};

/// The tracks as content writes them, a line each:
///
///     x: {0: 0, 0.5: 3, 1: 0}                         # of the animated object; also y, z, at, angle, angles, scale, active
///     Wing/Flap.angle: {0: 0, 0.4: [30, out], 1: 0}   # of one below it; this key is reached slowing down
///     Flash.SpriteRenderer.color.a: {0: 1, 0.3: 0, ease: in}      # a part of a field; all keys are reached speeding up
///     Flash.SpriteRenderer.sprite: {0: bang_0, 0.1: bang_1}
///
/// Ways to reach a key: linear (if none is named), ease, in, out, back (past it and back), windup (back first), step.
struct ClipTracks {
    std::vector<ClipTrack> list;

    void ReadFrom(const Data& data, FieldReader& reader);
};

/// Calls of methods on the components of the animated object, at most one argument each:
///
///     0.5: PlayWingFlipSound
///     1: {DeathEvent: 2.5}
///     1.2: [PanelsReady, {Blast: BIG}]
struct ClipEvents {
    struct Event {
        float time;
        std::string method;
        double number = 0;
        std::string text;
    };
    std::vector<Event> list;            // by time

    void ReadFrom(const Data& data, FieldReader& reader);
};

/// How something moves and changes for a while, and which methods are called meanwhile. Events alone are a clip too.
class AnimationClip final : public Asset {
public:
    float length = 0;                   // seconds; if content gives none, up to the last key or event
    bool loop = false;
    ClipTracks tracks;
    ClipEvents events;

    /// Where something jumps or is called, in the order in which it happens.
    struct Mark {
        float time;
        std::int32_t track;             // -1 for an event
        std::uint32_t index;            // of the step or event
    };
    const std::vector<Mark>& Marks() const { return marks; }

    /// Call it after changing the tracks or events of a clip made in code.
    void OnAfterDeserialize();

private:
    std::vector<Mark> marks;
};

} // namespace engine
