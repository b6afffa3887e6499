#pragma once

#include "core/update/UpdateManager.h"
#include "database/levels/SpawnUnitData.h"
#include "database/units/AircraftData.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/UserProfile.h"
#include "support/game/BattleTest.h"
#include "support/game/PlainPlanes.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "world/camera/CameraSystem.h"

/// A BattleTest without players, for tests that look at single units. Its enemies are the unarmed planes of PlainPlanes.h.
class Sky : public BattleTest {
protected:
    Sky() {
        using namespace Vask;
        OpenWithoutPlayers(&MakePlanePlain);
        game = Game();
        global = GlobalController::Instance().Get();
        user = UserProfile::Instance().Get();
        camera = CameraSystem::Instance().Get();
        updates = UpdateManager::Instance().Get();
        pool = AircraftPool::Instance().Get();
        formations = FormationPreloader::Instance().Get();
    }

    /// Puts a formation into play. Each text is a row with an x for every aircraft, the first row ahead.
    Vask::FormationManager* Launch(const std::vector<std::string>& rows) {
        auto* formation = formations->GenerateFormation(MakeSpawn(rows));
        formations->ActivateFormation(formation, true);
        return formation;
    }

    Vask::GameController* game = nullptr;
    Vask::GlobalController* global = nullptr;
    Vask::UserProfile* user = nullptr;
    Vask::CameraSystem* camera = nullptr;
    Vask::UpdateManager* updates = nullptr;
    Vask::AircraftPool* pool = nullptr;
    Vask::FormationPreloader* formations = nullptr;
};
