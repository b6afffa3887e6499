#include "story/dialogue/DialogueBox.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(DialogueBox, Component)

} // namespace Vask
