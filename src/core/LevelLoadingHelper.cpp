/*
 * Lists the fields of LevelLoadingHelper: the selected level and difficulty, settings for players
 * and their aircraft, a custom seed, and the switches for previews of a level.
 */
#include "core/LevelLoadingHelper.h"

#include "database/AircraftData.h"
#include "database/LevelData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(LevelLoadingHelper, UpdateBaseMono, currentlySelectedLevelDataDBID, selectedLevel, previewLevelData, difficulty, testPlayers,
       setSpecificPlayerWingman, specificPlayerWingmanName, playerPreviewAircraft, selectedAircraftIDs, setSpecificAircrafts,
       simulatedPlayerLevel, useCustomSeed, customSeed, isPreviewLevel, isPreviewLevelWithBlocks, isPreviewLevelWithBoss,
       isPreviewLevelWithRaceEnemy, isPreviewLevelWithCamTool, triggerBossDeath)

} // namespace Vask
