#pragma once

#include "core/UpdateBase.h"
#include "engine/base/BlockCount.h"

namespace Vask {

/// Makes a unit roll aside when a shot comes close.
class DodgeAbility : public UpdateBaseMono {
public:
    void EnableDodging() { dodgingBlocked.Release(); }
    void DisableDoging() { dodgingBlocked.Add(); }
    bool MayDodge() const { return !dodgingBlocked.Blocked(); }

private:
    engine::BlockCount dodgingBlocked;
};

} // namespace Vask
