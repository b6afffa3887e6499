#pragma once

#include "frontend/popups/Popup.h"

namespace Vask {

class MenuClickButton;
class OptionsManager;

/// The options over a level. The OptionsManager on the same object has the list.
class Popup_Options : public Popup {
public:
    Ref<MenuClickButton> m_BackButton;

    Ref<OptionsManager> m_OptionsManager;

    /// Does nothing during a transition, or while the player is asked whether to keep a new resolution.
    void Close();

protected:
    void InitializeSpecificPopup() override;
    void OnBeginOpen() override;
    void OnFullyOpened() override;
    void OnBeginClose() override;
    void OnFullyClosed() override;
};

} // namespace Vask
