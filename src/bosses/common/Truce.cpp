#include "bosses/common/Truce.h"

#include "flow/game/GameController.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"

#include <utility>

namespace Vask {

void Truce::HoldFire() {
    ++shootingBlocks;
    GameController::Instance()->BlockWingmanShooting();
}

void Truce::Protect(const std::vector<Wingman*>& squad) {
    for (Wingman* wingman : squad) {
        wingman->healthHandler->SetImmortal(true);
        isProtected.emplace_back(wingman);
    }
}

void Truce::End() {
    for (; shootingBlocks > 0; --shootingBlocks) GameController::Instance()->UnBlockWingmanShooting();
    for (const Ref<Wingman>& wingman : std::exchange(isProtected, {}))
        if (wingman) wingman->healthHandler->SetImmortal(false);
}

} // namespace Vask
