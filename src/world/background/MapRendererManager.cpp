#include "world/background/MapRendererManager.h"

#include "engine/animation/Animator.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "units/ground/GroundUnitSpawner.h"
#include "world/background/SpecialInterestObject.h"

#include <algorithm>
#include <cmath>

namespace Vask {

FIELDS(MapRendererManager, UpdateBaseMono)

static constexpr int safetyFrameSize = 3;       // rows shown beyond the upper edge of a view; beyond the lower edge, one fewer

// Returns whether another class shows and hides the sprite. A lamp that is out, for example, must not come on with its row.
static bool IsSwitchedByOthers(const SceneObject& sprite) {
    for (const SceneObject* part = &sprite; part; part = part->Parent())
        if (part->name.Text().starts_with("LIGHT_")) return true;
    return sprite.GetInParents<SpecialInterestObject>(engine::WithInactive) || sprite.GetInParents<GroundUnitSpawner>(engine::WithInactive) ||
           sprite.GetInParents<engine::Animator>(engine::WithInactive);
}

void MapRendererManager::Initialize(engine::Camera* mainBackgroundCam, engine::Camera* auxCam,
                                    const std::vector<Ref<engine::SpriteRenderer>>& mapSprites) {
    m_CamRef = mainBackgroundCam;
    m_AuxCamRef = auxCam;
    m_RenderLines.assign(rows, {});
    for (const Ref<engine::SpriteRenderer>& sprite : mapSprites) {
        if (!sprite || IsSwitchedByOthers(*sprite->object)) continue;
        const float height = sprite->object->Position().y;
        if (height >= rows) continue;           // sprites above all rows are always enabled
        m_RenderLines[std::size_t(std::max(0.0f, height))].m_SpriteRenderer.push_back(sprite);
        sprite->SetEnabled(false);
    }
}

namespace {

struct Range {
    int below = 0, above = 0;                   // the nearest rows that are not shown
    bool Has(int row) const { return below < row && row < above; }
};

Range SeenBy(const engine::Camera* camera, float halfHeight) {
    if (!camera || !camera->IsOn()) return {};
    const float height = camera->object->Position().y;
    return {int(std::floor(height - halfHeight)) - safetyFrameSize, int(std::floor(height + halfHeight)) + 1 + safetyFrameSize};
}

} // namespace

void MapRendererManager::UpdateMap() {
    if (!m_CamRef) return;
    const Range main = SeenBy(m_CamRef.Get(), m_CamRef->size), aux = SeenBy(m_AuxCamRef.Get(), m_CamRef->size);
    for (int row = 0; row < int(m_RenderLines.size()); ++row) {
        RenderLine& line = m_RenderLines[std::size_t(row)];
        const bool isSeen = main.Has(row) || aux.Has(row);
        if (line.m_Enabled == isSeen) continue;
        line.m_Enabled = isSeen;
        for (const Ref<engine::SpriteRenderer>& sprite : line.m_SpriteRenderer)
            if (sprite) sprite->SetEnabled(isSeen);
    }
}

} // namespace Vask
