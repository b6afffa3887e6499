#pragma once

#include "core/types/ComponentTypes.h"

#include <chrono>
#include <vector>

namespace Vask {

/// Adds to the program's report how smoothly its levels went:
///   slowFrameMs   the slowest frame in a thousand, in play
///   loadMs        the longest that a level or a menu took to load
///   music         the share of play in which music sounded, 0 to 1
///   healthLost    what the leader has lost in all; 1 is a full life
///   bossSeconds   how long the fight against a boss lasted, from its first phase on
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

    Clock::time_point loadingSince = Clock::now();
    bool wasLoading = false;
    double loadMs = 0;
    bool wasInPlay = false;
    std::vector<int> framesByTime;      // of play, by the hundredths of a millisecond that they took
    int playFrames = 0;
    int musicFrames = 0;
    double healthLost = 0;
    int bossFrames = 0;
    float lastHealth = 0;               // of the leader, as a part
};

} // namespace Vask
