#include "units/ActiveBattleParticipants.h"

#include "content/ResourceUtil.h"
#include "core/GameConstants.h"
#include "core/GlobalController.h"
#include "core/LevelLoadingHelper.h"
#include "database/AircraftData.h"
#include "database/Database.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "save/UserProfile.h"
#include "units/PlayerAircraft.h"
#include "world/BattleArea.h"

namespace Vask {

static CampaignFaction CurrentCampaign() { return UserProfile::Instance()->selectedProfile->currentCampaign->campaign; }

std::shared_ptr<Player> ActiveBattleParticipants::MakePlayer() {
    Ref settings = LevelLoadingHelper::Instance();
    const WINGMAN_NAME pilot = settings && settings->setSpecificPlayerWingman ? settings->specificPlayerWingmanName
                                                                              : GameConstants::GetFirstPlayerWingmanName(CurrentCampaign());
    const auto* saved = UserProfile::Instance()->GetWingmanSaveData(pilot);
    return std::make_shared<Player>(std::make_shared<PlayerInput>(PlayerInput::AnyUnusedPad), 1, pilot,
                                    saved ? saved->wingmanAircraftID : std::string(), nullptr);
}

AircraftData* ActiveBattleParticipants::ChooseAircraft(const Player& player) {
    if (auto* own = Database::FindItem<AircraftData>(player.aircraftGUID)) return own;
    AircraftData* last = nullptr;
    for (AircraftData* data : Database::FindItems<AircraftData>()) {
        if (!data) continue;
        if (std::ranges::count(data->selectableAsPlayerCampaignList, CurrentCampaign())) return data;
        if (data->upgradeData) last = data;
    }
    return last;
}

// Without a picture one can still fly.
static SceneObject* InstantiateAircraft(const AircraftData* data, SceneObject* parent) {
    const SceneObject* pattern = data ? ResourceUtil::LoadResourcePrefab(data->aircraftPrefabPath, DLC::BASE_GAME) : nullptr;
    if (pattern) return engine::Instantiate(pattern, parent);
    engine::LogError("There is no aircraft for the player: ", data ? data->aircraftPrefabPath : "no record fits");
    return SceneObject::Make("Player", parent);
}

PlayerAircraft* ActiveBattleParticipants::PreloadPlayer(int playerIndex, AircraftData* preview) {
    Ref global = GlobalController::Instance();
    std::shared_ptr<Player> player = global->players.at(std::size_t(playerIndex));
    if (!player) global->SetPlayer(player = MakePlayer(), playerIndex);

    selectedPlayerAircraft = preview ? preview : ChooseAircraft(*player);
    Ref area = BattleArea::Instance();
    SceneObject* object = InstantiateAircraft(selectedPlayerAircraft.Get(), area ? area->object : nullptr);
    object->tag = "Player";
    auto* aircraft = object->Add<PlayerAircraft>();
    aircraft->wingmanName = player->wingmanName;
    aircraft->player = player.get();
    player->aircraft = aircraft;
    activePlayers.push_back(aircraft);
    object->SetActive(false);           // until the level sends the players in
    return aircraft;
}

} // namespace Vask
