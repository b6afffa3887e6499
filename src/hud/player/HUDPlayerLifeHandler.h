#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class BitmapFontLabel;

/// Shows the lives that are left. What else stands below it is for the first child's sake and goes.
class HUDPlayerLifeHandler : public Component {
public:
    /// Once a level, when the players have their aircraft.
    void Initialize();

    /// Shows the lives anew. Who has called PrepareForSetup a frame ago says so.
    void SetupLifeDisplays(bool externalPreparation);
    void PrepareForSetup();
    void UpdateDisplay(bool subtractLife);

private:
    Ref<BitmapFontLabel> lifeCountLabel;
    Ref<SceneObject> lifeDisplayTemplate;
};

} // namespace Vask
