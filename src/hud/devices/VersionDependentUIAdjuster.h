#pragma once

#include "core/update/InitializableBehaviour.h"
#include "hud/devices/HardwareProfile.h"

namespace Vask {

class UIAdjuster;

/// Fits all widgets below its object to the device on which the game runs.
class VersionDependentUIAdjuster : public InitializableBehaviour<> {
public:
    void AdjustAspectUIObjects(AspectType profileAspectType);
    /// Of the widgets that are made only for certain devices or versions of the game, activates those for the present one, and
    /// deactivates the others.
    void AdjustVersionDependentUIObjects() const;
    Routine AdjustVersionDependentUIObjectsAsync(int objectsPerFrame);
    /// Whether the widget is made for the present device and version of the game, or for all.
    static bool CheckAllowance(const UIAdjuster& uiAdjusterObject);

protected:
    Routine InitializeInternalAsync() override;

private:
    static bool Depends(const UIAdjuster& adjuster);

    std::vector<Ref<UIAdjuster>> uiAdjusters;       // of all widgets below this object
};

} // namespace Vask
