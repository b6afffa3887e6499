#pragma once

#include "frontend/popups/Popup.h"

namespace Vask {

/// The options, from within a level.
class Popup_Options : public Popup {
public:
    void Close();
};

} // namespace Vask
