#include "frontend/screens/aircraft/AircraftScreenManager.h"

#include "database/DatabaseLoadingHelper.h"
#include "engine/object/Fields.h"
#include "flow/startup/MainMenuAircraft.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/hub/MenuAircraftFormationElement.h"

namespace Vask {

FIELDS(AircraftScreenManager, CanvasManager, m_AircraftSpawnAnchor, m_FormationInfos)

void AircraftScreenManager::InstantiateStartAircraft(CampaignFaction faction) {
    const std::span<const WINGMAN_NAME> pilots = MainMenuController::WingmanOrder(faction);
    if (pilots.empty()) return;
    // Each has one of their own: two may fly the same kind.
    for (const Ref<SceneObject>& aircraft : std::exchange(m_InitialAircraft, {})) engine::Destroy(aircraft.Get());

    Ref hub = MainMenuController::Instance();
    for (std::size_t i = 0; i < pilots.size(); ++i) {
        const Vec3 place(AIRCRAFT_GRID_OFFSET * float(i) - 100, 0, 10);
        const auto* kind = DatabaseLoadingHelper::Instance()->GetAbstractAircraftData(hub->GetAircraftIDByWingman(pilots[i]));
        if (SceneObject* aircraft = kind ? InstantiateMenuAircraft(*kind, m_AircraftSpawnAnchor.Get()) : nullptr) {
            aircraft->SetLocalPosition(place);
            m_InitialAircraft.push_back(aircraft);
        }
        m_FormationInfos[i]->SetWingmanName(pilots[i]);
        m_FormationInfos[i]->m_CameraObject->SetLocalPosition(place - Vec3(0, 0, 5));
    }
    hub->m_FormationPanel->ChangeFormation();
}

} // namespace Vask
