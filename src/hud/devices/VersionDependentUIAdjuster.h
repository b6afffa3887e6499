#pragma once

#include "core/update/InitializableBehaviour.h"
#include "hud/devices/HardwareProfile.h"

namespace Vask {

class UIAdjuster;

/// Fits all widgets of an interface to the device. Belongs on the object above them all.
class VersionDependentUIAdjuster : public InitializableBehaviour<> {
public:
    void AdjustAspectUIObjects(AspectType profileAspectType);
    /// Activates the widgets that belong to this device, and deactivates the others.
    void AdjustVersionDependentUIObjects() const;
    Routine AdjustVersionDependentUIObjectsAsync(int objectsPerFrame);
    /// Whether the widget belongs to this device and version of the game.
    static bool CheckAllowance(const UIAdjuster& uiAdjusterObject);

protected:
    Routine InitializeInternalAsync() override;

private:
    static bool Depends(const UIAdjuster& adjuster);

    std::vector<Ref<UIAdjuster>> uiAdjusters;       // of all widgets below this object
};

} // namespace Vask
