/*
 * Lists the fields of the map tools' settings and supplies a fallback for callers that have no
 * settings asset. Such callers can read names and paths without a null check, and get the initial
 * values from the class.
 */
#include "world/authoring/LevelEditorSettings.h"

#include "engine/content/Template.h"
#include "engine/draw/Material.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "world/background/NightLightSettings.h"

namespace Vask {

FIELDS(LevelPrefabInfo, void, levelPrefabPath, levelSpecialName)
FIELDS(DecoCategory, void, categoryName, categorySprites)
FIELDS(LevelEditorSettings, engine::Asset, tileObjectsPath, decoObjectPrefix, decoObjectPath, levelObjectsPath, fxObjectsPath,
       specialObjectsPath, enemyObjectsPath, defaultLightsPath, specialLightsPath, tileLightsPath, guiObjectName, tileLayerName,
       objectLayerName, backgroundName, fxLayerName, animLayerName, enemyLayerName, defaultDecoSortingLayer, levelsPerChapter,
       levelPrefabInfos, tileSetPrefabPaths, availableDecoCategories, tileTypes, tileDefaultSorting, previewTileMaterial,
       previewObjectMaterial, specialShaderTileMat, specialShaderObjMat, spriteSaturationMaterial, levelTemplateObject,
       nightLightSettingsReference)

const LevelEditorSettings& LevelEditorSettings::OrDefaults(const LevelEditorSettings* settings) {
    // Made on the first call and then shared by all later ones, so a reference to it stays valid.
    // A reference to `settings` lasts only as long as that object.
    static const auto* defaults = new LevelEditorSettings;      // outlives every scene
    return settings ? *settings : *defaults;
}

} // namespace Vask
