/*
 * Brings pilots into the formation and handles their death and return. WingmanDied frees the place
 * and appends the pilot to deadWingmen; RespawnWingman takes the first name from that queue and
 * hands it to SpawnWingman, which either revives a player or puts a computer pilot's existing
 * aircraft back into the level. The queue holds names, not aircraft, so the aircraft is looked up
 * again at each return.
 */
#include "wingmen/WingmanManager.h"

#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "engine/base/Log.h"
#include "flow/game/GameController.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSystem.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

// `fromBelow` is an index into the directions in Place and has to match their order.
static constexpr int atItsPlace = -1, fromBelow = 4;

// ---- joining the formation

Wingman* WingmanManager::SpawnWingman(WINGMAN_NAME wingmanName, int spawnPositionID, bool forced, bool setSpawnHp) {
    if (IsControllledByPlayer(wingmanName)) return forced ? RespawnPlayer(wingmanName) : nullptr;
    if (AllNpcPositionsOccupied() || GetWingman(wingmanName, false)) return nullptr;
    const auto found = std::ranges::find(allNPCWingmen, wingmanName, [](const auto& wingman) { return wingman->wingmanName; });
    if (found == allNPCWingmen.end()) {
        engine::LogError("ERROR: Could not spawn the wingman, there is no wingman in the Dictionary with the name ",
                         wingmanName);
        return nullptr;
    }
    Wingman* wingman = found->Get();
    Ref battleArea = BattleArea::Instance();
    if (battleArea && battleArea->Wingmen) wingman->object->SetParent(battleArea->Wingmen.Get(), engine::KeepWorld);
    wingman->SetNewAltitude(ALTITUDE::GetEnumFromAltitude(currentFormationAltitude), true, true);
    IntegrateWingmanInFormation(wingman, atItsPlace);
    // Has to follow the integration, because it looks up the wingman's place and anchor. The
    // result of the integration is not needed: without a place, the aircraft appears at the centre
    // of the battle area.
    Place(*wingman, spawnPositionID);

    if (setSpawnHp) {
        const float health = wingman->healthHandler->currentMaxHp * PilotSystem::healthModifier;
        wingman->healthHandler->SetSpawnHP(health, health);
    }
    wingman->shootingHandler->damageModifier *= PilotSystem::damageModifier;
    if (wingman->pilotClass) wingman->pilotClass->EnableSkills();
    wingman->object->SetActive(true);
    // Comes last, so that listeners meet an active aircraft with its skills enabled.
    if (Ref pilots = PilotSystem::Instance(); pilots && wingman->pilotClass) pilots->onPilotTookOff(wingman->pilotClass.Get());
    return wingman;
}

void WingmanManager::Place(Wingman& wingman, int spawnPositionID) const {
    static constexpr Vec2 directions[] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
    Vec3 position(0);
    if (spawnPositionID == atItsPlace) {
        Ref battleArea = BattleArea::Instance();
        if (GetWingmanID(&wingman) >= 0) position = wingman.anchor->Position();
        else if (battleArea) position = battleArea->object->Position();
    } else if (spawnPositionID >= 0 && std::size_t(spawnPositionID) < std::size(directions)) {
        Ref camera = CameraSystem::Instance();
        // The distance from the centre to a corner of the view, used for all eight directions. If
        // the corner is at (3, 4), it is 5: direction 0 gives (0, 5) and direction 1 about (3.54,
        // 3.54), both outside the view. Without a camera it is 0, and the aircraft appears at the
        // origin.
        const float distance = camera ? glm::length(Vec2(camera->gameCameraBounds.Max())) : 0;
        position = Vec3(VaskMath::Normalize(directions[spawnPositionID]) * distance, 0);
    }
    wingman.object->SetPosition(position);
}

// ---- dying

void WingmanManager::WingmanDied(Wingman* formerWingman) {
    // A pilot who is already waiting is not handled again, so one death cannot queue the name or
    // raise the event twice.
    if (std::ranges::count(deadWingmen, formerWingman->wingmanName)) return;
    // The place must be free before AdjustAnchors, which arranges the formation by the aircraft
    // that still fly there.
    FreePlace(formerWingman);
    formerWingman->scaleFactor = 1;
    AdjustAnchors();
    deadWingmen.push_back(formerWingman->wingmanName);
    formerWingman->object->SetParent(object, engine::KeepWorld);
    formerWingman->object->SetActive(false);
    onWingmanDied(formerWingman);
}

void WingmanManager::QueueForRespawn(WINGMAN_NAME wingmanName) { VaskUtil::AddUnique(deadWingmen, wingmanName); }

void WingmanManager::PlayerDied(PlayerAircraft* playerAircraft) { onWingmanDied(playerAircraft); }

// ---- coming back

Wingman* WingmanManager::RespawnPlayer(WINGMAN_NAME wingmanName) {
    PlayerAircraft* player = GetPlayerAircraft(wingmanName);
    if (!player || !player->alreadyDeadOrGone) return nullptr;
    Ref game = GameController::Instance();
    if (game && game->IsLastPlayerDying()) return nullptr;
    if (PlayerDeathHandler* dying = game ? game->GetDyingPlayer(player) : nullptr) dying->removeNow = true;
    player->OnReviveAircraft();
    return player;
}

Wingman* WingmanManager::RespawnWingman(Wingman* collectorWingman, bool showPicture) {
    if (deadWingmen.empty()) return nullptr;
    const WINGMAN_NAME pilot = deadWingmen.front();
    // The name leaves the queue before the attempt and is not put back if SpawnWingman returns
    // null.
    deadWingmen.erase(deadWingmen.begin());
    Wingman* wingman = SpawnWingman(pilot, fromBelow, true, false);
    if (wingman && showPicture && collectorWingman) collectorWingman->SpawnWingmanPowerUpDisplay(pilot);
    if (wingman) wingman->ReviveThisWingman(true);
    else engine::LogInfo("trying to respawn a dead wingman who is null");
    return wingman;
}

// Removes a pilot from the queue of the dead. Those who died earlier move to the end of the queue, in reverse order.
void WingmanManager::CleanUpDeadWingmen(WINGMAN_NAME wingmanName) {
    const auto found = std::ranges::find(deadWingmen, wingmanName);
    if (found == deadWingmen.end()) return;
    // Copied before the erase, which invalidates `found`. If the queue is A, B, C, D and C is
    // removed, this holds B, A; the erase leaves D, and the insertion makes it D, B, A. For the
    // first in the queue it is empty, and the others keep their order.
    const std::vector<WINGMAN_NAME> earlier(std::make_reverse_iterator(found), deadWingmen.rend());
    deadWingmen.erase(deadWingmen.begin(), found + 1);
    deadWingmen.insert(deadWingmen.end(), earlier.begin(), earlier.end());
    engine::LogInfo("Dead Wingman: ", deadWingmen.size());
}

} // namespace Vask
