#pragma once

#include "core/InitializableBehaviour.h"

#include <vector>

namespace Vask {

class GroundUnitSpawner;
class LevelBackgroundLayer;

/// Knows what stands on the map of the running level. It is set up with the top of the map's scene.
class LevelBackgroundManager : public InitializableBehaviour<Ref<SceneObject>> {
public:
    Ref<LevelBackgroundLayer> mapBackgroundLayer;
    std::vector<Ref<GroundUnitSpawner>> mapGroundUnits;     // some may be gone

protected:
    Routine InitializeInternalAsync(Ref<SceneObject> levelPrefab) override;
};

} // namespace Vask
