#include "audio/SnippetsHandler.h"

#include "database/LevelData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(SnippetsHandler, UpdateBaseMono)

Routine SnippetsHandler::InitializeAsync(Ref<LevelData>) {
    setupCounter = 3;
    co_return;
}

void SnippetsHandler::StopNow(bool, bool stopCoroutines, bool) {
    if (stopCoroutines) StopAll();
}

} // namespace Vask
