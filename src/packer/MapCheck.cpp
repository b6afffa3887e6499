/*
 * Checks the height of things on a map and whether a level has land at all. `CheckMapTops` and
 * `CheckLand` work on the data of scenes, where positions are relative to the parent and have to
 * be added up. `CheckMapHeight` works on a built object and walks its source data alongside, so
 * that a message can point to the place in the source. Inner objects are searched by recursion.
 */
#include "packer/MapCheck.h"

#include "engine/base/Text.h"
#include "engine/content/FieldData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/SceneObject.h"
#include "packer/Item.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/MapRendererManager.h"

#include <algorithm>

namespace packer {

namespace {

constexpr int rows = Vask::MapRendererManager::rows;

bool IsTooHigh(const engine::SceneObject& object) { return object.Position().y >= rows; }

// Sprites count only below a LevelBackgroundLayer; inactive objects are included, since they may
// be switched on later.
bool HasSpriteTooHigh(const engine::SceneObject& object) {
    return std::ranges::any_of(object.GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive), [](const auto* sprite) {
        return IsTooHigh(*sprite->object) && sprite->object->template GetInParents<Vask::LevelBackgroundLayer>(engine::WithInactive);
    });
}

// Returns the fields that an object gives to its component of this class. Null if it has no such component.
const engine::Data* FieldsOf(const engine::Data& object, std::string_view className) {
    for (const engine::Data& component : object["components"]) {
        // A component can be written as a bare class name. Then its text is returned, so the
        // result is not null although it holds no fields.
        if (component.Text() == className) return &component;
        if (const engine::Data* fields = component.Find(className)) return fields;
    }
    return nullptr;
}

// A place is a list with y second; one with fewer than two entries counts as height 0.
float HeightOf(const engine::Data& place) { return place.Count() > 1 ? place.Items()[1].Float() : 0; }

// Returns the highest y at which a unit or target in the object stands, or to which it drives, measured from the object's parent.
// Returns nothing if the object has no units or targets.
std::optional<float> HighestFighter(const engine::Data& object) {
    std::optional<float> highest;
    const engine::Data* interest = FieldsOf(object, "SpecialInterestObject");
    if (interest && (*interest)["isMissionObject"].Bool()) highest = 0;
    for (std::string_view fighter : {"GroundUnitSpawner", "GroundWeapon", "Volcano", "DestroyableBackgroundObject"})
        if (const engine::Data* fields = FieldsOf(object, fighter))
            highest = std::max(0.0f, HeightOf((*fields)["spawnerConfiguration"]["movementTargetPosition"]));
    // An empty optional compares as less than any number, so `max` keeps whichever side has a
    // height.
    for (const engine::Data& child : object["children"]) highest = std::max(highest, HighestFighter(child));
    // Added after the children, whose heights are measured from this object. A child at 5 that
    // drives to 3 reaches 8; in a parent at 10 that becomes 18.
    if (highest) *highest += HeightOf(object["at"]);
    return highest;
}

bool HasLand(const engine::Data& object) {
    return FieldsOf(object, "LevelMap") || FieldsOf(object, "LevelBackgroundLayer") || std::ranges::any_of(object["children"], HasLand);
}

void CheckMapTop(const engine::Data& level, Items& items, engine::Problems& problems) {
    constexpr float seam = 18;
    const engine::Data* levelMap = FieldsOf(level, "LevelMap");
    const Item* map = levelMap ? items.Find((*levelMap)["map"].Text()) : nullptr;
    const engine::Data* details = map ? FieldsOf(map->data, "LevelPrefabDetails") : nullptr;
    if (!details) return;
    const engine::Data& bounds = (*details)["LevelBounds"];
    // Centre plus half the height is the top edge. With a centre of 50 and extents of 50 it lies
    // at 100, so the limit is 82; a fighter at exactly 82 passes.
    const float limit = std::round(HeightOf(bounds["center"]) + HeightOf(bounds["extents"])) - seam;
    // Heights are relative to the level object, whose own position is left out. A child without
    // fighters gives an empty optional, which is never above the limit.
    for (const engine::Data& thing : level["children"])
        if (const std::optional<float> height = HighestFighter(thing); height > limit)
            problems.Add(thing.Find("at") ? thing["at"] : thing,
                         engine::ToText("\"", thing["name"].Text(), "\" reaches y = ", *height, "; what fights has to stay out of the map's top ",
                                        seam, " units, at ", limit, " or below"));
}

} // namespace

void CheckMapTops(Items& items, engine::Problems& problems) {
    for (const Item& scene : items.All())
        if (scene.className == "SceneAsset")
            for (const engine::Data& level : scene.data["objects"]) CheckMapTop(level, items, problems);
}

void CheckLand(const Items& items, engine::Problems& problems) {
    // A level scene without any objects is reported too, because `none_of` holds for an empty
    // list.
    for (const Item& scene : items.All())
        if (scene.path.find("/LevelScenes/") != std::string::npos && std::ranges::none_of(scene.data["objects"], HasLand))
            problems.AddAt(scene.source, "this level has no land; its top object needs a map, \"components: [LevelMap: {map: Isles1}]\"");
}

// Reports each object that lies too high, but not the objects inside it, because the author has placed them together with it.
void CheckMapHeight(const engine::SceneObject& object, const engine::Data& source, engine::Problems& problems) {
    // Skips whole branches that hold no sprite too high, so an object that merely lies high
    // without such sprites is not reported.
    if (!HasSpriteTooHigh(object)) return;
    if (IsTooHigh(object)) {
        const engine::Data* place = source.Find("at");
        return problems.Add(place ? *place : source, engine::ToText("\"", object.name.Text(), "\" lies at y = ", object.Position().y,
                                                                    "; the sprites of a map have to lie below ", rows));
    }
    const auto sources = source["children"].Items();
    std::size_t index = 0;
    // Pairs children with their source by position, so both lists must have the same order. Built
    // children beyond the end of the source list are not looked at.
    for (const engine::SceneObject& child : object.Children())
        if (index < sources.size()) CheckMapHeight(child, sources[index++], problems);
}

} // namespace packer
