#include "wingmen/Wingman.h"

#include "engine/object/Fields.h"
#include "skills/Pilot.h"
#include "units/ColliderHandler.h"
#include "units/HealthHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/Hindrance.h"

namespace Vask {

FIELDS(Wingman, Aircraft)

void Wingman::ReviveThisWingman(bool) {
    if (state == WingmanState::RESPAWNING) return;
    ResetDeadOrGone();
    healthHandler->ResetHealth(-1);
    colliderHandler->EnableAllColliders(false);
    state = WingmanState::ACTIVE;
}

} // namespace Vask
