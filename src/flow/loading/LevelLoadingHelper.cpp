/*
 * Lists the developer's settings as fields and lays the command line's wishes over them; a wish
 * left at its default changes nothing.
 */
#include "flow/loading/LevelLoadingHelper.h"

#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(LevelLoadingHelper, UpdateBaseMono, currentlySelectedLevelDataDBID, selectedLevel, previewLevelData, difficulty, testPlayers,
       setSpecificPlayerWingman, specificPlayerWingmanName, playerPreviewAircraft, selectedAircraftIDs, setSpecificAircrafts,
       simulatedPlayerLevel, useCustomSeed, customSeed, isPreviewLevel, isPreviewLevelWithBlocks, isPreviewLevelWithBoss,
       isPreviewLevelWithRaceEnemy, isPreviewLevelWithCamTool, triggerBossDeath)

void LevelLoadingHelper::FollowWishes() {
    if (!wishes->level.empty()) {
        currentlySelectedLevelDataDBID = wishes->level;
        // A preview level is played instead of the selected one, so it has to go, or the level
        // wished for would not be the one that starts.
        previewLevelData = nullptr;
    }
    if (wishes->difficulty != GameDifficulty::NONE) difficulty = wishes->difficulty;
    if (wishes->players > 0) testPlayers = wishes->players;
}

} // namespace Vask
