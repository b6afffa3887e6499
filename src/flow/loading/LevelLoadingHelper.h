#pragma once

#include "core/Singleton.h"
#include "core/types/CoreTypes.h"
#include "core/types/SaveTypes.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Vask {

class AircraftData;
class LevelData;

/// What the command line asks for. It overrides what the scene says.
struct LevelWishes {
    Guid<LevelData> level;
    GameDifficulty difficulty = GameDifficulty::NONE;
    int players = 0;
    std::string aircraft = {};                          // of the first player, by name
    std::optional<Languages> language = {};
    std::function<void(LevelData&)> changeLevel;        // changes the level before it begins
};

/// How a developer wants to play a game scene that is opened directly. Every game scene has one, and some of its switches
/// apply to every run.
class LevelLoadingHelper : public Singleton<LevelLoadingHelper> {
public:
    // ---- which level
    Guid<LevelData> currentlySelectedLevelDataDBID;
    int selectedLevel = 0;                          // among all levels, when none is named
    Ref<LevelData> previewLevelData;                // instead of the selected one
    GameDifficulty difficulty = GameDifficulty::NORMAL;

    // ---- who plays
    int testPlayers = 1;
    bool setSpecificPlayerWingman = false;
    WINGMAN_NAME specificPlayerWingmanName = WINGMAN_NAME::DORRAN_QUILL;
    Ref<AircraftData> playerPreviewAircraft;        // for player 1, whatever else is chosen
    // By pilot. An aircraft is used only if the second list says true.
    std::vector<Guid<AircraftData>> selectedAircraftIDs;
    std::vector<bool> setSpecificAircrafts;
    int simulatedPlayerLevel = 0;

    bool useCustomSeed = false;
    int customSeed = 0;

    // ---- trying out parts of a level
    bool isPreviewLevel = false;
    bool isPreviewLevelWithBlocks = false;          // with the waits between its blocks
    bool isPreviewLevelWithBoss = false;
    bool isPreviewLevelWithRaceEnemy = false;
    bool isPreviewLevelWithCamTool = false;         // the camera tool records, players do nothing
    bool triggerBossDeath = false;

    static inline engine::Static<LevelWishes> wishes;
    /// Takes over the level, difficulty and players of the command line.
    void FollowWishes();
};

} // namespace Vask
