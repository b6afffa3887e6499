#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/WorldTypes.h"
#include "world/background/NightLightSettings.h"

#include <array>
#include <span>
#include <vector>

namespace engine {
class AnimationClip;
class Animator;
struct Particle;
class Renderer;
class Sprite;
class SpriteRenderer;
}

namespace Vask {

class DestroyableBackgroundObject;
class GroundUnitSpawner;
class LevelBackgroundColorizer;
class LevelEditorSettings;
class SpecialInterestObject;
struct GroundUnitSpawnerConfiguration;
enum class TriggerType : std::int32_t;

/// The painted map of a level, with what stands on it, and the functions that paint it, which the content builder calls.
/// Functions that work on `newSpecialObject`, `currentHighlightObject` or `contextGameObject` do nothing while there is none.
class LevelBackgroundLayer : public Component {
public:
    static constexpr float TILE_SCALE = 1;
    static constexpr float PIXEL_TO_UNITS = 50;
    static constexpr float LEVEL_WIDTH = 22;        // units from the middle to a side
    static constexpr float LEVEL_START_Y = 0;

    enum class LevelEditorType { TILE_EDITOR, DECO_OBJECT_EDITOR, FX_OBJECT_EDITOR, ANIM_OBJECT_EDITOR, INTEREST_EDITOR, GROUND_ENEMY_EDITOR };
    enum class BackgroundLayer { WATER, GROUND, GROUNDOVERLAY, PLATEAU, PLATEAUOVERLAY, TOWNGROUND, PATHS, DETAILS, MAX };
    enum class ChildSortingOrder { NO_CHANGE, ON_TOP, AT_BOTTOM };

    /// One change that can be undone. Removed objects are only deactivated.
    struct UndoObject {
        Ref<SceneObject> addedGameobject{};
        Ref<SceneObject> removedGameObject{};
        std::array<Ref<SceneObject>, 2> swappedGameObject{};    // the old object and the new one
        Ref<engine::ParticleSystem> pSystemComponent{};
    };
    /// An object that is shown in red, and how it looks otherwise.
    struct HighlightObject {
        Ref<SceneObject> highlightGameObject;
        Vec3 highlightObjectDefaultPos;             // position when the selection began to move
        std::vector<Ref<engine::ParticleSystem>> highlightFxSystems;
        Ref<SpecialInterestObject> highlightInterest;
        std::vector<Color> originalColors;          // for each renderer
        std::vector<Ref<engine::Material>> originalMaterials;
        std::vector<Ref<engine::Renderer>> objectRenderers;
        std::string objectType;
        Ref<GroundUnitSpawner> objectGroundUnitSpawner;
    };
    /// What an editor draws over the map. Boxes reach from corner to corner.
    struct OverlayShape {
        enum Kind { Line, Box, FilledBox } kind;
        Vec2 from, to;
        Color color;
    };

    float testScaleFactor = 1;                      // factor on the distance between the lamps on one building
    Ref<engine::Material> specialShaderMaterial;    // of tiles
    Ref<engine::Material> specialShaderObjectMaterial;
    Ref<engine::Material> spriteDefaultSaturationMaterial;      // of sprites whose colours LevelBackgroundColorizer changes
    Ref<engine::Material> spriteDefaultMaterial;
    Ref<LevelEditorSettings> editorSettingsReference;
    Ref<engine::ParticleSystem> fxControlSystem;    // plays all effects while the map is made; not in the game
    std::vector<Ref<SpecialInterestObject>> levelInterestObjects;
    std::vector<Ref<GroundUnitSpawner>> levelGroundUnits;
    std::vector<Ref<DestroyableBackgroundObject>> levelDestroyables;
    std::string levelCampaign = "ALLIES";
    int levelChapter = 1;
    int levelEpisode = 1;
    std::string levelCustomName;
    int camTriggerMaxObjects = 3;                   // has no effect, because no class counts up with ModifyObjectCounter
    bool useNightLigths = false;
    std::vector<Ref<engine::Renderer>> nightLightRenderers;
    std::vector<NightLightFxSystem> nightLightFxSystems;
    Ref<LevelBackgroundColorizer> levelColorizer;   // null: the colorizer on this object

    Ref<LevelBackgroundColorizer> backgroundColorizer;              // the colorizer in use
    std::vector<Ref<engine::SpriteRenderer>> mapSpriteRenderer;     // the map's active sprites

    /// Returns the top object of the map. Its children are the folders for tiles, decoration and so on.
    SceneObject& Map() const;
    LevelBackgroundColorizer* SetBackgroundColorizer();
    /// Collects the active sprites. Gives each texture a depth, so that its sprites of one sorting order are drawn together.
    void SortAllSpriteRenderers();
    void ShowLights(bool show);
    /// Adds to the number of objects whose action has started because the camera passed them. A negative value subtracts.
    void ModifyObjectCounter(int counterValue) { camTriggerCounter += counterValue; }
    int GetObjectCounter() const { return camTriggerCounter; }

    void OnCreate() override;

    // ---- painting
    bool hasBeenChanged = false;
    std::string tileSetName = "tile";
    std::string tileSortingLayer = "Backgrounds";
    int tileSortingOrder = 0;
    std::string parentLayerName = "GROUND";         // name of the child that gets new tiles
    int tileDefaultSize = 100;                      // pixels
    int smallestTileSize = 50;
    bool useRandomTileMode = false;
    bool eraserMode = false;
    bool eraseFromTopToBottom = true;
    Ref<SceneObject> decoObjectSpecialFolder;
    Ref<SceneObject> fxObjectHolder;
    Ref<SceneObject> newSpecialObject;              // the preview; it is no part of the map

    void InitializeBackgroundLayer();
    void SetRandomTileMode(bool useRandomness) { useRandomTileMode = useRandomness; }
    /// Without a sprite, erases the tile that is there if `eraserMode` is on.
    void SetTile(Vec3 position, engine::Sprite* sprite, bool deleteObjectBelow, bool hasSpecialShader);
    engine::SpriteRenderer* CreateTile(Vec3 position, bool hasSpecialShader, SceneObject* swappedObject = nullptr);
    SceneObject* SetDecoObject(Vec2 objectPos, engine::Sprite* objectSprite, std::string_view sortingLayerName, int sortingOrderValue,
                               float scaleFactor, Color colorType, bool usesShader);
    void EraseObject(Vec2 position);
    void EraseGroundEnemy(Vec2 position);

    void CreateSpecialObject(const SceneObject* objectRef, std::string_view layerName, int sortingID);
    void AddChildToCurrentSpecialObject(const SceneObject* childObject, Vec3 childPos, float childRot, ChildSortingOrder sorting);
    void MoveSpecialObject(Vec2 pos);
    /// Puts a copy of the preview on the map.
    SceneObject* SetSpecialObject(LevelEditorType editorType, bool useSpecialShader, bool keepMaterial);
    void CreateAsSpecialShaderObject(SceneObject& obj, SceneObject& parentTr);
    GroundUnitSpawner* SetGroundEnemy(const GroundUnitSpawnerConfiguration& config, const SceneObject* groundUnitWeaponPrefab);

    // ---- history
    std::vector<UndoObject> tempNewObjects;
    int undoIndex = -1;                             // the last change that is not undone, or -1; later ones can be redone

    void InitializeUndoManager() { RemoveUndoObjects(); }
    void UndoLastObjects();
    void RedoLastObjects();
    /// Forgets the changes that could be redone.
    void RemovePartOfHistory();
    /// Forgets all changes. The map stays as it looks.
    void RemoveUndoObjects();

    // ---- choosing and changing
    HighlightObject currentHighlightObject;
    Ref<SceneObject> pickedObject;
    Vec3 pickedOffset;
    std::vector<HighlightObject> selectedObjects;
    Vec3 selectionRectStartPoint, selectionRectEndPoint;
    Rect selectionRect;
    bool movingSelectionActive = false;

    engine::SpriteRenderer* FindNearestSpriteRenderer(Vec2 position, float maxDistance, bool onlyDecoObjects) const;
    SceneObject* FindNearestObject(Vec2 position, float maxDistance, bool checkSortingOrder) const;
    SceneObject* GetMapObjectAtCursor(Vec2 pos);
    HighlightObject HighlightMapObject(Vec2 position, SceneObject* specificObject = nullptr);
    void ResetHighlightObject(HighlightObject* specificHighlightObject = nullptr);
    void PickObject(Vec2 position);
    void MovePickedObject(Vec2 position);
    void ReleaseDecoObject();
    void ModifySortingOrder(int modValue, LevelEditorType editorType);
    void ModifySortingLayer(int modValue, std::span<const std::string> availableLayers);
    void ModifyScaling(float modValue, LevelEditorType editorType);
    void ModifyGroundUnitID(int modValue);
    void SwapShader();
    void StartMultiSelection(Vec3 startPoint);
    void SetMultiSelection();
    void EndMultiSelection();
    void MoveSelectionObjects(Vec2 mousePos);

    // ---- roles of map objects for cameras, missions and events
    Ref<SceneObject> contextGameObject;             // the object whose role changes

    /// Gives `contextGameObject` an action. `swapObj` is an object or a sprite that can replace it.
    void SetSpecialInterest(SpecialInterestType interestType, engine::Living* swapObj, SceneObject* fxObj, TriggerType triggerType);
    void SetSpecialInterestAttribute(SpecialInterestType interestType, SceneObject* objectToSet = nullptr);
    void SetSpecialInterestAnimObject(std::string_view triggerString);
    void RemoveSpecialInterest();
    void UpdateSpecialInterestMaterials(SpecialInterestObject& sio);
    void UpdateSpecialInterestObjects();

    // ---- lines and boxes that editors draw over the map
    Color gridColor{0.4f, 0.4f, 0.4f, 1};
    bool showGizmo = true;                          // the grid
    bool drawGizmo = false;                         // a box around `gizmoObject`
    Ref<SceneObject> gizmoObject;
    Vec2 gizmoSize{1, 1};
    bool drawSelectionRect = false;
    bool drawDistanceLine = false;                  // for the next drawing only
    std::array<Vec3, 2> linePoints;

    void AddGizmoAt(SceneObject* targetGameObject);
    void RemoveGizmo() { AddGizmoAt(nullptr); }
    void DrawGroundUnitDistanceLine(const SceneObject& groundUnit, Vec3 lineDistance);
    static void SetNightLightFxColor(engine::Particle& particle, const LightObject& lightObject, Color particleColor);
    std::vector<OverlayShape> DrawOverlay();

private:
    Routine PauseNightLightFx();
    const LevelEditorSettings& Settings() const;
    void TakeMissingMaterials();
    SceneObject& ShaderFolder(SceneObject& parent, engine::Material* material);
    void Record(const UndoObject& change);
    void Remove(SceneObject* unwanted);
    void ShowPreviewAt(float seconds) const;
    SpecialInterestObject* GiveRole(SceneObject* target, SpecialInterestType interestType);

    int camTriggerCounter = 0;
    Ref<engine::Animator> selectedAnimObjAnimator;
    Ref<const engine::AnimationClip> selectedAnimObjAnimClip;
    float animTimer = 0;
    Vec2 selectionMoveStart;
};

} // namespace Vask
