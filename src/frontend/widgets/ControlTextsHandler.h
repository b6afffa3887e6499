#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/InputTypes.h"

#include <string>
#include <vector>

namespace Vask {

/// Says which buttons of a pad do what.
class ControlTextsHandler : public Component {
public:
    /// Prompts that somebody keeps for later.
    struct ControlsButtonDataObject {
        std::vector<std::string> buttonStrings;
        std::vector<ButtonType> buttonTypes;
    };

    void InitializeControlTexts() {}
    /// So far it only knows whether there is something to show.
    void ShowRightButtons(bool show, const ControlsButtonDataObject& /*dataObject*/) { isShown = show; }
    bool WillBeShown() const { return isShown; }

private:
    bool isShown = false;
};

} // namespace Vask
