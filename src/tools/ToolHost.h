#pragma once

#include "core/Singleton.h"
#include "core/types/ComponentTypes.h"

#include <string>
#include <vector>

namespace Vask {

class GameController;
class LevelData;
struct CamEventObject;

/// Puts the developers' tools into the running game. Only `--tool` creates it.
class ToolHost : public Singleton<ToolHost> {
public:
    /// Returns the text about `--tool` for `--help`, with the names of all tools.
    static const char* Names();
    /// Whether there is this tool: "fps", or "camera:3" for a tool that takes a number.
    static bool Knows(std::string_view tool);
    static bool NeedsLevel(std::string_view tool);
    /// Call it before the level is loaded in which the tool shall work.
    static void Open(std::string_view tool);
    static bool IsOpen(std::string_view name);

    /// Cuts the level down for the camera tool: with "camera:3" only the timeline's blocks from the third on are left. They play
    /// as a cutscene until one of their events ends it.
    void PrepareLevel(LevelData& level);

    void Tick() override;
    void LateTick() override;

private:
    void OpenCameraTool();
    void ServeDebugMenu();
    void SaveCameraScript(const std::vector<CamEventObject>& events);

    std::vector<std::string> open;
    int cameraBlock = 0;                            // the first block to play, counted from 1; below 2 the whole level is played
    Ref<GameController> lastGame;
    std::shared_ptr<LevelData> authoredLevel;       // as it was before PrepareLevel
};

} // namespace Vask
