#pragma once

#include "core/InitializableBehaviour.h"

#include <string_view>

namespace Vask {

struct DropBag;

/// Decides what destroyed enemies leave behind.
class DropManager : public InitializableBehaviour<> {
public:
    /// Null for an id that nobody knows.
    const DropBag* GetSpecificDropBag(std::string_view /*id*/) const { return nullptr; }

protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
