#include "audio/SnippetsHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(SnippetsHandler, UpdateBaseMono)

void SnippetsHandler::StopNow(bool, bool stopCoroutines, bool) {
    if (stopCoroutines) StopAll();
}

} // namespace Vask
