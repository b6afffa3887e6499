#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/MissionTypes.h"

namespace Vask {

class IHasHealthHandler;

/// Adds to the report that the program writes with `--report`: the score, medals and coins, whether the latest mission was
/// solved, and a checksum over the place and health of all units in every frame so far. Two runs with the same checksum have
/// gone the same way.
class FlightRecorder : public Component {
public:
    void OnCreate() override;
    void LateTick() override;

private:
    static std::int64_t Score();
    void Note(float value);
    void Note(const IHasHealthHandler* unit);

    MissionState missionState = MissionState::Inactive;     // of the latest mission, like missionLabel
    std::string missionLabel;
    std::uint64_t checksum = 0xcbf29ce484222325;
};

} // namespace Vask
