#pragma once

#include "units/Capabilities.h"

namespace Vask {

/// What an enemy aims at: always one living unit of the friendly side, whoever that is at the moment.
class FormationTarget : public engine::Living {
public:
    Ref<IHasHealthHandler> target;
};

} // namespace Vask
