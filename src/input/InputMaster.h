#pragma once

#include "engine/input/Pad.h"
#include "engine/object/Event.h"
#include "input/InputTypes.h"

#include <initializer_list>

namespace Vask {

/// What all players steer with.
class InputMaster {
public:
    /// Of the input that was used last. Touches and keys count alike, and this build knows no other.
    static InputType LastInputType() { return InputType::KEYBOARD; }
    static inline engine::Event<InputType> InputTypeChanged;

    /// One of these buttons, on any pad, in this frame.
    static bool WentDown(std::initializer_list<engine::PadControl> buttons);
};

} // namespace Vask
