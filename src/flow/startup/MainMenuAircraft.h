#pragma once

#include "core/types/ComponentTypes.h"
#include "database/DatabaseOrganizer.h"

namespace Vask {

/// Creates an aircraft that hovers, and that only the menu's cameras see. Logs an error and returns null if its template is
/// missing.
SceneObject* InstantiateMenuAircraft(const DatabaseOrganizer::AbstractAircraftData& data, SceneObject* parent);

/// Makes one aircraft of each kind that players can choose, one a frame, and parks them where the main menu finds them.
/// Destroys those that an earlier call has made.
Routine InstantiateMainMenuAircraft();

} // namespace Vask
