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

    /// Which prompts screens show. Players touch, and keys have the same prompts: it stays KEYBOARD whatever is stored.
    static InputType LastInputType();
    static void SetLastInputType(InputType newType);
    static inline engine::Event<InputType> InputTypeChanged;

    /// One of these buttons, on any pad, in this frame.
    static bool WentDown(std::initializer_list<engine::PadControl> buttons);

    void OnCreate() override;
    void Tick() override;

protected:
    virtual InputType ShownInputType() const { return InputType::KEYBOARD; }

private:
    static inline engine::Static<InputType> lastInputType = InputType::GAMEPAD;
};

} // namespace Vask
