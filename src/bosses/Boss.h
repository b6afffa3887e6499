#pragma once

#include "core/UpdateBase.h"
#include "engine/object/Event.h"

namespace Vask {

/// The last enemy of a level.
class Boss : public UpdateBaseMono {
public:
    int phaseCount = 0;
    engine::Event<int> onPhaseFinished;                     // with the number of the phase

    virtual float currentHealth() const { return 0; }
    virtual float maxHealth() const { return 0; }
};

} // namespace Vask
