#pragma once

#include "core/UpdateBase.h"
#include "engine/object/Event.h"

#include <vector>

namespace Vask {

class ColliderHandler;
class HealthHandler;
class MotionHandler;
class VaskTimeInformation;

ENUM(AircraftStateType, INGAME, MOTION_EVENT, BLOCKING_HINDRANCE, OUT_OF_GAME, CUTSCENE)

/// A unit that flies.
class Aircraft : public UpdateBaseMono {
public:
    Aircraft();

    VaskTimeInformation* timeRef;       // the clock it lives by
    bool alreadyDeadOrGone = false;
    engine::Event<Aircraft*> DoOnUpdate;        // in each of its updates

    // On the same object.
    Ref<HealthHandler> healthHandler;
    Ref<MotionHandler> motionHandler;
    Ref<ColliderHandler> colliderHandler;

    /// Gives it the handlers that it lacks. Its creation does so too.
    void Initialize();
    void OnCreate() override { Initialize(); }

    /// Several states can be in force at once.
    void SetAircraftState(AircraftStateType type, bool endPrevious);
    void EndAircraftState(AircraftStateType type);
    bool GetAircraftState(AircraftStateType type) const;

private:
    std::vector<AircraftStateType> activeAircraftStates;
};

} // namespace Vask
