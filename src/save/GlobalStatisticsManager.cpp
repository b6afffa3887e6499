/*
 * Adds playtime to the statistics of the faction selected at that moment. Without a user or a
 * selected profile the seconds are dropped.
 */
#include "save/GlobalStatisticsManager.h"

#include "core/GlobalController.h"
#include "engine/object/Fields.h"
#include "save/UserProfile.h"

namespace Vask {

FIELDS(GlobalStatisticsManager, UpdateBaseMono)

void GlobalStatisticsManager::RegisterPlaytime(double seconds) {
    Ref user = UserProfile::Instance();
    if (user && user->selectedProfile) user->GetStatisticsData(GlobalController::Instance()->selectedFaction).TotalPlaytime += seconds;
}

} // namespace Vask
