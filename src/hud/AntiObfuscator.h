#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Makes those parts of the display pale that a player's aircraft flies behind.
class AntiObfuscator : public Component {
public:
    void ToggleDashObfuscator(bool /*isActive*/) {}
};

} // namespace Vask
