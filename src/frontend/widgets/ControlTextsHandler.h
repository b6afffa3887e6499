#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Says which buttons of a pad do what.
class ControlTextsHandler : public Component {
public:
    void InitializeControlTexts() {}
};

} // namespace Vask
