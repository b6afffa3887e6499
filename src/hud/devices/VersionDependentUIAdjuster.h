#pragma once

#include "core/update/InitializableBehaviour.h"
#include "hud/devices/HardwareProfile.h"

namespace Vask {

class UIAdjuster;

/// At the top of an interface: fits all below it to the device.
class VersionDependentUIAdjuster : public InitializableBehaviour<> {
public:
    void AdjustAspectUIObjects(AspectType profileAspectType);
    /// Switches on what belongs to such a device, and off what does not.
    void AdjustVersionDependentUIObjects() const;
    Routine AdjustVersionDependentUIObjectsAsync(int objectsPerFrame);
    /// Whether it belongs to this device.
    static bool CheckAllowance(const UIAdjuster& uiAdjusterObject);

protected:
    Routine InitializeInternalAsync() override;

private:
    static bool Depends(const UIAdjuster& adjuster);

    std::vector<Ref<UIAdjuster>> uiAdjusters;       // all below it
};

} // namespace Vask
