#include "frontend/popups/BackToMenuPopup.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(BackToMenuPopup, Popup)

} // namespace Vask
