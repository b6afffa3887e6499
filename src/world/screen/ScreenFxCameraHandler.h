#pragma once

#include "world/screen/ScreenFxCanvas.h"

namespace Vask {

/// Keeps effects as children of `objectHolder`, and shows or hides them. Nothing in the game uses this class.
class ScreenFxCameraHandler : public Component {
public:
    Ref<SceneObject> objectHolder;
    std::vector<ScreenFxItem> attachedObjects;

    void AttachObject(const ScreenFxItem& item);
    void ActivateFx(const ScreenFxItem& item) const { item.Show(); }
    void DeactivateFx(const ScreenFxItem& item) const { item.Hide(); }
};

} // namespace Vask
