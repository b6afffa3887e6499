#include "world/background/LevelBackgroundLayer.h"

#include "database/units/GroundUnitData.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "units/ground/GroundUnitSpawner.h"
#include "world/authoring/LevelEditorSettings.h"
#include "world/authoring/MapParts.h"
#include "world/background/UVEncoder.h"

#include <algorithm>

namespace Vask {

using engine::Renderer;
using engine::SpriteRenderer;
using engine::WithInactive;

const LevelEditorSettings& LevelBackgroundLayer::Settings() const { return LevelEditorSettings::OrDefaults(editorSettingsReference.Get()); }

void LevelBackgroundLayer::TakeMissingMaterials() {
    if (!specialShaderMaterial) specialShaderMaterial = Settings().specialShaderTileMat;
    if (!specialShaderObjectMaterial) specialShaderObjectMaterial = Settings().specialShaderObjMat;
    if (!spriteDefaultSaturationMaterial) spriteDefaultSaturationMaterial = Settings().spriteSaturationMaterial;
}

void LevelBackgroundLayer::InitializeBackgroundLayer() {
    TakeMissingMaterials();
    fxObjectHolder = Map().Find(Settings().fxLayerName);
    fxControlSystem = fxObjectHolder ? fxObjectHolder->Get<engine::ParticleSystem>() : nullptr;
    if (fxControlSystem) {
        fxControlSystem->playOnActivate = true;
        fxControlSystem->RunAhead(MapParts::effectPreviewTime);
    }
    ReleaseDecoObject();
    CreateSpecialObject(nullptr, {}, 0);
    contextGameObject = nullptr;
}

SceneObject& LevelBackgroundLayer::ShaderFolder(SceneObject& parent, engine::Material* material) {
    SceneObject& folder = MapParts::Folder(parent, MapParts::shaderFolder);
    folder.GetOrAdd<UVEncoder>()->uvMaterial = material;
    return folder;
}

// ---- history

static void Flip(const Ref<SceneObject>& object) {
    if (object) object->SetActive(!object->IsActiveSelf());
}

static void DestroyIfOff(const Ref<SceneObject>& object) {
    if (object && !object->IsActiveSelf()) engine::DestroyNow(object.Get());
}

static void Apply(const LevelBackgroundLayer::UndoObject& change, bool holds) {
    Flip(change.addedGameobject);
    Flip(change.removedGameObject);
    const auto& [old, replacement] = change.swappedGameObject;
    if (old) old->SetActive(!holds);
    if (replacement) replacement->SetActive(holds);
}

void LevelBackgroundLayer::Record(const UndoObject& change) {
    RemovePartOfHistory();
    tempNewObjects.push_back(change);
    ++undoIndex;
    hasBeenChanged = true;
}

void LevelBackgroundLayer::UndoLastObjects() {
    if (undoIndex < 0 || tempNewObjects.empty()) return;
    Apply(tempNewObjects[std::size_t(undoIndex--)], false);
    hasBeenChanged = true;
}

void LevelBackgroundLayer::RedoLastObjects() {
    if (undoIndex + 1 >= int(tempNewObjects.size())) return;
    const UndoObject& change = tempNewObjects[std::size_t(++undoIndex)];
    Apply(change, true);
    if (change.pSystemComponent) change.pSystemComponent->RunAhead(MapParts::effectPreviewTime);
    hasBeenChanged = true;
}

// Destroys the objects that undone changes had added. Those that the changes had removed are back on the map, and stay.
void LevelBackgroundLayer::RemovePartOfHistory() {
    for (; int(tempNewObjects.size()) > undoIndex + 1; tempNewObjects.pop_back()) {
        DestroyIfOff(tempNewObjects.back().addedGameobject);
        DestroyIfOff(tempNewObjects.back().swappedGameObject[1]);
    }
}

void LevelBackgroundLayer::RemoveUndoObjects() {
    RemovePartOfHistory();
    for (const UndoObject& change : std::exchange(tempNewObjects, {}))
        for (const Ref<SceneObject>& each : {change.removedGameObject, change.swappedGameObject[0], change.swappedGameObject[1]})
            DestroyIfOff(each);
    undoIndex = -1;
}

// ---- tiles and decoration

void LevelBackgroundLayer::SetTile(Vec3 position, engine::Sprite* sprite, bool, bool hasSpecialShader) {
    const SpriteRenderer* below = FindNearestSpriteRenderer(position, sprite ? float(tileDefaultSize) / 100 : 1, false);
    if (!sprite) return Remove(eraserMode && below ? below->object : nullptr);
    if (below && below->sprite.Get() == sprite) return;
    SpriteRenderer* tile = CreateTile(position, hasSpecialShader);
    tile->sprite = sprite;
    if (hasSpecialShader) tile->object->Parent()->Get<UVEncoder>()->InitializeUV(true);
}

SpriteRenderer* LevelBackgroundLayer::CreateTile(Vec3 position, bool hasSpecialShader, SceneObject* swappedObject) {
    TakeMissingMaterials();
    SceneObject* folder = &MapParts::Folder(*object, parentLayerName);
    if (hasSpecialShader) {
        engine::LogInfo("SPECIAL SHADER OBJECT");
        folder = &ShaderFolder(*folder, specialShaderMaterial.Get());
    }
    SceneObject& tile = MapParts::Make("TILES_" + tileSetName, *folder);
    tile.SetLocalScale({TILE_SCALE, TILE_SCALE, 1});
    tile.SetPosition(position);
    auto* renderer = tile.Add<SpriteRenderer>();
    renderer->SetSortingLayer(tileSortingLayer);
    renderer->sortingOrder = tileSortingOrder;
    renderer->material = hasSpecialShader ? specialShaderMaterial : spriteDefaultSaturationMaterial;
    Record(swappedObject ? UndoObject{.swappedGameObject = {swappedObject, &tile}} : UndoObject{.addedGameobject = &tile});
    if (swappedObject) swappedObject->SetActive(false);
    return renderer;
}

SceneObject* LevelBackgroundLayer::SetDecoObject(Vec2 objectPos, engine::Sprite* objectSprite, std::string_view sortingLayerName,
                                                 int sortingOrderValue, float scaleFactor, Color colorType, bool usesShader) {
    if (!objectSprite) return nullptr;
    SceneObject& folder = MapParts::Folder(Map(), Settings().objectLayerName);
    SceneObject& deco = MapParts::Make(objectSprite->Name(), folder);
    deco.SetPosition(Vec3(objectPos, 0));
    deco.SetLocalScale({scaleFactor, scaleFactor, 1});
    auto* renderer = deco.Add<SpriteRenderer>();
    renderer->sprite = objectSprite;
    renderer->SetSortingLayer(sortingLayerName);
    renderer->sortingOrder = sortingOrderValue;
    renderer->color = colorType;
    if (usesShader) CreateAsSpecialShaderObject(deco, folder);
    Record({.addedGameobject = &deco});
    return &deco;
}

void LevelBackgroundLayer::CreateAsSpecialShaderObject(SceneObject& obj, SceneObject& parentTr) {
    TakeMissingMaterials();
    decoObjectSpecialFolder = &ShaderFolder(parentTr, specialShaderObjectMaterial.Get());
    obj.SetParent(decoObjectSpecialFolder.Get(), engine::KeepWorld);
    for (SpriteRenderer* sprite : obj.GetAllInChildren<SpriteRenderer>(WithInactive)) sprite->material = specialShaderObjectMaterial;
    decoObjectSpecialFolder->Get<UVEncoder>()->InitializeUV(true);
}

static constexpr float eraserReach = 1.5f;

void LevelBackgroundLayer::Remove(SceneObject* unwanted) {
    if (!unwanted) return;
    Record({.removedGameObject = unwanted});
    unwanted->SetActive(false);
}

void LevelBackgroundLayer::EraseObject(Vec2 position) { Remove(FindNearestObject(position, eraserReach, true)); }

void LevelBackgroundLayer::EraseGroundEnemy(Vec2 position) {
    SceneObject* nearest = FindNearestObject(position, eraserReach, true);
    const auto* spawner = nearest ? nearest->GetInParents<GroundUnitSpawner>(WithInactive) : nullptr;
    Remove(spawner ? spawner->object : nearest);
}

// ---- whole objects: first a preview, then copies of it

void LevelBackgroundLayer::CreateSpecialObject(const SceneObject* objectRef, std::string_view layerName, int sortingID) {
    if (newSpecialObject) engine::DestroyNow(newSpecialObject.Get());
    selectedAnimObjAnimator = nullptr;
    selectedAnimObjAnimClip = nullptr;
    animTimer = 0;
    newSpecialObject = objectRef ? engine::Instantiate(objectRef) : nullptr;
    if (!newSpecialObject) return;
    const std::string& name = objectRef->name;
    newSpecialObject->name = name.substr(0, name.find("(Clone)"));
    newSpecialObject->SetLayerOfAll(engine::LayerNames::Find("Background"));
    for (Renderer* renderer : newSpecialObject->GetAllInChildren<Renderer>(WithInactive)) {
        renderer->SetSortingLayer(layerName);
        renderer->sortingOrder += sortingID;
    }
    if (newSpecialObject->GetInChildren<GroundUnit>(WithInactive)) return;
    selectedAnimObjAnimator = newSpecialObject->GetInChildren<engine::Animator>(WithInactive);
    if (selectedAnimObjAnimator) selectedAnimObjAnimClip = selectedAnimObjAnimator->FirstClip();
}

void LevelBackgroundLayer::AddChildToCurrentSpecialObject(const SceneObject* childObject, Vec3 childPos, float childRot,
                                                          ChildSortingOrder sorting) {
    if (!newSpecialObject || !childObject) return;
    const std::vector<SpriteRenderer*> before = newSpecialObject->GetAllInChildren<SpriteRenderer>(WithInactive);
    SceneObject* child = engine::Instantiate(childObject, newSpecialObject.Get());
    child->SetLocalPosition(childPos);
    child->SetLocalScale(1);
    child->SetLocalAngles({0, 0, childRot});
    child->SetLayerOfAll(newSpecialObject->Layer());

    const std::vector<SpriteRenderer*> added = child->GetAllInChildren<SpriteRenderer>(WithInactive);
    if (sorting == ChildSortingOrder::NO_CHANGE || before.empty() || added.empty()) return;
    const auto [lowest, highest] = std::ranges::minmax(before, {}, &Renderer::sortingOrder);
    const int highestAdded = std::ranges::max(added, {}, &Renderer::sortingOrder)->sortingOrder;
    const int shift = sorting == ChildSortingOrder::ON_TOP ? highest->sortingOrder + 1 : lowest->sortingOrder - highestAdded - 1;
    for (SpriteRenderer* sprite : added) {
        sprite->sortingLayer = before.front()->sortingLayer;
        sprite->sortingOrder += shift;
    }
}

void LevelBackgroundLayer::ShowPreviewAt(float seconds) const {
    if (selectedAnimObjAnimator && selectedAnimObjAnimClip) selectedAnimObjAnimator->ShowPoseAt(seconds);
}

void LevelBackgroundLayer::MoveSpecialObject(Vec2 pos) {
    constexpr float previewStep = 0.005f;       // seconds by which each call advances the object's animation
    if (!newSpecialObject) return;
    newSpecialObject->SetPosition(Vec3(pos, 0));
    if (!selectedAnimObjAnimClip) return;
    ShowPreviewAt(animTimer);
    animTimer += previewStep;
    if (animTimer >= selectedAnimObjAnimClip->length) animTimer = 0;
}

SceneObject* LevelBackgroundLayer::SetSpecialObject(LevelEditorType editorType, bool useSpecialShader, bool keepMaterial) {
    if (!newSpecialObject) return nullptr;
    ShowPreviewAt(0);
    SceneObject* placed = engine::Instantiate(newSpecialObject.Get());
    placed->name = newSpecialObject->name;
    if (keepMaterial) {
        placed->tag = MapParts::keepMaterial;
        for (Renderer* renderer : placed->GetAllInChildren<Renderer>(WithInactive))
            if (renderer->object->tag == "Untagged") renderer->object->tag = MapParts::keepMaterial;
    }

    const bool isEffect = editorType == LevelEditorType::FX_OBJECT_EDITOR;
    SceneObject* folder = nullptr;
    if (isEffect) folder = &MapParts::Folder(Map(), Settings().fxLayerName);
    else if (editorType == LevelEditorType::DECO_OBJECT_EDITOR) folder = &MapParts::Folder(Map(), Settings().objectLayerName);
    else if (editorType == LevelEditorType::ANIM_OBJECT_EDITOR) folder = &MapParts::Folder(Map(), Settings().animLayerName);
    placed->SetParent(folder, engine::KeepWorld);
    if (isEffect) {
        fxObjectHolder = folder;
        fxControlSystem = folder->GetOrAdd<engine::ParticleSystem>();
        fxControlSystem->RunAhead(MapParts::effectPreviewTime);
    }

    if (useSpecialShader && folder && !isEffect) CreateAsSpecialShaderObject(*placed, *folder);
    else if (!keepMaterial)
        for (SpriteRenderer* sprite : placed->GetAllInChildren<SpriteRenderer>(WithInactive)) sprite->material = spriteDefaultSaturationMaterial;
    Record({.addedGameobject = placed, .pSystemComponent = isEffect ? placed->GetInChildren<engine::ParticleSystem>(WithInactive) : nullptr});
    return placed;
}

GroundUnitSpawner* LevelBackgroundLayer::SetGroundEnemy(const GroundUnitSpawnerConfiguration& config, const SceneObject* groundUnitWeaponPrefab) {
    if (!newSpecialObject) return nullptr;
    SceneObject& home = MapParts::Make(newSpecialObject->name.Text(), MapParts::Folder(Map(), Settings().enemyLayerName));
    home.SetPosition(newSpecialObject->Position());
    auto* spawner = home.Add<GroundUnitSpawner>();
    spawner->InitializeSpawner(config);
    if (const auto* shown = newSpecialObject->GetInChildren<SpriteRenderer>(WithInactive))
        for (SpriteRenderer* sprite : home.GetAllInChildren<SpriteRenderer>(WithInactive)) sprite->sortingLayer = shown->sortingLayer;
    if (groundUnitWeaponPrefab && home.ChildCount() > 0 && config.unitData && !config.unitData->weaponSlots.empty()) {
        const WeaponSlotData& slot = config.unitData->weaponSlots.front();
        SceneObject* weapon = engine::Instantiate(groundUnitWeaponPrefab, home.Child(0));
        weapon->SetLocalPosition(slot.weaponSlotPosition);
        weapon->SetLocalAngles({0, 0, slot.initialAngle});
    }
    Record({.addedGameobject = &home});
    return spawner;
}

} // namespace Vask
