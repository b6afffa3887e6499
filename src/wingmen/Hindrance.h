#pragma once

#include "core/ComponentTypes.h"
#include "wingmen/WingmanTypes.h"

namespace Vask {

/// A pilot's weakness, which the level switches on for a while.
class Hindrance : public Component {
public:
    HINDRANCE_TYPE type = HINDRANCE_TYPE::POISONED;
    bool active = false;
};

} // namespace Vask
