#pragma once

#include "core/types/ComponentTypes.h"
#include "world/background/NightLightFxSystem.h"

#include <vector>

namespace engine {
class Renderer;
class SpriteRenderer;
}

namespace Vask {

class DestroyableBackgroundObject;
class GroundUnitSpawner;
class LevelBackgroundColorizer;
class SpecialInterestObject;

/// The painted map of a level, with what stands on it.
class LevelBackgroundLayer : public Component {
public:
    static constexpr float LEVEL_WIDTH = 22;        // units from the middle to a side
    static constexpr float LEVEL_START_Y = 0;

    std::vector<Ref<SpecialInterestObject>> levelInterestObjects;
    std::vector<Ref<GroundUnitSpawner>> levelGroundUnits;
    std::vector<Ref<DestroyableBackgroundObject>> levelDestroyables;
    int camTriggerMaxObjects = 3;                   // that the camera may have triggered at once
    bool useNightLigths = false;
    std::vector<Ref<engine::Renderer>> nightLightRenderers;
    std::vector<NightLightFxSystem> nightLightFxSystems;
    Ref<LevelBackgroundColorizer> levelColorizer;   // none: the one on this object

    Ref<LevelBackgroundColorizer> backgroundColorizer;              // in use
    std::vector<Ref<engine::SpriteRenderer>> mapSpriteRenderer;     // active ones

    /// Sets sprites of the same order apart in depth, texture by texture.
    void SortAllSpriteRenderers();
    void ShowLights(bool show);
    /// Counts what the camera has triggered, up or down.
    void ModifyObjectCounter(int counterValue) { camTriggerCounter += counterValue; }
    int GetObjectCounter() const { return camTriggerCounter; }

    void OnCreate() override;

private:
    Routine PauseNightLightFx();

    int camTriggerCounter = 0;
};

} // namespace Vask
