#pragma once

#include "engine/object/Living.h"
#include "missions/MissionTypes.h"

namespace Vask {

/// What a level asks of the players beside getting through.
class Mission : public engine::Living {
public:
    MissionType missionType = MissionType::AceFight;
    MissionState state = MissionState::Inactive;
};

} // namespace Vask
