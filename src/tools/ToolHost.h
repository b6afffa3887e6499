#pragma once

#include "core/Singleton.h"
#include "core/types/ComponentTypes.h"

#include <string>
#include <vector>

namespace Vask {

class GameController;
class LevelData;
struct CamEventObject;

/// Puts the developers' tools into the running game. Only `--tool` makes one.
class ToolHost : public Singleton<ToolHost> {
public:
    /// For `--help`.
    static const char* Names();
    /// "fps", or "camera:3" for one that takes a number.
    static bool Knows(std::string_view tool);
    static bool NeedsLevel(std::string_view tool);
    /// Before the level is loaded in which it is to work.
    static void Open(std::string_view tool);
    static bool IsOpen(std::string_view name);

    /// What the camera tool plays: the level as it is, or the blocks from this one on, counted from 1, in one long scene.
    void PrepareLevel(LevelData& level);

    void Tick() override;
    void LateTick() override;

private:
    void OpenCameraTool();
    void ServeDebugMenu();
    void SaveCameraScript(const std::vector<CamEventObject>& events);

    std::vector<std::string> open;
    int cameraBlock = 0;
    Ref<GameController> lastGame;
    std::shared_ptr<LevelData> authoredLevel;       // before it was cut down
};

} // namespace Vask
