#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/UnitTypes.h"

#include <chrono>
#include <map>
#include <string>
#include <vector>

namespace Vask {

class DamageInfo;
class RunStatisticsManager;

/// Adds to the report that the program writes with `--report` how smoothly the levels went:
///   slowFrameMs   one frame of play in a thousand took this long or longer
///   loadMs        the longest that a level or a menu took to load
///   music         the share of play in which music sounded, 0 to 1
///   healthLost    what the leader has lost in all; 1 is a full life
///   bossSeconds   how long all fights against bosses lasted together, from their first phase on
///   bossPhases    how many seconds each phase of the last level's boss lasted
///   lostTo        what took the players' health: the boss's phase (-1 without a boss), the cause, and the loss in full lives
///   fullSeconds   how long the squad still fought while the level's bar was full
class FlightGauges : public Component {
public:
    void OnCreate() override;
    void LateTick() override;

private:
    using Clock = std::chrono::steady_clock;

    void TimeLoading();
    double SlowFrameMs() const;
    double MusicShare() const;
    void NoteHealth();
    void NoteNewLevel();
    void NoteHit(UnitType attacker, UnitType victim, bool goingToDie, DamageInfo* record);
    std::string LostTo() const;
    std::string BossPhases() const;

    Clock::time_point loadingSince = Clock::now();
    bool wasLoading = false;
    double loadMs = 0;
    bool wasInPlay = false;
    std::vector<int> framesByTime;      // counts frames of play; the index is their time in hundredths of a millisecond
    int playFrames = 0;
    int musicFrames = 0;
    double healthLost = 0;
    int bossFrames = 0;
    std::vector<int> phaseFrames;
    std::map<std::string, float> lostTo;
    Ref<RunStatisticsManager> statistics;       // of the latest level
    int fullFrames = 0;
    float lastHealth = 0;               // the leader's, from 0 to 1
};

} // namespace Vask
