#pragma once

#include "engine/object/Asset.h"
#include "engine/object/Ref.h"

#include <vector>

namespace engine {

class AnimationClip;
class Data;
class FieldReader;

/// The states of an animator, each with a clip, and the transitions between them. As content writes them:
///
///     Idle: snake/idle                        # a clip; animators begin in the first state
///     Open:
///       clip: snake/open
///       speed: 2
///       then: Idle                            # the next state after the clip's end; without `then`, the clip stops or loops
///       on:
///         ShutYourMouth: Shut                 # a trigger, or a bool that is true
///         not isHungry: Idle                  # a bool that is false
///         ClipIndex = 2: Spit                 # an integer
///     Shut: {clip: snake/shut, then: Idle}
///     any: {on: {Die: Dead}}                  # from every state except the target itself
///     Dead: snake/dead
class AnimatorStates {
public:
    /// A transition to `target`, possible while the parameter is (or is not) `value`.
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
        Ref<AnimationClip> clip;        // null: the state has length 0
        float speed = 1;
        std::int32_t next = -1;         // index of the state after the clip's end; -1: none
        std::vector<Way> ways;          // transitions; the first whose condition is met is taken
    };
    std::vector<State> list;            // animators begin in the first
    std::vector<Way> fromAny;           // transitions from every state, tried after the state's own

    /// Returns the index of a state, or -1.
    std::int32_t Find(std::int32_t hash) const;

    void ReadFrom(const Data& data, FieldReader& reader);
};

/// States that several animators share: a file with `states:`.
class AnimatorController final : public Asset {
public:
    AnimatorStates states;
};

} // namespace engine
