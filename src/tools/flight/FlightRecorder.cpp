/*
 * Hands the report a set of callbacks on creation and then follows the flight frame by frame.
 * LateTick keeps the state and label of the current mission and folds the units and the score into
 * one running checksum. The callbacks read these fields, or the game's counters, whenever the
 * report calls them, so nothing has to be pushed at the end.
 */
#include "tools/flight/FlightRecorder.h"

#include "bosses/common/Boss.h"
#include "engine/app/Report.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/ground/GroundUnit.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/WingmanManager.h"

#include <bit>

namespace Vask {

FIELDS(FlightRecorder, Component)

static std::int64_t Medals() { return GameController::Instance() ? GameController::Instance()->collectedLevelMedals : 0; }
static std::int64_t Coins() { return GameController::Instance() ? GameController::Instance()->hiddenUpgradeCoinsFound : 0; }

void FlightRecorder::OnCreate() {
    engine::Report::Add("score", &Score);
    engine::Report::Add("medals", &Medals);
    engine::Report::Add("coins", &Coins);
    engine::Report::Add("mission", [self = Ref(this)] {
        const MissionState state = self ? self->missionState : MissionState::Inactive;
        return std::string(state == MissionState::Succeeded ? "solved" : state == MissionState::Failed ? "failed" : "none");
    });
    engine::Report::Add("missionLabel", [self = Ref(this)] { return self ? self->missionLabel : std::string(); });
    // Only the upper half is reported. A multiplication carries upwards only, so the low bits of
    // the checksum depend on nothing but the low bits of the values.
    engine::Report::Add("checksum", [self = Ref(this)] { return self ? std::int64_t(self->checksum >> 32) : 0; });
}

std::int64_t FlightRecorder::Score() {
    Ref game = GameController::Instance();
    return game && game->runStatisticsManager ? game->runStatisticsManager->GetValue(RunStatisticsValues::Score) : 0;
}

// Takes the bits of the float, not its rounded value, so the smallest difference counts. Each step
// builds on the last, so the same values in another order give another checksum.
void FlightRecorder::Note(float value) { checksum = (checksum ^ std::bit_cast<std::uint32_t>(value)) * 0x100000001b3; }

void FlightRecorder::Note(const IHasHealthHandler* unit) {
    if (!unit) return;
    const Vec3 place = unit->transform()->Position();
    for (float value : {place.x, place.y, unit->GetCurrentHealth()}) Note(value);
}

void FlightRecorder::LateTick() {
    Ref game = GameController::Instance();
    Ref wingmen = WingmanManager::Instance();
    if (!game || !game->isInitialized || !game->activeBattleParticipants || !wingmen) return;
    // Without a current mission the last state and label stay, so the report still has them
    // afterwards.
    if (const Mission* mission = Mission::Current()) {
        missionState = mission->state;
        missionLabel = game->missionManager->GetMissionLabel(false);
    }
    const auto noteAll = [this](const auto& units) {
        for (const auto& unit : units) Note(unit.Get());
    };
    const ActiveBattleParticipants& fight = *game->activeBattleParticipants;
    // The order of these lists is part of the checksum. Changing it makes checksums of earlier
    // runs incomparable.
    noteAll(fight.activePlayers);
    noteAll(wingmen->allNPCWingmen);
    noteAll(fight.activeEnemyAircraft);
    noteAll(fight.activeGroundUnits);
    noteAll(fight.activePlayerFriends);
    noteAll(fight.activeDamageableStuff);
    Note(float(Score()));
}

} // namespace Vask
