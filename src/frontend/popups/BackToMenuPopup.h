#pragma once

#include "frontend/popups/Popup.h"

namespace Vask {

/// Asks whether the player really wants to leave the level.
class BackToMenuPopup : public Popup {
public:
    /// Whether it waits for the answer.
    bool GetIsUpdating() const { return popupIsActive; }
};

} // namespace Vask
