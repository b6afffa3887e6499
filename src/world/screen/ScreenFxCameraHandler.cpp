/*
 * Moves an effect's object under `objectHolder` and stores a copy of the item, so later changes to
 * the caller's item do not reach the list.
 */
#include "world/screen/ScreenFxCameraHandler.h"

#include "core/VaskUtil.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ScreenFxCameraHandler, Component, objectHolder)

void ScreenFxCameraHandler::AttachObject(const ScreenFxItem& item) {
    VaskUtil::SetParentReset(item.fxGameObject.Get(), objectHolder.Get());
    attachedObjects.push_back(item);
}

} // namespace Vask
