#pragma once

#include "core/UpdateBase.h"

namespace Vask {

class VaskTimeInformation;

/// A unit that flies.
class Aircraft : public UpdateBaseMono {
public:
    Aircraft();

    VaskTimeInformation* timeRef;       // the clock it lives by
};

} // namespace Vask
