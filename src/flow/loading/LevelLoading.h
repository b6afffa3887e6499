#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Static.h"

#include <functional>
#include <string>
#include <vector>

namespace Vask {

/// All that a level needs before it begins, from its sounds to its first unit, in the one order in which they come. Whoever
/// opens a level goes this way: the loading screen, and a game scene that a developer opens directly.
class LevelLoading : public engine::Living {
public:
    using Step = std::function<Routine()>;

    /// `showProgress` is told how much of the running step is done, from 0 to 1.
    explicit LevelLoading(std::function<void(float)> showProgress) : showProgress(std::move(showProgress)) {}

    /// One after the other, for the level that the global controller holds. Whoever has the game scene open already gives no
    /// step for that.
    std::vector<Step> Steps(const Step& openGameScene);
    /// When the level is gone.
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
    std::vector<Routine> sounds;            // on their way beside all that follows

    static inline engine::Static<std::string> openMap;      // the bundle of the last level's map
};

} // namespace Vask
