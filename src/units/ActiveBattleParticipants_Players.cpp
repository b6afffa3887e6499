/*
 * Builds the aircraft of a player slot and leaves it switched off. PreloadPlayer takes the slot's
 * player or makes one, chooses an aircraft record and creates the object from the record's prefab.
 * Helpers then apply the record, connect player, input and aircraft, and add the outline and the
 * health ring. The record may be null all the way through, and the helpers have a fallback for
 * that. HandOver needs the motion and shooting handlers to exist, so it comes after the set-up.
 */
#include "units/ActiveBattleParticipants.h"

#include "content/ResourceUtil.h"
#include "core/GameConstants.h"
#include "core/GameController.h"
#include "core/GlobalController.h"
#include "core/LevelLoadingHelper.h"
#include "core/VaskUtil.h"
#include "database/AircraftData.h"
#include "database/Database.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "hud/PlayerAircraftInfoHUD.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/PlayerInputManager.h"
#include "motion/MotionHandler.h"
#include "motion/PlayerMotion.h"
#include "save/UserProfile.h"
#include "units/PlayerAircraft.h"
#include "weapons/ShootBehaviours.h"
#include "weapons/ShootingHandler.h"
#include "world/BattleArea.h"
#include "world/LayerManager.h"

namespace Vask {

static CampaignFaction CurrentCampaign() { return UserProfile::Instance()->selectedProfile->currentCampaign->campaign; }

std::shared_ptr<Player> ActiveBattleParticipants::MakePlayer() {
    Ref settings = LevelLoadingHelper::Instance();
    // The level's settings can dictate the pilot; otherwise the first pilot of the current
    // campaign flies.
    const WINGMAN_NAME pilot = settings && settings->setSpecificPlayerWingman ? settings->specificPlayerWingmanName
                                                                              : GameConstants::GetFirstPlayerWingmanName(CurrentCampaign());
    const auto* saved = UserProfile::Instance()->GetWingmanSaveData(pilot);
    return std::make_shared<Player>(std::make_shared<PlayerInput>(PlayerInput::AnyUnusedPad), 1, pilot,
                                    saved ? saved->wingmanAircraftID : std::string(), nullptr);
}

// Prefers the player's own aircraft, then the first record that the current campaign lets players
// select, then the last record with upgrade data. With A and B having upgrade data and C
// selectable, C is returned; without C it is B. Null if nothing fits.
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
    // Reached both without a record and with a prefab that does not load; the message tells which.
    // The caller gets an empty object, never null.
    engine::LogError("There is no aircraft for the player: ", data ? data->aircraftPrefabPath : "no record fits");
    return SceneObject::Make("Player", parent);
}

// Their player's record makes them what they are; without one they still fly.
static void SetUpAircraft(PlayerAircraft& aircraft, const AircraftData* data) {
    // Set before the early return, so that an aircraft without a record is still on the players'
    // side.
    aircraft.faction = FACTION::PLAYER;
    if (!data) return;
    aircraft.aircraftQualityLevel = UserProfile::Instance()->GetAircraftMaxQualityLevel(data->DBItemID);
    aircraft.Initialize({.faction = FACTION::PLAYER, .aircraftData = *data, .altitude = ALTITUDE_ENUM::HIGH, .dropScore = 1});
}

// Player and aircraft point at each other. The motion is shared between the player and the motion
// handler, while the shooting behaviour goes to its handler alone. Both get the same PlayerInput,
// so one device steers and fires.
static void HandOver(PlayerAircraft& aircraft, Player& player) {
    aircraft.player = &player;
    player.aircraft = &aircraft;
    player.playerMotion = std::make_shared<PlayerMotion>(&aircraft, player.input);
    aircraft.motionHandler->RegisterBehaviour(player.playerMotion);
    aircraft.shootingHandler->RegisterBehaviour(std::make_shared<PlayerShootingBehaviour>(&aircraft, player.input));
    Ref game = GameController::Instance();
    if (game && game->inputManager) game->inputManager->RegisterSinglePlayer(player);
}

// In the player's colour, so that everybody finds their own.
static void AddOutline(PlayerAircraft& aircraft, int playerIndex) {
    if (!aircraft.aircraftOutline) return;
    SceneObject* object = SceneObject::Make("Player_Outline", aircraft.object);
    object->SetLocalPosition({0, 0, aircraft.aircraftOutlineZ});
    auto* outline = object->Add<engine::SpriteRenderer>();
    outline->sprite = aircraft.aircraftOutline;
    outline->sortingOrder = aircraft.airraftOutlineSorting;
    outline->color = GameConstants::GetPlayerColor(playerIndex);
    aircraft.outlineRenderers.push_back(outline);
    aircraft.baseRenderer.Add(outline, outline->sortingOrder);
    // Sorted after the outline has joined the base renderer, so that the outline is included.
    LayerManager::Sort(&aircraft, LayerManager::GetSortingLayerForALtitude(aircraft.altitude), false);
}

// Shows the aircraft's health, and among several players whose it is.
static void AddHealthRing(PlayerAircraft& aircraft, int playerIndex) {
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab("Prefabs/HUD/PlayerRing", DLC::BASE_GAME);
    auto* ring = pattern ? engine::Instantiate(pattern, aircraft.object)->Get<PlayerAircraftInfoHUD>() : nullptr;
    // If the prefab is missing or has no PlayerAircraftInfoHUD, the aircraft goes without a
    // working ring.
    if (!ring) return;
    ring->SetupHighlight(aircraft, playerIndex);
    ring->SetupSorting(aircraft);
}

PlayerAircraft* ActiveBattleParticipants::PreloadPlayer(int playerIndex, AircraftData* preview) {
    Ref global = GlobalController::Instance();
    // The slot must exist: at() throws for an index outside the list. An existing slot may still
    // be empty, which the next line mends.
    std::shared_ptr<Player> player = global->players.at(std::size_t(playerIndex));
    if (!player) global->SetPlayer(player = MakePlayer(), playerIndex);

    // A preview leaves the player's stored aircraft ID alone, so a later call without one goes
    // back to the player's own aircraft.
    selectedPlayerAircraft = preview ? preview : ChooseAircraft(*player);
    Ref area = BattleArea::Instance();
    SceneObject* object = InstantiateAircraft(selectedPlayerAircraft.Get(), area ? area->object : nullptr);
    object->tag = "Player";
    auto* aircraft = object->Add<PlayerAircraft>();
    aircraft->wingmanName = player->wingmanName;
    SetUpAircraft(*aircraft, selectedPlayerAircraft.Get());
    HandOver(*aircraft, *player);
    AddOutline(*aircraft, playerIndex);
    AddHealthRing(*aircraft, playerIndex);
    // Has to follow the outline and the ring, since they are children and need the layer too.
    VaskUtil::SetLayerRecursively(object, "Gameplay");
    Register(aircraft, false);
    object->SetActive(false);           // until the level sends the players in
    return aircraft;
}

} // namespace Vask
