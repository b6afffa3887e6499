#pragma once

#include "core/types/EngineTypes.h"
#include "engine/base/Static.h"

namespace Vask {

class Aircraft;

/// The players protect an aircraft, which enemies go for.
class Mission_Defense {
public:
    static inline engine::LevelStatic<Ref<Aircraft>> fosterling;     // none in other missions
};

} // namespace Vask
