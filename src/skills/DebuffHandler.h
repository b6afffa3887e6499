#pragma once

#include "core/UpdateBase.h"
#include "engine/base/Static.h"

namespace Vask {

/// What weakens a unit for a while.
class DebuffHandler : public UpdateBaseMono {
public:
    /// Whether several of a kind add up; they do in the campaign of the axis.
    static inline engine::Static<bool> s_MultipleDebuffHandling = false;
};

} // namespace Vask
