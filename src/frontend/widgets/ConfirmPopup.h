#pragma once

#include "core/types/InputTypes.h"
#include "frontend/widgets/MenuElement.h"
#include "input/menus/MenuStack.h"

namespace Vask {

/// A notice that keeps input from the screen below it until a button or a touch closes it.
class ConfirmPopup : public MenuElement {
public:
    bool disableTouchOut = false;

    void SetGamePadButton(GamePadButton button) { m_GamePadButton = button; }
    void UnblockInput();

    bool FadeIn(bool skipDelay = false, bool skipShownCheck = false, float duration = -1) override;
    void Tick() override;

private:
    MenuStack::Layer layer{this};       // open until the notice has faded away
    GamePadButton m_GamePadButton = GamePadButton::kButtonA;
};

} // namespace Vask
