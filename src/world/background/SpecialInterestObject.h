#pragma once

#include "core/types/WorldTypes.h"
#include "core/update/UpdateBase.h"

#include <string>

namespace Vask {

class FocusObjectGameplayRepresentation;

ENUM(TriggerType, NONE, CAM, EVENT)

/// A thing on the map that cameras, missions or events care about.
class SpecialInterestObject : public UpdateBaseMono {
public:
    std::string objectID;
    int objectIDNumber = 0;
    bool isMissionObject = false;
    SpecialInterestType specialInterestType = SpecialInterestType::NONE;
    TriggerType triggerType = TriggerType::NONE;
    Ref<FocusObjectGameplayRepresentation> gameplayRepresentation;

    void Initialize() {}
};

} // namespace Vask
