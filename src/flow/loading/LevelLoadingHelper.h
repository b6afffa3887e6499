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

/// What the command line asks for. It overrides the settings in the scene's LevelLoadingHelper.
struct LevelWishes {
    Guid<LevelData> level;
    GameDifficulty difficulty = GameDifficulty::NONE;
    int players = 0;
    std::string aircraft = {};                          // of the first player, by name; unused if the scene's settings choose one
    std::optional<Languages> language = {};
    std::function<void(LevelData&)> changeLevel;        // changes the level before it begins
};

/// How a developer wants to play a game scene that is opened directly. Every game scene has one, and some of its switches
/// also apply to levels that the menu starts.
class LevelLoadingHelper : public Singleton<LevelLoadingHelper> {
public:
    // ---- which level
    Guid<LevelData> currentlySelectedLevelDataDBID;
    int selectedLevel = 0;                          // index in the list of all levels; used if the ID above is empty
    Ref<LevelData> previewLevelData;                // played instead of the selected level, unless null
    GameDifficulty difficulty = GameDifficulty::NORMAL;

    // ---- who plays
    int testPlayers = 1;
    bool setSpecificPlayerWingman = false;
    WINGMAN_NAME specificPlayerWingmanName = WINGMAN_NAME::DORRAN_QUILL;
    // Flown by player 1, whatever else is chosen, unless null. Other players then have no aircraft or, with
    // setSpecificPlayerWingman, fly this one too.
    Ref<AircraftData> playerPreviewAircraft;
    // For each WINGMAN_NAME, an aircraft to be flown in place of the pilot's own.
    std::vector<Guid<AircraftData>> selectedAircraftIDs;
    // Whether to use that aircraft. For player 1's pilot, the index is the WINGMAN_NAME, and all players then fly this aircraft.
    // For a computer pilot, the index is the place among the level's computer pilots, from 0. The aircraft is still the one that
    // the list above has for the pilot's WINGMAN_NAME.
    std::vector<bool> setSpecificAircrafts;
    int simulatedPlayerLevel = 0;

    bool useCustomSeed = false;
    int customSeed = 0;

    // ---- trying out parts of a level
    bool isPreviewLevel = false;
    bool isPreviewLevelWithBlocks = false;          // the preview does not wait 5 seconds after each block of the timeline
    bool isPreviewLevelWithBoss = false;
    bool isPreviewLevelWithRaceEnemy = false;
    bool isPreviewLevelWithCamTool = false;         // the camera tool is recording; players' presses are ignored meanwhile
    bool triggerBossDeath = false;

    static inline engine::Static<LevelWishes> wishes;
    /// Takes over the level, difficulty and players of the command line.
    void FollowWishes();
};

} // namespace Vask
