#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Static.h"

#include <functional>
#include <string>
#include <vector>

namespace Vask {

/// The steps that load a level (sounds, records, map and game scene) and set it up. The loading screen runs them, and so does a
/// game scene that a developer opens directly.
class LevelLoading : public engine::Living {
public:
    using Step = std::function<Routine()>;

    /// `showProgress` is called with the part of the running step that is done, from 0 to 1.
    explicit LevelLoading(std::function<void(float)> showProgress) : showProgress(std::move(showProgress)) {}

    /// Returns the steps, to be run one after the other, for the global controller's levelDataToLoad. `openGameScene` is empty if
    /// the game scene is open already.
    std::vector<Step> Steps(const Step& openGameScene);
    /// Unloads the last level's map. Call it when the level is gone.
    static void CloseMap();

private:
    Routine LoadSounds();
    Routine PrepareMusic();
    Routine InitializeEffectsPool();
    Routine LoadCutsceneData();
    Routine LoadBossData();
    Routine LoadMap();
    Routine FindMap();
    Routine SetUpLevel();
    Routine FinishSounds();
    Routine WaitForClips();

    std::function<void(float)> showProgress;
    std::vector<Routine> sounds;            // loads that run beside the later steps

    static inline engine::Static<std::string> openMap;      // the bundle of the map that is loaded; empty if none is
};

} // namespace Vask
