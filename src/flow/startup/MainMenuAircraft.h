#pragma once

#include "core/types/ComponentTypes.h"
#include "database/DatabaseOrganizer.h"

namespace Vask {

/// One that hovers where only the menu's cameras see it. Null, with a message, when its template is missing.
SceneObject* InstantiateMenuAircraft(const DatabaseOrganizer::AbstractAircraftData& data, SceneObject* parent);

/// Makes one aircraft of each kind that players can choose, one a frame, and parks them where the main menu finds them.
/// Those of an earlier start go.
Routine InstantiateMainMenuAircraft();

} // namespace Vask
