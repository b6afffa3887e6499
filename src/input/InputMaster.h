#pragma once

#include "core/Singleton.h"
#include "core/types/InputTypes.h"
#include "engine/input/Pad.h"
#include "input/pads/GamePadController.h"

#include <initializer_list>
#include <memory>

namespace Vask {

/// The root of all input. It lives for the whole run and keeps the pads up to date, before anybody asks for them.
class InputMaster : public Singleton<InputMaster> {
public:
    std::shared_ptr<GamePadController> gamePadController;

    /// Returns the kind of input for which screens show prompts. This is always KEYBOARD, whatever was set, because the game is
    /// played by touch, and prompts for touch are the same as for a keyboard.
    static InputType LastInputType();
    static void SetLastInputType(InputType newType);
    static inline engine::Event<InputType> InputTypeChanged;

    /// Whether one of these buttons went down on any pad in this frame.
    static bool WentDown(std::initializer_list<engine::PadControl> buttons);

    void OnCreate() override;
    void Tick() override;

protected:
    virtual InputType ShownInputType() const { return InputType::KEYBOARD; }

private:
    static inline engine::Static<InputType> lastInputType = InputType::GAMEPAD;
};

} // namespace Vask
