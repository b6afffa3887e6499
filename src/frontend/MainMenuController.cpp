/*
 * Registers the hub of the main menu without listing any fields.
 */
#include "frontend/MainMenuController.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(MainMenuController, UpdateBaseMono)

} // namespace Vask
