/*
 * Fills the main menu's map of aircraft, keyed by database ID, with hovering models under one
 * common holder. The routine first clears away what an earlier run left, then makes the aircraft
 * one after the other and lets a frame pass after each. Holder and map belong to
 * MainMenuController, so other code can reach a model as soon as it is entered.
 */
#include "flow/startup/MainMenuAircraft.h"

#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "database/DatabaseLoadingHelper.h"
#include "engine/base/Log.h"
#include "frontend/hub/MainMenuController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/RelativeMotions.h"
#include "units/aircraft/Aircraft.h"

namespace Vask {

static constexpr int menuLayer = 19;                                                    // only the menu's camera sees it
static constexpr char tooLarge[] = "9c236887-b7f3-48a0-9f1e-268127527278";              // the Vesper, shown smaller in the menu

static void LetHover(Aircraft& aircraft) {
    // The qualified name runs exactly this version, even if Aircraft overrides Initialize.
    aircraft.VaskModularUnit::Initialize();
    aircraft.timeRef = &VaskTime::generalUITimeInfo;
    aircraft.motionHandler->Initialize(&aircraft, 1, 1, std::nullopt, true, true, true);
    aircraft.motionHandler->RegisterBehaviour(std::make_shared<RandomHoverMotion>(&aircraft, 1));
}

SceneObject* InstantiateMenuAircraft(const DatabaseOrganizer::AbstractAircraftData& data, SceneObject* parent) {
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(data.AircraftPrefabPath);
    if (!pattern) {
        engine::LogError("There is no template ", data.AircraftPrefabPath, " for the aircraft ", data.AircraftName);
        return nullptr;
    }
    SceneObject* aircraft = engine::Instantiate(pattern, parent);
    aircraft->SetLayerOfAll(menuLayer);
    aircraft->SetLocalPosition(Vec3(0));
    aircraft->SetLocalScale(data.DatabaseID == tooLarge ? 0.85f : 1.0f);
    LetHover(*aircraft->GetOrAdd<Aircraft>());
    return aircraft;
}

Routine InstantiateMainMenuAircraft() {
    auto& instances = *MainMenuController::AircraftInstances;
    Ref<SceneObject>& holder = *MainMenuController::AircraftHolder;
    engine::Destroy(holder.Get());
    // The IDs have to go together with the old holder. Otherwise Contains would skip the aircraft
    // of the earlier run, and the new holder would lack them.
    instances.Clear();
    holder = SceneObject::Make("AircraftHolder");
    holder->SetPosition(VaskUtil::FarAway);
    engine::KeepAcrossScenes(holder.Get());

    // Copies the list, because it may be loaded again while this routine waits for the next frame.
    const auto all = DatabaseLoadingHelper::Instance()->Organizer().AbstractAircraftDataInfos;
    for (const DatabaseOrganizer::AbstractAircraftData& data : all) {
        // Of several records with the same ID, the first that yields an aircraft counts. A record
        // whose template is missing enters nothing, and the loop goes on. Skipped records cost no
        // frame: if 4 of 10 records get past this line, the loop waits 4 times.
        if (data.SelectableAsPlayerCampaignList.empty() || instances.Contains(data.DatabaseID)) continue;
        if (SceneObject* aircraft = InstantiateMenuAircraft(data, holder.Get())) instances[data.DatabaseID] = aircraft;
        co_await NextFrame();
    }
    co_await NextFrame();
}

} // namespace Vask
