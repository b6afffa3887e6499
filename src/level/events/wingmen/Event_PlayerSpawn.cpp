/*
 * Brings the players into the picture, adds the wingmen named in the record and starts the fight.
 * The first player is placed at the target or flies there on autopilot, while the others are
 * enslaved. They are freed on arrival or by GiveBack, whichever comes first, and holdsPlayers
 * keeps track of that. Begin does not wait for the flight; it finishes the event after a short
 * delay, and FinishEvent then plays the start sound.
 */
#include "level/events/wingmen/Event_PlayerSpawn.h"

#include "audio/SoundFxHandler.h"
#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/AutopilotMotion.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSkill.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_PlayerSpawn, LevelEvent)

void Event_PlayerSpawn::Begin() {
    SpawnPlayer();

    Ref wingmen = WingmanManager::Instance();
    // The count may exceed the list: a count of 3 with two names spawns two wingmen.
    const int wingmanCount = std::min(record->wingmanCount, int(record->wingmanName.size()));
    for (int i = 0; i < wingmanCount; ++i) wingmen->SpawnWingman(record->wingmanName[std::size_t(i)], -1, true, false);
    for (const PlayerAircraft* player : wingmen->GetActivePlayerAircrafts())
        if (player->pilotClass) player->pilotClass->EnableSkills();

    Ref game = GameController::Instance();
    // Looks behind a pause, so that the pause does not hide a cutscene or the level's start, which
    // must not be cut short. From other states the switch to GAMEPLAY also lets
    // Event_PlayerDespawn give the controls back.
    const GameState state = game->StateBehindPause();
    if (state != GameState::CUTSCENE && state != GameState::LEVEL_START) game->SwitchGameState(GameState::GAMEPLAY);
    PilotSkill::SetGlobalSkillsToggle(true);
    wingmen->AdjustAnchors();
    OnEventFinished(0.1f);
}

// ---- flying in

void Event_PlayerSpawn::SpawnPlayer() {
    const std::vector<PlayerAircraft*> players = WingmanManager::Instance()->GetActivePlayerAircrafts();
    if (players.empty()) return;
    Ref camera = CameraSystem::Instance();
    const Vec2 middle = camera->gameCamera->object->Position(), view = camera->gameCameraBounds.Size();
    // Positions are fractions of the camera's view, counted from its middle: in a view 10 high,
    // -0.25 lies 2.5 below the middle. The target is then raised by the first player's scaled
    // radius.
    const Vec2 target = middle + record->targetPosition * view + Vec2(0, camera->currentAltitude->scaleFactor * players.front()->baseRadius);
    const Vec2 start = middle + record->startingPosition * view;

    GameController::Instance()->EnslaveMultiPlayer();
    holdsPlayers = true;
    // Compares the record's fractions, not world distances. From -0.5 to -0.3 the square is 0.04,
    // so the players are placed at the target; from -0.7 to -0.3 it is 0.16, so they fly in.
    const bool isThere = VaskMath::SqrDistance(record->targetPosition, record->startingPosition) < 0.1f;
    PlaceFormation(players, isThere ? target : start);
    if (isThere) FreeEnslavedPlayers();
    else FlyIn(*players.front(), target);
}

void Event_PlayerSpawn::PlaceFormation(const std::vector<PlayerAircraft*>& players, Vec2 position) {
    for (PlayerAircraft* player : players) {
        const bool isFirst = player == players.front();
        // The first player takes the position itself, the others their anchor's offset from it. A
        // player without an anchor lands on the same spot as the first.
        const Vec2 offset = !isFirst && player->anchor ? Vec2(player->anchor->LocalPosition()) : Vec2(0);
        player->object->SetActive(true);
        player->object->SetPosition(Vec3(position + offset, player->object->Position().z));
    }
}

void Event_PlayerSpawn::FlyIn(PlayerAircraft& leader, Vec2 target) {
    auto flight = std::make_shared<AutopilotMotion>(&leader, AutopilotMotion::Flight{.target = target, .speedMod = record->speedMod, .pauseCamFocus = true});
    // Starts from the leader's present position, so PlaceFormation has to come first.
    flight->Restart(leader.object->Position());
    flight->onPositionReached.Add(this, &Event_PlayerSpawn::FreeEnslavedPlayers);
    leader.motionHandler->UnregisterAllBaseMotionOfType(typeid(AutopilotMotion));       // otherwise a leader still flying out would go on
    leader.motionHandler->ImmediateBehaviourChange(flight);
}

void Event_PlayerSpawn::FreeEnslavedPlayers() {
    // Arrival and GiveBack can both lead here; only the first call after SpawnPlayer's hold
    // reaches the GameController.
    if (std::exchange(holdsPlayers, false)) GameController::Instance()->FreeEnslavedPlayers(0);
}

// Frees the other players, and lets the pilots shout, who have been silent since the start of the level.
void Event_PlayerSpawn::GiveBack() {
    FreeEnslavedPlayers();
    // The players are freed even if the event is no longer active, since the flight can outlast
    // it, but the shouting is allowed here only while it is.
    if (Ref sounds = SoundFxHandler::Instance(); sounds && eventActive && record->playSpawnSound) sounds->SetTriggeredVocalsAllowed(true);
}

// ---- sounds, a moment after the players have appeared

void Event_PlayerSpawn::FinishEvent() {
    LevelEvent::FinishEvent();
    Ref sounds = SoundFxHandler::Instance();
    if (!record->playSpawnSound || !sounds) return;
    Ref wingmen = WingmanManager::Instance();
    // Without a leader there is no start sound, but the pilots may shout all the same.
    if (Ref leader = wingmen ? wingmen->leader : nullptr) {
        if (record->useArmySound) Sounds::Play(SoundFxLabel::Army_Start, {.source = leader->object, .alwaysHearable = true});
        else Sounds::PlayEngine(leader->engineType, EngineSound::START, {.source = leader->object, .alwaysHearable = true});
    }
    sounds->SetTriggeredVocalsAllowed(true);
}

} // namespace Vask
