#pragma once

#include "frontend/popups/Popup.h"

namespace Vask {

class MenuClickButton;
class OptionsManager;

/// The options, from within a level. The OptionsManager stands on the same object.
class Popup_Options : public Popup {
public:
    Ref<MenuClickButton> m_BackButton;

    Ref<OptionsManager> m_OptionsManager;

    /// Does nothing during a transition or a question about the display.
    void Close();

protected:
    void InitializeSpecificPopup() override;
    void OnBeginOpen() override;
    void OnFullyOpened() override;
    void OnBeginClose() override;
    void OnFullyClosed() override;
};

} // namespace Vask
