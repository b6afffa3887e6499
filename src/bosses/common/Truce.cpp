/*
 * Collects the blocks that Hold returns for the squad or for single pilots. Repeated calls add
 * more blocks, and one End drops them together.
 */
#include "bosses/common/Truce.h"

#include "flow/game/GameController.h"
#include "wingmen/Wingman.h"

namespace Vask {

void Truce::HoldFire() { taken.push_back(GameController::Instance()->Hold(Side::SQUAD, Freedom::FIRE)); }

void Truce::HoldSteering() { taken.push_back(GameController::Instance()->Hold(Side::SQUAD, Freedom::STEER)); }

void Truce::Protect(const std::vector<Wingman*>& squad) {
    for (Wingman* wingman : squad) taken.push_back(wingman->Hold(Freedom::BE_HURT));
}

} // namespace Vask
