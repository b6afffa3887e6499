/*
 * Turns the enabling and disabling of a component into start and stop requests to the
 * UpdateManager, except that no stop is sent while the GlobalController has LoadMenu set or when
 * the component is not updating.
 */
#include "core/update/UpdateBase.h"

#include "core/update/UpdateManager.h"
#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"

namespace Vask {

FIELDS(UpdateBaseMono, Component, BlockAutoUpdateToggle)

void UpdateBaseMono::OnActivated() {
    if (!BlockAutoUpdateToggle && !updateListNode) return;
    if (Ref manager = UpdateManager::Instance()) manager->StartUpdating(updateListNode);
}

void UpdateBaseMono::OnDeactivated() {
    if (BlockAutoUpdateToggle || !isUpdating || !updateListNode) return;
    Ref global = GlobalController::Instance();
    if (global && global->LoadMenu) return;
    if (Ref manager = UpdateManager::Instance()) manager->StopUpdating(updateListNode);
}

} // namespace Vask
