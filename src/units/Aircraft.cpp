/*
 * Gives a flying unit its health, motion and collider handlers, and keeps the list of states that
 * are in force.
 */
#include "units/Aircraft.h"

#include "core/VaskTime.h"
#include "engine/object/Fields.h"
#include "motion/MotionHandler.h"
#include "units/ColliderHandler.h"
#include "units/HealthHandler.h"

#include <algorithm>

namespace Vask {

FIELDS(Aircraft, UpdateBaseMono)

Aircraft::Aircraft() : timeRef(&VaskTime::gameplayAndFX) {}

// Can run repeatedly, because GetOrAdd keeps a handler that is already there.
void Aircraft::Initialize() {
    healthHandler = object->GetOrAdd<HealthHandler>();
    motionHandler = object->GetOrAdd<MotionHandler>();
    colliderHandler = object->GetOrAdd<ColliderHandler>();
}

void Aircraft::SetAircraftState(AircraftStateType type, bool endPrevious) {
    // The wanted state itself survives: with INGAME and CUTSCENE in force, setting CUTSCENE leaves
    // just CUTSCENE, and the next line does not add it twice.
    if (endPrevious) std::erase_if(activeAircraftStates, [type](AircraftStateType other) { return other != type; });
    if (!GetAircraftState(type)) activeAircraftStates.push_back(type);
}

void Aircraft::EndAircraftState(AircraftStateType type) { std::erase(activeAircraftStates, type); }

bool Aircraft::GetAircraftState(AircraftStateType type) const { return std::ranges::count(activeAircraftStates, type) > 0; }

} // namespace Vask
