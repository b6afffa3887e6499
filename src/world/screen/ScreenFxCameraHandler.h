#pragma once

#include "world/screen/ScreenFxCanvas.h"

namespace Vask {

/// Holds effects in front of a camera of their own.
class ScreenFxCameraHandler : public Component {
public:
    Ref<SceneObject> objectHolder;
    std::vector<ScreenFxItem> attachedObjects;

    void AttachObject(const ScreenFxItem& item);
    void ActivateFx(const ScreenFxItem& item) const { item.Show(); }
    void DeactivateFx(const ScreenFxItem& item) const { item.Hide(); }
};

} // namespace Vask
