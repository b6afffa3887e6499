#pragma once

#include "audio/AudioTypes.h"
#include "core/Singleton.h"

#include <string>
#include <vector>

namespace Vask {

class LevelData;

/// Brings the sounds that the game needs, bank by bank. It stays for the whole run.
///
/// A bank begins to load with the call that asks for it; the routine that comes back only waits. One that is there
/// already, or that no installed content has, is not waited for.
class SoundFxHandler : public Singleton<SoundFxHandler> {
public:
    Routine LoadMasterDSGs(bool fastLoading);
    Routine LoadPlaylists(bool fastLoading);
    Routine LoadSoundGroup(SoundGroup soundGroup, bool fastLoading);
    /// The voices of the level and of its side.
    Routine InitializeLevelSoundsAsync(Ref<LevelData> levelData, bool fastLoading);
    Routine InitAsync();
    /// The voices of both sides are loaded anew.
    void BackToSplashReset();

    void StopAllSoundFx();

    void OnCreate() override;

private:
    using Loads = std::vector<RoutineHandle>;

    /// Banks are scenes in bundles of their own; the object called like the bank makes its sounds.
    void LoadDsg(Loads& loads, const std::string& dsgName, std::string_view levelPrefix, std::string_view bundlePrefix, bool fastLoading);
    Routine LoadDsgInternal(std::string dsgName, std::string sceneName, std::string bundleName, bool fastLoading);
    static Routine WaitFor(Loads loads);

    std::vector<std::string> loadedDSGs;
};

} // namespace Vask
