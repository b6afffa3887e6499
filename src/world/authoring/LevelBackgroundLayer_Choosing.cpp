#include "world/background/LevelBackgroundLayer.h"

#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "units/ground/GroundUnitSpawner.h"
#include "world/authoring/LevelEditorSettings.h"
#include "world/authoring/MapParts.h"
#include "world/background/SpecialInterestObject.h"
#include "world/background/UVEncoder.h"

#include <algorithm>

namespace Vask {

using engine::Renderer;
using engine::SpriteRenderer;
using engine::WithInactive;

static constexpr float cursorReach = 1.5f;

// ---- finding

SpriteRenderer* LevelBackgroundLayer::FindNearestSpriteRenderer(Vec2 position, float maxDistance, bool onlyDecoObjects) const {
    const SceneObject* folder = onlyDecoObjects ? Map().Find(Settings().objectLayerName) : object;
    if (!folder) return nullptr;
    SpriteRenderer *nearest = nullptr, *tile = nullptr;
    float best = engine::Infinity;
    for (SpriteRenderer* sprite : folder->GetAllInChildren<SpriteRenderer>(engine::ActiveOnly)) {
        const float distance = glm::distance(Vec2(sprite->object->Position()), position);
        if (distance >= maxDistance || distance > best) continue;
        best = distance;
        nearest = sprite;
        if (!MapParts::NameHas(*sprite->object, "TILE")) continue;
        if (!tile || (eraseFromTopToBottom ? sprite->sortingOrder >= tile->sortingOrder : sprite->sortingOrder <= tile->sortingOrder))
            tile = sprite;
    }
    return tile ? tile : nearest;
}

SceneObject* LevelBackgroundLayer::FindNearestObject(Vec2 position, float maxDistance, bool checkSortingOrder) const {
    SceneObject* found = nullptr;
    // The rank of `found`. With `checkSortingOrder` the object drawn on top wins. Otherwise, and among equals, the nearest wins.
    std::tuple<int, int, float> best;
    for (const SceneObject& section : Map().Children()) {
        if (section.name.Text() == Settings().tileLayerName || section.name.Text() == Settings().backgroundName) continue;
        for (SceneObject* candidate : MapParts::ObjectsIn(section)) {
            const float distance = glm::distance(Vec2(candidate->Position()), position);
            if (!candidate->IsActiveSelf() || distance > maxDistance) continue;
            const auto* look = checkSortingOrder ? candidate->GetInChildren<Renderer>(engine::ActiveOnly) : nullptr;
            const std::tuple rank{look ? engine::SortingLayerNames::Rank(look->sortingLayer) : -1, look ? look->sortingOrder : 0, -distance};
            if (found && rank < best) continue;
            found = candidate;
            best = rank;
        }
    }
    return found;
}

SceneObject* LevelBackgroundLayer::GetMapObjectAtCursor(Vec2 pos) {
    SceneObject* nearest = FindNearestObject(pos, cursorReach, false);
    if (!nearest || nearest == gizmoObject.Get()) return nearest;
    gizmoSize = {};
    for (const SpriteRenderer* sprite : nearest->GetAllInChildren<SpriteRenderer>(engine::ActiveOnly))
        gizmoSize = glm::max(gizmoSize, Vec2(sprite->GetBounds().Size()));
    return nearest;
}

// ---- the highlight

static void ShowEffectsAnew(const LevelBackgroundLayer::HighlightObject& highlight) {
    for (const Ref<engine::ParticleSystem>& effect : highlight.highlightFxSystems)
        if (effect) effect->RunAhead(MapParts::effectPreviewTime, false);
}

LevelBackgroundLayer::HighlightObject LevelBackgroundLayer::HighlightMapObject(Vec2 position, SceneObject* specificObject) {
    if (pickedObject) return {};
    ResetHighlightObject();
    SceneObject* chosen = specificObject ? specificObject : FindNearestObject(position, cursorReach, false);
    if (!chosen) return {};
    HighlightObject highlight;
    highlight.highlightGameObject = chosen;
    highlight.highlightInterest = chosen->Get<SpecialInterestObject>();
    for (Renderer* renderer : chosen->GetAllInChildren<Renderer>(WithInactive)) {
        highlight.objectRenderers.push_back(renderer);
        highlight.originalColors.push_back(MapParts::ColorOf(*renderer));
        highlight.originalMaterials.push_back(renderer->material);
        MapParts::SetColor(*renderer, {1, 0, 0, 1});
        if (auto* effect = dynamic_cast<engine::ParticleSystem*>(renderer)) {
            highlight.highlightFxSystems.push_back(effect);
            highlight.objectType = "FX OBJECT";
        } else if (dynamic_cast<SpriteRenderer*>(renderer)) {
            renderer->material = spriteDefaultSaturationMaterial;
            highlight.objectType = "DECO OBJECT";
        }
    }
    ShowEffectsAnew(highlight);
    if (chosen->GetInChildren<engine::Animator>(WithInactive)) highlight.objectType = "ANIM OBJECT";
    highlight.objectGroundUnitSpawner = chosen->GetInChildren<GroundUnitSpawner>(WithInactive);
    if (highlight.objectGroundUnitSpawner) highlight.objectType = "GROUND ENEMY";
    if (!specificObject) currentHighlightObject = highlight;
    return highlight;
}

void LevelBackgroundLayer::ResetHighlightObject(HighlightObject* specificHighlightObject) {
    const HighlightObject ended = std::exchange(specificHighlightObject ? *specificHighlightObject : currentHighlightObject, {});
    for (std::size_t i = 0; i < ended.objectRenderers.size(); ++i) {
        Renderer* renderer = ended.objectRenderers[i].Get();
        if (!renderer) continue;
        MapParts::SetColor(*renderer, ended.originalColors[i]);
        renderer->material = ended.originalMaterials[i];
    }
    ShowEffectsAnew(ended);
    if (!ended.highlightGameObject) return;
    // The special shader expects a sprite's colour to say where the sprite lies in its texture. After SwapShader, the colours
    // that were restored above do not say this, so they are computed anew.
    const SceneObject* folder = ended.highlightGameObject->Parent();
    if (auto* encoder = folder ? folder->Get<UVEncoder>() : nullptr) encoder->InitializeMaterialProperties();
    if (specificHighlightObject) ResetHighlightObject();
}

void LevelBackgroundLayer::PickObject(Vec2 position) {
    if (pickedObject || !currentHighlightObject.highlightGameObject) return;
    pickedObject = currentHighlightObject.highlightGameObject;
    pickedOffset = Vec3(Vec2(pickedObject->Position()) - position, 0);
    ResetHighlightObject();
}

void LevelBackgroundLayer::MovePickedObject(Vec2 position) {
    if (!pickedObject) return;
    pickedObject->SetPosition(Vec3(position, 0) + pickedOffset);
    hasBeenChanged = true;
}

void LevelBackgroundLayer::ReleaseDecoObject() {
    pickedObject = nullptr;
    ResetHighlightObject();
}

// ---- editing the highlighted object

void LevelBackgroundLayer::ModifySortingOrder(int modValue, LevelEditorType) {
    for (const Ref<Renderer>& renderer : currentHighlightObject.objectRenderers) {
        if (renderer) renderer->sortingOrder += modValue;
        hasBeenChanged = true;
    }
}

void LevelBackgroundLayer::ModifySortingLayer(int modValue, std::span<const std::string> availableLayers) {
    const std::vector<Ref<Renderer>>& renderers = currentHighlightObject.objectRenderers;
    if (renderers.empty() || !renderers.front() || availableLayers.empty()) return;
    const auto now = std::ranges::find(availableLayers, renderers.front()->SortingLayerName());
    const int index = now == availableLayers.end() ? 0 : int(now - availableLayers.begin());
    const std::string& wanted = availableLayers[std::size_t(std::clamp(index + modValue, 0, int(availableLayers.size()) - 1))];
    for (const Ref<Renderer>& renderer : renderers)
        if (renderer) renderer->SetSortingLayer(wanted);
    hasBeenChanged = true;
}

void LevelBackgroundLayer::ModifyScaling(float modValue, LevelEditorType) {
    SceneObject* chosen = currentHighlightObject.highlightGameObject.Get();
    if (!chosen) return;
    for (const Ref<engine::ParticleSystem>& effect : currentHighlightObject.highlightFxSystems)
        if (effect) effect->object->SetLocalScale(effect->object->LocalScale() + modValue);
    if (currentHighlightObject.highlightFxSystems.empty()) chosen->SetLocalScale(chosen->LocalScale() + Vec3(modValue, modValue, 0));
    hasBeenChanged = true;
}

void LevelBackgroundLayer::ModifyGroundUnitID(int modValue) {
    if (!currentHighlightObject.objectGroundUnitSpawner) return;
    currentHighlightObject.objectGroundUnitSpawner->spawnerConfiguration.specificID += modValue;
    hasBeenChanged = true;
}

void LevelBackgroundLayer::SwapShader() {
    HighlightObject& highlight = currentHighlightObject;
    SceneObject* chosen = highlight.highlightGameObject.Get();
    if (!chosen || !chosen->Parent()) return;
    bool getsShader = false;
    for (std::size_t i = 0; i < highlight.objectRenderers.size(); ++i) {
        const bool wasPlain = highlight.originalMaterials[i].Get() == spriteDefaultSaturationMaterial.Get();
        highlight.originalMaterials[i] = wasPlain ? specialShaderObjectMaterial : spriteDefaultSaturationMaterial;
        highlight.originalColors[i] = wasPlain ? Color{0, 0, 0, 0} : Color();
        getsShader |= wasPlain;
    }
    SceneObject* section = chosen->Parent()->name == MapParts::shaderFolder ? chosen->Parent()->Parent() : chosen->Parent();
    decoObjectSpecialFolder = &ShaderFolder(*section, specialShaderObjectMaterial.Get());
    chosen->SetParent(getsShader ? decoObjectSpecialFolder.Get() : section, engine::KeepWorld);
    decoObjectSpecialFolder->Get<UVEncoder>()->InitializeUV(true);
    hasBeenChanged = true;
}

// ---- selecting several objects

void LevelBackgroundLayer::StartMultiSelection(Vec3 startPoint) {
    selectionRectStartPoint = selectionRectEndPoint = startPoint;
    drawSelectionRect = true;
    ResetHighlightObject();
}

void LevelBackgroundLayer::SetMultiSelection() {
    EndMultiSelection();
    const auto selectIn = [&](const SceneObject& folder) {
        for (SceneObject* each : MapParts::ObjectsIn(folder))
            if (each->IsActiveSelf() && selectionRect.Contains(each->Position())) selectedObjects.push_back(HighlightMapObject({}, each));
    };
    for (const SceneObject& section : Map().Children()) {
        if (section.name.Text() != Settings().tileLayerName) selectIn(section);
        else for (const SceneObject& tiles : section.Children())
            if (tiles.name.Text() != Settings().backgroundName) selectIn(tiles);
    }
}

void LevelBackgroundLayer::EndMultiSelection() {
    drawSelectionRect = movingSelectionActive = false;
    for (HighlightObject& selected : std::exchange(selectedObjects, {})) ResetHighlightObject(&selected);
}

void LevelBackgroundLayer::MoveSelectionObjects(Vec2 mousePos) {
    const bool begins = !std::exchange(movingSelectionActive, true);
    if (begins) selectionMoveStart = mousePos;
    const Vec2 way = glm::trunc((mousePos - selectionMoveStart) * 2.0f);
    for (HighlightObject& selected : selectedObjects) {
        if (!selected.highlightGameObject) continue;
        if (begins) selected.highlightObjectDefaultPos = selected.highlightGameObject->Position();
        selected.highlightGameObject->SetPosition(selected.highlightObjectDefaultPos + Vec3(way, 0));
        hasBeenChanged = true;
    }
}

// ---- lines and boxes that editors draw over the map

void LevelBackgroundLayer::AddGizmoAt(SceneObject* targetGameObject) {
    gizmoObject = targetGameObject;
    drawGizmo = targetGameObject;
}

void LevelBackgroundLayer::DrawGroundUnitDistanceLine(const SceneObject& groundUnit, Vec3 lineDistance) {
    linePoints = {groundUnit.Position(), groundUnit.Position() + lineDistance};
    drawDistanceLine = true;
}

void LevelBackgroundLayer::SetNightLightFxColor(engine::Particle& particle, const LightObject&, Color particleColor) {
    const auto toByte = [](float part) { return engine::RoundHalfEven(engine::Clamp01(part) * 255) / 255; };
    particle.startColor = {toByte(particleColor.r), toByte(particleColor.g), toByte(particleColor.b), toByte(particleColor.a)};
}

std::vector<LevelBackgroundLayer::OverlayShape> LevelBackgroundLayer::DrawOverlay() {
    constexpr float gridStep = TILE_SCALE * 100 / PIXEL_TO_UNITS, gridTop = 100;
    constexpr Color yellow{1, 0.92f, 0.016f, 1}, magenta{1, 0, 1, 1};
    TakeMissingMaterials();
    std::vector<OverlayShape> shapes;
    const auto line = [&](Vec2 from, Vec2 to, Color color) { shapes.push_back({OverlayShape::Line, from, to, color}); };
    const auto box = [&](Vec2 middle, Vec2 size, Color color) {
        shapes.push_back({OverlayShape::Box, middle - size / 2.0f, middle + size / 2.0f, color});
    };
    const auto way = [&](Vec2 from, Vec2 to, Color color) {
        line(from, to, color);
        box(to, Vec2(0.25f), color);
    };
    if (showGizmo) {
        for (float x = -LEVEL_WIDTH; x <= LEVEL_WIDTH; x += gridStep) line({x, LEVEL_START_Y}, {x, gridTop}, gridColor);
        for (float y = LEVEL_START_Y; y < gridTop; y += gridStep) line({-LEVEL_WIDTH, y}, {LEVEL_WIDTH, y}, gridColor);
        for (float x : {-LEVEL_WIDTH, LEVEL_WIDTH}) line({x, LEVEL_START_Y}, {x, gridTop}, yellow);
    }
    if (drawGizmo && gizmoObject) box(gizmoObject->Position(), gizmoSize, yellow);
    if (drawSelectionRect) {
        const Vec2 low = glm::min(selectionRectStartPoint, selectionRectEndPoint), high = glm::max(selectionRectStartPoint, selectionRectEndPoint);
        selectionRect = {low.x, low.y, high.x - low.x, high.y - low.y};
        shapes.push_back({OverlayShape::FilledBox, low, high, {0.9f, 0.3f, 0, 0.5f}});
    }
    if (std::exchange(drawDistanceLine, false)) {
        way(linePoints[0], linePoints[1], yellow);
    } else if (const GroundUnitSpawner* spawner = currentHighlightObject.objectGroundUnitSpawner.Get()) {
        const Vec3 home = spawner->object->Position(), target = spawner->spawnerConfiguration.movementTargetPosition;
        if (target != Vec3(0)) way(home, home + target, magenta);
    }
    return shapes;
}

} // namespace Vask
