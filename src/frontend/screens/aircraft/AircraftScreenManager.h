#pragma once

#include "core/types/CoreTypes.h"
#include "frontend/widgets/CanvasManager.h"

namespace Vask {

class MenuFormationInfo;

/// Where the pilots get their aircraft. So far it only puts theirs into the formation behind the menus.
class AircraftScreenManager : public CanvasManager {
public:
    static constexpr float AIRCRAFT_GRID_OFFSET = 4;        // units from one aircraft to the next

    Ref<SceneObject> m_AircraftSpawnAnchor;                 // the formation's cameras are its siblings
    std::vector<Ref<MenuFormationInfo>> m_FormationInfos;   // in the order of the pilots

    void InstantiateStartAircraft(CampaignFaction faction);

private:
    std::vector<Ref<SceneObject>> m_InitialAircraft;
};

} // namespace Vask
