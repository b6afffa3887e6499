#include "frontend/screens/skills/SkillScreenManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(SkillScreenManager, CanvasManager)

} // namespace Vask
