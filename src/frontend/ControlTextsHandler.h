#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

/// Says which buttons of a pad do what.
class ControlTextsHandler : public Component {
public:
    void InitializeControlTexts() {}
};

} // namespace Vask
