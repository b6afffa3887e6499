#pragma once

#include "core/InitializableBehaviour.h"

namespace Vask {

/// Decides what destroyed enemies leave behind.
class DropManager : public InitializableBehaviour<> {
protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
