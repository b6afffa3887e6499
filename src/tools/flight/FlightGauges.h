#pragma once

#include "core/types/ComponentTypes.h"

#include <chrono>
#include <vector>

namespace Vask {

/// Adds to the program's report how smoothly its levels went:
///   slowFrameMs   the slowest frame in a thousand, in play
///   loadMs        the longest that a level or a menu took to load
///   music         the share of play in which music sounded, 0 to 1
class FlightGauges : public Component {
public:
    void OnCreate() override;
    void LateTick() override;

private:
    using Clock = std::chrono::steady_clock;

    void TimeLoading();
    double SlowFrameMs() const;
    double MusicShare() const;

    Clock::time_point loadingSince = Clock::now();
    bool wasLoading = false;
    double loadMs = 0;
    bool wasInPlay = false;
    std::vector<int> framesByTime;      // of play, by the hundredths of a millisecond that they took
    int playFrames = 0;
    int musicFrames = 0;
};

} // namespace Vask
