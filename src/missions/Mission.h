#pragma once

#include "core/types/MissionTypes.h"
#include "engine/object/Living.h"

namespace Vask {

/// What a level asks of the players beside getting through.
class Mission : public engine::Living {
public:
    MissionType missionType = MissionType::AceFight;
    MissionState state = MissionState::Inactive;
};

} // namespace Vask
