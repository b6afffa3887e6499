#pragma once

#include "core/types/EngineTypes.h"
#include "engine/object/Asset.h"

#include <vector>

namespace engine {
class Material;
class Sprite;
class Template;
}

namespace Vask {

class NightLightSettings;

struct LevelPrefabInfo {
    std::string levelPrefabPath;
    std::string levelSpecialName;
};

struct DecoCategory {
    std::string categoryName;
    std::vector<Ref<engine::Sprite>> categorySprites;
};

/// Paths of the content for the map tools, and names of the map's objects that hold tiles, decoration and the like.
class LevelEditorSettings : public engine::Asset {
public:
    std::string tileObjectsPath = "Level/Tiles/";
    std::string decoObjectPrefix = "deco_";
    std::string decoObjectPath = "Gfx/Sprites/Level Elements/DecoObjects";
    std::string levelObjectsPath = "Level/Backgrounds";
    std::string fxObjectsPath = "Prefabs/FX/FX_Level";
    std::string specialObjectsPath = "Prefabs/LevelObjects";
    std::string enemyObjectsPath = "GroundEnemies";
    std::string defaultLightsPath = "Gfx/Sprites/Lights";
    std::string specialLightsPath = "Prefabs/LevelLightsSpecial";
    std::string tileLightsPath = "Gfx/Sprites/Level Elements/Light Overlay";
    std::string guiObjectName = "GUI";
    std::string tileLayerName = "LAYERS_2D";
    std::string objectLayerName = "LAYERS_DECO";
    std::string backgroundName = "WATER";
    std::string fxLayerName = "FX_OBJECTS";
    std::string animLayerName = "ANIM_OBJECTS";
    std::string enemyLayerName = "GROUND_ENEMIES";
    std::string defaultDecoSortingLayer = "Decoration";
    int levelsPerChapter = 4;
    std::vector<LevelPrefabInfo> levelPrefabInfos;
    std::vector<std::string> tileSetPrefabPaths;
    std::vector<DecoCategory> availableDecoCategories;
    std::vector<std::string> tileTypes;
    std::vector<int> tileDefaultSorting;            // sorting order for each of `tileTypes`
    Ref<engine::Material> previewTileMaterial, previewObjectMaterial;
    Ref<engine::Material> specialShaderTileMat, specialShaderObjMat;
    Ref<engine::Material> spriteSaturationMaterial;
    Ref<engine::Template> levelTemplateObject;      // an empty map, which each new map copies
    Ref<NightLightSettings> nightLightSettingsReference;

    /// Returns these settings, or the defaults for null.
    static const LevelEditorSettings& OrDefaults(const LevelEditorSettings* settings);
};

} // namespace Vask
