/*
 * Keeps its object when scenes change, so the manager's state survives loading.
 */
#include "core/GlobalController.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(GlobalController, UpdateBaseMono)

void GlobalController::OnCreate() {
    Singleton::OnCreate();
    engine::KeepAcrossScenes(object);
}

} // namespace Vask
