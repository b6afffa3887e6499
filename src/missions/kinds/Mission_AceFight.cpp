/*
 * Follows a boss fight through the boss's own events. Initialize works out the phases and shows
 * the first one, and RegisterCallbacks connects the handlers. While the fight lasts, one pair of
 * handlers runs the stopwatch and another raises the number on the display. The boss's death
 * stores the time and ends the mission as a success.
 */
#include "missions/kinds/Mission_AceFight.h"

#include "bosses/common/Boss.h"
#include "core/time/VaskStopwatchManager.h"
#include "database/units/BossData.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/MissionManager.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

FIELDS(Mission_AceFight, Mission)

static Boss* Ace() {
    // Looks the boss up anew at each call; the result is null if there is no preloader or it holds
    // no boss.
    Ref preloader = BossPreloader::Instance();
    return preloader ? preloader->bossReference.Get() : nullptr;
}

void Mission_AceFight::Initialize(const MissionData& missionData) {
    Mission::Initialize(missionData);
    const auto& record = static_cast<const MissionData_AceFight&>(missionData);
    slowMoAtEnd = record.useSlowMoMissionSuccess;
    blockExecutionAtEnd = record.pauseLevelExecutionAtEnd;
    SetMissionState(State::Active);
    // Without a boss the defaults stay, and the display shows phase 1 of 3.
    if (const Boss* boss = Ace()) {
        CountPhasesOf(*boss);
        if (Ref statistics = GlobalStatisticsManager::Instance()) statistics->RegisterBossTry(boss->bossData->bossIdentity);
    }
    missionManager->SetMissionProgress(currentPhaseIndex, bossPhases);
}

// Works out how many phases the display shows, and which of the boss's phases count there. Those in which Boss_Twins only merge
// into one machine, or split up again, do not.
void Mission_AceFight::CountPhasesOf(const Boss& boss) {
    const std::string_view kind = engine::ClassInfo::Of(typeid(boss)).name;
    // The list's length is also the total on the display. For Boss_Twins the end of phase 0 shows
    // 2, the end of phase 1 changes nothing, and the end of phase 2 shows 3. Phases beyond the
    // list do not count.
    if (kind == "Boss_Twins") countingPhases = {true, false, true};
    else if (kind == "Boss_Ship") countingPhases = {true, false};
    else countingPhases.assign(std::size_t(boss.phaseCount), true);
    bossPhases = int(countingPhases.size());
}

void Mission_AceFight::RegisterCallbacks(bool listens) {
    Boss* boss = Ace();
    if (!boss) return;
    Listen(listens, boss->onBossKilled, &Mission_AceFight::OnAceBeaten);
    Listen(listens, boss->onPhaseFinished, &Mission_AceFight::OnAcePhaseFinished);
    Listen(listens, boss->onPhaseStarted, &Mission_AceFight::OnPhaseStarted);
    Listen(listens, boss->onPhaseFinished, &Mission_AceFight::OnPhaseFinished);
}

void Mission_AceFight::OnPhaseStarted(int phase) {
    // Phase 0 fetches a new stopwatch; later phases start the same one again, so that the time
    // between phases is left out.
    if (phase == 0) killTimer = VaskStopwatchManager::Instance()->GetNewStopwatch(true);
    else if (phase > 0 && killTimer) killTimer->Start(false);
}

void Mission_AceFight::OnPhaseFinished(int) {
    if (killTimer) killTimer->Stop();
}

// Shows the number of the next phase, unless this was the last one.
void Mission_AceFight::OnAcePhaseFinished(int phase) {
    const bool counts = std::size_t(phase) < countingPhases.size() && countingPhases[std::size_t(phase)];
    if (counts && currentPhaseIndex < bossPhases) missionManager->SetMissionProgress(++currentPhaseIndex, bossPhases);
}

void Mission_AceFight::OnAceBeaten() {
    // If no phase 0 was ever started there is no stopwatch, and the fight is recorded with 0
    // seconds.
    const double seconds = killTimer ? killTimer->Stop() : 0;
    GameController::Instance()->runStatisticsManager->bossFightDuration = seconds;
    // Asks for the boss again, so the preloader must still hold it when the kill is reported.
    if (Ref statistics = GlobalStatisticsManager::Instance()) statistics->RegisterBossKill(Ace()->bossData->bossIdentity, seconds);
    Succeed(slowMoAtEnd, blockExecutionAtEnd);
}

} // namespace Vask
