/*
 * Binds the other players to the leader's formation while the level moves the squad, and lets them
 * go again. The open requests are counted in enslavementCounter: EnslaveMultiPlayer raises it,
 * FreeEnslavedPlayers lowers it, and at 0 a delayed routine frees everybody in enslavedPlayers.
 * That map keeps the motion of each bound player, so that the same motion can be taken off later.
 * ChangeLeader lets two players trade roles while a request is open.
 */
#include "flow/game/GameController.h"

#include "core/time/Waits.h"
#include "engine/base/Log.h"
#include "motion/MotionHandler.h"
#include "motion/motions/AutopilotMotion.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanBaseMotion.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

bool GameController::PlayerisEnslaved(const PlayerAircraft* playerAircraft) const {
    return playerAircraft && enslavedPlayers.Contains(const_cast<PlayerAircraft*>(playerAircraft));
}

// ---- binding players to the formation

static bool MayBeEnslaved(const PlayerAircraft& aircraft) {
    const bool isAfraid = aircraft.hindrance && aircraft.hindrance->active && aircraft.hindrance->type == HINDRANCE_TYPE::ACROPHOBIA;
    // A player who still has a WingmanBaseMotion is refused, so a second EnslaveMultiPlayer does
    // not bind the same player twice.
    return !isAfraid && aircraft.state != WingmanState::INACTIVE && !aircraft.GetAircraftState(AircraftStateType::OUT_OF_GAME) &&
           aircraft.motionHandler->GetAllSpecifiedBaseMotion<WingmanBaseMotion>().empty();
}

bool GameController::EnslaveMultiPlayer() {
    const bool hasEnslaved = EnslaveAdditionalPlayers();
    // Counts even if nobody was bound, because the caller must call FreeEnslavedPlayers in either
    // case.
    ++enslavementCounter;
    return hasEnslaved;
}

bool GameController::EnslaveAdditionalPlayers() {
    Ref wingmen = WingmanManager::Instance();
    if (wingmen->AllNpcPositionsOccupied()) return false;
    bool hasEnslaved = false;
    const std::vector<PlayerAircraft*> players = wingmen->GetActivePlayerAircrafts();
    // Goes from the back of the list, so if the places run out, the players at its front stay
    // unbound.
    for (auto player = players.rbegin(); player != players.rend(); ++player)
        if (wingmen->leader != *player && MayBeEnslaved(**player)) hasEnslaved |= EnslaveSpecificPlayer(*player);
    return hasEnslaved;
}

bool GameController::EnslaveSpecificPlayer(PlayerAircraft* enslaveMe) {
    Ref wingmen = WingmanManager::Instance();
    const int place = wingmen->IntegrateWingmanInFormation(enslaveMe, -1);
    if (place < 0) return false;
    enslaveMe->anchor = wingmen->wingmanAnchor[std::size_t(place)];
    auto motion = std::make_shared<WingmanBaseMotion>(enslaveMe, true);
    enslaveMe->motionHandler->UnregisterAllBaseMotionOfType(typeid(AutopilotMotion));
    enslaveMe->motionHandler->ImmediateBehaviourChange(motion);
    enslavedPlayers[enslaveMe] = motion;
    return true;
}

// ---- freeing the bound players

void GameController::FreeEnslavedPlayers(float delay) {
    // Stops at 0, so a surplus call cannot cancel out the next EnslaveMultiPlayer.
    enslavementCounter = std::max(0, enslavementCounter - 1);
    if (enslavementCounter < 1) Start(FreeEnslavePlayers(delay));
}

Routine GameController::FreeEnslavePlayers(float additionalDelay) {
    // Even a delay of 0 waits 0.1 seconds, in which a new request can still keep the players
    // bound.
    co_await WaitOn(VaskTime::gameplayAndFX, additionalDelay + 0.1f);
    if (enslavementCounter > 0) co_return;          // the players have been bound again meanwhile
    for (const auto& [player, motion] : enslavedPlayers) FreeSpecificPlayer(player.Get(), motion.get());
    enslavedPlayers.Clear();
}

// Leaves the entry in enslavedPlayers alone, because FreeEnslavePlayers calls this while it walks
// through that map.
void GameController::FreeSpecificPlayer(PlayerAircraft* freeMe, const WingmanBaseMotion* slaveMotion) {
    if (!freeMe || !slaveMotion) return;
    freeMe->motionHandler->UnregisterSpecificMotion(slaveMotion);
    WingmanManager::Instance()->DeregisterWingman(freeMe);
    freeMe->anchor = nullptr;
}

void GameController::ChangeLeader(PlayerAircraft* newLeader, PlayerAircraft* oldLeader) {
    if (enslavementCounter <= 0) return;
    if (newLeader) {
        // The new leader flies freely from now on, but stays in `enslavedPlayers`, so PlayerisEnslaved remains true.
        if (const auto* motion = enslavedPlayers.Find(newLeader)) FreeSpecificPlayer(newLeader, motion->get());
        else engine::LogInfo("New leader: ", *newLeader, " has never been enslaved.");
    }
    // The new leader has given up the place in the formation by now, before the old leader asks
    // for one.
    if (!oldLeader) return;
    if (PlayerisEnslaved(oldLeader)) engine::LogInfo("Old leader: ", *oldLeader, " has already been enslaved?!");
    else EnslaveSpecificPlayer(oldLeader);
}

} // namespace Vask
