#pragma once

#include "engine/object/Event.h"
#include "input/InputTypes.h"

namespace Vask {

/// What all players steer with.
class InputMaster {
public:
    /// Of the input that was used last. Touches and keys count alike, and this build knows no other.
    static InputType LastInputType() { return InputType::KEYBOARD; }
    static inline engine::Event<InputType> InputTypeChanged;
};

} // namespace Vask
