#include "wingmen/WingmanManager.h"

#include "core/GameConstants.h"
#include "core/GameController.h"
#include "core/GlobalController.h"
#include "core/VaskUtil.h"
#include "database/LevelData.h"
#include "engine/object/Fields.h"
#include "input/Player.h"
#include "units/PlayerAircraft.h"
#include "world/CameraSystem.h"

namespace Vask {

FIELDS(WingmanManager, UpdateBaseMono)

void WingmanManager::Initialize() {
    if (isInitialized) return;
    const std::vector<PlayerAircraft*> players = GetActivePlayerAircrafts();
    leader = players.empty() ? nullptr : players.front();
    for (std::size_t i = 0; i < places; ++i)
        wingmanAnchor[i] = SceneObject::Make(engine::ToText("Wingman Anchor ", i), leader ? leader->object : object);
    isInitialized = true;
}

// ---- the formation

int WingmanManager::IntegrateWingmanInFormation(Wingman* newWingman, int atPosition) {
    if (!newWingman) return -1;
    const int place = atPosition < 1 ? GameConstants::GetWingmanDefaultPosition(newWingman->wingmanName) : atPosition;
    if (place < 0 || place >= int(places) || activeWingmanAtPosition[std::size_t(place)]) return -1;
    activeWingmanAtPosition[std::size_t(place)] = newWingman;
    newWingman->anchor = wingmanAnchor[std::size_t(place)];
    return place;
}

void WingmanManager::DeregisterWingman(Wingman* formerWingman) {
    auto place = std::ranges::find(activeWingmanAtPosition, Ref<Wingman>(formerWingman));
    if (place != activeWingmanAtPosition.end()) *place = nullptr;
}

bool WingmanManager::AllNpcPositionsOccupied() const {
    return std::ranges::all_of(activeWingmanAtPosition, [](const Ref<Wingman>& wingman) { return bool(wingman); });
}

void WingmanManager::GiveLeadTo(Wingman* newLeader) {
    if (!newLeader || leader == newLeader) return;
    GameController::Instance()->ChangeLeader(dynamic_cast<PlayerAircraft*>(newLeader), leader.As<PlayerAircraft>().Get());
    leader = newLeader;
}

void WingmanManager::ExchangeLeader(Wingman* notThisWingman) {
    Ref game = GameController::Instance();
    const auto campaign = game->currentLevelData ? game->currentLevelData->campaignSide : CampaignFaction::ALLIES;
    const WINGMAN_NAME firstPilot = GameConstants::GetFirstPlayerWingmanName(campaign);
    PlayerAircraft* choice = nullptr;
    for (PlayerAircraft* player : GetActivePlayerAircrafts()) {
        if (player->alreadyDeadOrGone) continue;
        if (player->wingmanName == firstPilot && player != notThisWingman) return GiveLeadTo(player);
        if (!choice) choice = player;
    }
    GiveLeadTo(choice);
}

Wingman* WingmanManager::SpawnWingman(WINGMAN_NAME wingmanName, int, bool, bool) {
    const auto found = std::ranges::find_if(allNPCWingmen, [&](const Ref<Wingman>& wingman) { return wingman && wingman->wingmanName == wingmanName; });
    if (found == allNPCWingmen.end()) return nullptr;
    Wingman* wingman = found->Get();
    if (std::ranges::find(activeWingmanAtPosition, *found) != activeWingmanAtPosition.end() || IntegrateWingmanInFormation(wingman, -1) < 0) return nullptr;
    wingman->object->SetPosition(wingman->anchor->Position());
    wingman->object->SetActive(true);
    return wingman;
}

void WingmanManager::ChangeAltitude(ALTITUDE* newAltitude, float timeForChange, bool includeCamera, bool) {
    Ref camera = CameraSystem::Instance();
    if (includeCamera && camera) camera->ChangeGameCameraAltitude(newAltitude, timeForChange);
    onAltitudeChange(newAltitude);
}

// ---- who is there

Wingman* WingmanManager::GetWingman(WINGMAN_NAME name, bool includeDead) const {
    const std::vector<Wingman*> all = GetGoodGuys(includeDead, false);
    const auto found = std::ranges::find(all, name, &Wingman::wingmanName);
    return found == all.end() ? nullptr : *found;
}

std::vector<Player*> WingmanManager::GetActivePlayers() const {
    std::vector<Player*> active;
    for (const auto& player : GlobalController::Instance()->players)
        if (player) active.push_back(player.get());
    return active;
}

std::vector<PlayerAircraft*> WingmanManager::GetActivePlayerAircrafts() const {
    std::vector<PlayerAircraft*> aircraft;
    for (const Player* player : GetActivePlayers())
        if (player->aircraft) aircraft.push_back(player->aircraft.Get());
    return aircraft;
}

std::vector<PlayerAircraft*> WingmanManager::GetLivingPlayers() const {
    std::vector<PlayerAircraft*> living = GetActivePlayerAircrafts();
    std::erase_if(living, [](const PlayerAircraft* player) { return player->GetCurrentHealth() <= 0; });
    return living;
}

std::vector<Wingman*> WingmanManager::GetAllActiveWingmen(bool withPlayer) const {
    std::vector<Wingman*> active;
    for (const Ref<Wingman>& wingman : activeWingmanAtPosition)
        if (wingman && !wingman->isPlayer) active.push_back(wingman.Get());
    if (withPlayer && leader) active.push_back(leader.Get());
    return active;
}

std::vector<Wingman*> WingmanManager::GetGoodGuys(bool withDeadGuys, bool) const {
    std::vector<Wingman*> all;
    const auto add = [&](Wingman* wingman) {
        if (wingman && (withDeadGuys || !wingman->alreadyDeadOrGone)) VaskUtil::AddUnique(all, wingman);
    };
    for (const Ref<Wingman>& wingman : activeWingmanAtPosition) add(wingman.Get());
    for (PlayerAircraft* player : GetActivePlayerAircrafts()) add(player);
    return all;
}

} // namespace Vask
