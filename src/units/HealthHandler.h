#pragma once

#include "core/UpdateBase.h"
#include "engine/base/BlockCount.h"

namespace Vask {

/// A unit's health.
class HealthHandler : public UpdateBaseMono {
public:
    /// Nothing hurts it while somebody asks for that.
    bool isImmortal() const { return immortality.Blocked(); }
    /// Adds a request, or takes one back.
    void SetImmortal(bool value);

private:
    engine::BlockCount immortality;
};

} // namespace Vask
