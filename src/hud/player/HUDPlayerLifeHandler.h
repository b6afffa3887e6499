#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class BitmapFontLabel;

/// Shows the lives that are left, with the label in its first child. Other children are destroyed.
class HUDPlayerLifeHandler : public Component {
public:
    /// Called once a level, when the players have their aircraft.
    void Initialize();

    /// Shows the lives anew. `externalPreparation`: the caller has already called PrepareForSetup, a frame ago.
    void SetupLifeDisplays(bool externalPreparation);
    void PrepareForSetup();
    void UpdateDisplay(bool subtractLife);

private:
    Ref<BitmapFontLabel> lifeCountLabel;
    Ref<SceneObject> lifeDisplayTemplate;
};

} // namespace Vask
