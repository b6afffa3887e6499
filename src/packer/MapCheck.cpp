#include "packer/MapCheck.h"

#include "engine/base/Text.h"
#include "engine/content/FieldData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/SceneObject.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/MapRendererManager.h"

#include <algorithm>

namespace packer {

namespace {

constexpr int rows = Vask::MapRendererManager::rows;

bool IsTooHigh(const engine::SceneObject& object) { return object.Position().y >= rows; }

bool HasSpriteTooHigh(const engine::SceneObject& object) {
    return std::ranges::any_of(object.GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive), [](const auto* sprite) {
        return IsTooHigh(*sprite->object) && sprite->object->template GetInParents<Vask::LevelBackgroundLayer>(engine::WithInactive);
    });
}

} // namespace

// The outermost object is named, since that is the one which the author has placed.
void CheckMapHeight(const engine::SceneObject& object, const engine::Data& source, engine::Problems& problems) {
    if (!HasSpriteTooHigh(object)) return;
    if (IsTooHigh(object)) {
        const engine::Data* place = source.Find("at");
        return problems.Add(place ? *place : source, engine::ToText("\"", object.name.Text(), "\" lies at y = ", object.Position().y,
                                                                    "; the sprites of a map have to lie below ", rows));
    }
    const auto sources = source["children"].Items();
    std::size_t index = 0;
    for (const engine::SceneObject& child : object.Children())
        if (index < sources.size()) CheckMapHeight(child, sources[index++], problems);
}

} // namespace packer
