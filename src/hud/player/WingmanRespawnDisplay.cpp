#include "hud/player/WingmanRespawnDisplay.h"

#include "engine/object/Fields.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

FIELDS(WingmanRespawnDisplay, Component)

bool WingmanRespawnDisplay::CheckForDeadWingmen() {
    Ref wingmen = WingmanManager::Instance();
    if (!wingmen) return false;
    const auto hasFled = [](const Wingman* wingman) { return wingman->IsDead && wingman->hindrance && wingman->hindrance->Is(HINDRANCE_TYPE::ACROPHOBIA); };
    return std::ssize(wingmen->DeadWingmen()) > std::ranges::count_if(wingmen->GetGoodGuys(true, false), hasFled);
}

} // namespace Vask
