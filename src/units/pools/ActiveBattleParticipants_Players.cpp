/*
 * Builds the aircraft of a player and leaves it inactive until the level needs it. PreloadPlayer
 * takes the player from the global controller or makes one, picks the aircraft record, creates and
 * initializes the object, and then adds controls, outline and health ring. Only then does the
 * aircraft join the battle through Register. The chosen record stays in selectedPlayerAircraft,
 * and the player and the aircraft point to each other.
 */
#include "units/pools/ActiveBattleParticipants.h"

#include "audio/SoundFxHandler.h"
#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "core/types/GameConstants.h"
#include "database/Database.h"
#include "database/units/AircraftData.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "hud/AntiObfuscator.h"
#include "hud/player/PlayerAircraftInfoHUD.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/PlayerInputManager.h"
#include "motion/MotionHandler.h"
#include "motion/motions/PlayerMotion.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/SkillTrial.h"
#include "units/aircraft/PlayerAircraft.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

// The pilot set in the loading helper goes before the first pilot of the current campaign. The
// aircraft comes from what the profile holds for that pilot, so a user profile must exist by now.
std::shared_ptr<Player> ActiveBattleParticipants::MakePlayer() {
    Ref settings = LevelLoadingHelper::Instance();
    const WINGMAN_NAME pilot = settings && settings->setSpecificPlayerWingman ? settings->specificPlayerWingmanName
                                                                              : GameConstants::GetFirstPlayerWingmanName(CurrentCampaign());
    return std::make_shared<Player>(std::make_shared<PlayerInput>(PlayerInput::AnyUnusedPad), 1, pilot,
                                    UserProfile::Instance()->GetAircraftOf(pilot), nullptr);
}

// Tries the player's own aircraft, then the first record that is selectable in this campaign, then
// the last record with upgrade data. If A and C have upgrade data and no record is selectable, C
// is returned; if B between them is selectable, B is returned at once. The result is null if
// nothing fits.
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

// Makes the object of a player's aircraft. Without a template it cannot be seen, but it can still fly.
static SceneObject* InstantiateAircraft(const AircraftData& data, SceneObject* parent) {
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(data.aircraftPrefabPath, DLC::BASE_GAME);
    if (!pattern) engine::LogError("There is no aircraft for the player at \"", data.aircraftPrefabPath, "\"");
    SceneObject* made = pattern ? engine::Instantiate(pattern, parent) : SceneObject::Make("Player", parent);
    if (pattern) made->name = pattern->name;
    return made;
}

void ActiveBattleParticipants::LoadEngineSounds(EngineType engines) {
    // EngineType and SoundGroup use the same names.
    SoundGroup group{};
    // The value is matched by name, not by number. An engine type without a sound group of the
    // same name loads nothing.
    Ref sounds = SoundFxHandler::Instance();
    if (sounds && engine::FromName(engine::NameOf(engines), group)) Start(sounds->LoadSoundGroup(group, false));
}

// Lets the player steer the aircraft and fire.
static void GiveControls(PlayerAircraft& aircraft, Player& player) {
    // The player keeps a share of the motion, while the motion handler runs it. Steering and
    // firing read the same input object.
    player.playerMotion = std::make_shared<PlayerMotion>(&aircraft, player.input);
    aircraft.motionHandler->RegisterBehaviour(player.playerMotion);
    aircraft.shootingHandler->RegisterBehaviour(std::make_shared<PlayerShootingBehaviour>(&aircraft, player.input));
    aircraft.AddDodgeAbility(0, true);
}

// Adds an outline in the player's colour, and a ring that shows the aircraft's health.
static void ShowWhoseItIs(PlayerAircraft& aircraft, int playerIndex) {
    if (auto* outline = aircraft.MakeOutline("Player_Outline", GameConstants::GetPlayerColor(playerIndex))) {
        aircraft.outlineRenderers.push_back(outline);
        aircraft.baseRenderer.Add(outline, outline->sortingOrder);
        // Widens the range of sorting orders to include the outline: a range of 2 to 5 with an
        // outline at 1 becomes 1 to 5.
        aircraft.TopOrder = std::max(aircraft.TopOrder, outline->sortingOrder);
        aircraft.BottomOrder = std::min(aircraft.BottomOrder, outline->sortingOrder);
    }
    // Sorting comes after the outline has joined baseRenderer, so that the outline is part of what
    // gets sorted.
    LayerManager::Sort(&aircraft, LayerManager::GetSortingLayerForALtitude(aircraft.altitude), false);

    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab("Prefabs/HUD/PlayerRing", DLC::BASE_GAME);
    // Without the template there is no ring, and the aircraft works without it.
    aircraft.playerHud = pattern ? engine::Instantiate(pattern, aircraft.object)->Get<PlayerAircraftInfoHUD>() : nullptr;
    if (aircraft.playerHud) {
        aircraft.playerHud->SetupHighlight(aircraft, playerIndex);
        aircraft.playerHud->SetupSorting(aircraft);
        for (engine::Renderer* part : aircraft.playerHud->GetHighlightRenderers()) aircraft.temporaryRenderer.Add(part, part->sortingOrder);
    }
    aircraft.SetHighlightVisibility(true, true);
}

PlayerAircraft* ActiveBattleParticipants::PreloadPlayer(int playerIndex, AircraftData* preview) {
    Ref global = GlobalController::Instance();
    // An index outside the list of players throws here, before anything has been made.
    std::shared_ptr<Player> player = global->players.at(std::size_t(playerIndex));
    if (!player) global->SetPlayer(player = MakePlayer(), playerIndex);
    Ref settings = LevelLoadingHelper::Instance();
    // The preview from the loading helper wins over the argument. The newest aircraft of the skill
    // trial comes next, for the first player only, and ChooseAircraft is asked last.
    if (settings && settings->playerPreviewAircraft) preview = settings->playerPreviewAircraft.Get();
    if (!preview && playerIndex == 0) preview = SkillTrial::current->NewestAircraft();
    selectedPlayerAircraft = preview ? preview : ChooseAircraft(*player);
    // It is static so that references to it stay valid after this method returns. In that case
    // selectedPlayerAircraft remains null.
    static const AircraftData plain;        // so that players can fly even without any record
    const AircraftData& data = selectedPlayerAircraft ? *selectedPlayerAircraft : plain;

    Ref area = BattleArea::Instance();
    SceneObject* object = InstantiateAircraft(data, area ? area->object : nullptr);
    object->tag = "Player";
    auto* aircraft = object->Add<PlayerAircraft>();
    aircraft->wingmanName = player->wingmanName;
    aircraft->player = player.get();
    player->aircraft = aircraft;
    // The quality is looked up for the record that is really flown, which may be a preview and not
    // the player's own aircraft.
    aircraft->aircraftQualityLevel = SkillTrial::current->AircraftQuality(UserProfile::Instance()->GetAircraftMaxQualityLevel(data.DBItemID));
    aircraft->Initialize({.faction = FACTION::PLAYER, .aircraftData = data, .dropScore = 1});
    GiveControls(*aircraft, *player);
    ShowWhoseItIs(*aircraft, playerIndex);
    // Runs after the ring has been attached, so that this child object gets the layer, too.
    VaskUtil::SetLayerRecursively(object, "Gameplay");
    // Needs the faction given to Initialize, because Register puts the aircraft into activePlayers
    // only on the players' side.
    Register(aircraft, false);
    if (Ref wingmen = WingmanManager::Instance()) wingmen->GenerateGhostAircraft(data, *aircraft);
    LoadEngineSounds(data.engineType);
    object->SetActive(false);           // until the level sends the players in
    // The game controller and its parts are optional here, so an aircraft can also be built where
    // they do not exist.
    Ref game = GameController::Instance();
    if (game && game->inputManager) game->inputManager->RegisterSinglePlayer(*player);
    if (game && game->antiObfuscator) game->antiObfuscator->Initialize(object);
    return aircraft;
}

} // namespace Vask
