#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Numbers that rise from whoever is hit or healed.
class CombatInfoHandler : public Component {
public:
    void InitializeCombatInfo(bool /*showDamageInfo*/, bool /*showHealInfo*/, bool /*showPlayerInfo*/) {}
};

} // namespace Vask
