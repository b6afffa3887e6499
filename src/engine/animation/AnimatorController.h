#pragma once

#include "engine/object/Asset.h"
#include "engine/object/Ref.h"

#include <vector>

namespace engine {

class AnimationClip;
class Data;
class FieldReader;

/// What an animator can do, and what leads from one to the other. As content writes it:
///
///     Idle: snake/idle                        # a clip; the first state is where it begins
///     Open:
///       clip: snake/open
///       speed: 2
///       then: Idle                            # at the clip's end; else it stays, or goes on if it loops
///       on:
///         ShutYourMouth: Shut                 # a trigger, or a bool that is true
///         not isHungry: Idle                  # a bool that is false
///         ClipIndex = 2: Spit                 # an integer
///     Shut: {clip: snake/shut, then: Idle}
///     any: {on: {Die: Dead}}                  # from wherever it is, but not into the state it is in already
///     Dead: snake/dead
class AnimatorStates {
public:
    struct Way {
        enum class When : std::uint8_t { Is, IsNot };
        std::int32_t parameter;         // the hash of its name
        When when;
        std::int32_t value;
        std::uint32_t target;           // index of a state
    };
    struct State {
        std::string name;
        std::int32_t hash = 0;          // of the name
        Ref<AnimationClip> clip;        // none has length 0
        float speed = 1;
        std::int32_t next = -1;         // index of the state after the clip's end
        std::vector<Way> ways;          // the first one that is open is taken
    };
    std::vector<State> list;            // the first is the entry state
    std::vector<Way> fromAny;           // after those of the state

    /// -1 when there is none.
    std::int32_t Find(std::int32_t hash) const;

    void ReadFrom(const Data& data, FieldReader& reader);
};

/// States that several animators share: a file with `states:`.
class AnimatorController final : public Asset {
public:
    AnimatorStates states;
};

} // namespace engine
