/*
 * Measures a map by merging the bounds of its water and tile renderers, found by object name, into
 * LevelBounds.
 */
#include "world/background/LevelPrefabDetails.h"

#include "engine/draw/Renderer.h"
#include "engine/object/Fields.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/MeshGenerator.h"

namespace Vask {

FIELDS(engine::Bounds, void, center, extents)
FIELDS(LevelPrefabDetails, Component, LevelBounds, lockBounds)

void LevelPrefabDetails::RecalculateLevelBounds() {
    // The water's mesh is rebuilt first, because its renderer's bounds are read below.
    if (auto* water = object->GetInChildren<MeshGenerator>(engine::WithInactive)) water->InitializeMesh();
    const auto* layer = object->GetInChildren<LevelBackgroundLayer>(engine::ActiveOnly);
    if (!layer) return;
    LevelBounds = {};
    for (const engine::Renderer* renderer : layer->object->GetAllInChildren<engine::Renderer>(engine::ActiveOnly)) {
        const std::string& name = renderer->object->name;
        if (name != "WATER" && name.find("TILES_") == name.npos) continue;
        engine::Bounds bounds = renderer->GetBounds();
        // Makes the bounds independent of where the map stands: a centre at height 50 counts as 40
        // if this object's local height is 10.
        bounds.center -= object->LocalPosition();
        LevelBounds.Include(bounds);
    }
}

} // namespace Vask
