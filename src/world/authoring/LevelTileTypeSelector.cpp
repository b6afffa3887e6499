/*
 * Sorts the sprites of a tile type and takes out those that show nothing. `sortedSprites` is a
 * copy of `tileSprites`, renewed after each of these steps, and the shader flags are matched to
 * `tileSprites` by position.
 */
#include "world/authoring/LevelTileTypeSelector.h"

#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"

#include <algorithm>

namespace Vask {

FIELDS(LevelTileTypeSelector, Component, tileType, tileSprites, tileSpritesSpecialShader, sheetDimensions, tilePixelToUnitsSize,
       sortedSprites, emptySprites)

// Returns a key for sorting by name, in which capitals count only between names that are otherwise the same.
static std::pair<std::string, std::string> DictionaryKey(const Ref<engine::Sprite>& sprite) {
    const std::string name = sprite ? sprite->Name() : "";
    std::string lower = name;
    for (char& letter : lower)
        if (letter >= 'A' && letter <= 'Z') letter = char(letter - 'A' + 'a');
    // "Tile" and "tile" share the first half of the key, and the second half puts "Tile" first.
    // Null counts as an empty name and sorts to the front.
    return {lower, name};
}

static bool IsBlank(const engine::Sprite* sprite) {
    if (!sprite || !sprite->texture) return false;
    const Rect& part = sprite->rect;
    // The sprite's y counts from the bottom and the row to read from the top. In a texture 100
    // high, a sprite from 60 to 80 starts at row 20.
    const engine::Picture picture =
        sprite->texture->ReadPixels(int(part.x), sprite->texture->Height() - int(part.Max().y), int(part.width), int(part.height));
    // Only fully transparent white counts as blank; transparent pixels of another colour do not.
    return std::ranges::all_of(picture.pixels, [](engine::Pixel pixel) { return pixel == engine::Pixel{255, 255, 255, 0}; });
}

void LevelTileTypeSelector::UpdateSortedSprites() {
    std::ranges::stable_sort(tileSprites, {}, DictionaryKey);
    sortedSprites = tileSprites;
}

void LevelTileTypeSelector::CheckBoolList() {
    if (tileSpritesSpecialShader.size() > tileSprites.size()) tileSpritesSpecialShader.pop_back();
    else tileSpritesSpecialShader.resize(tileSprites.size());
}

void LevelTileTypeSelector::UpdateBoolList(int index, bool shaderFlag) {
    // A negative index becomes a huge one and is ignored too.
    if (std::size_t(index) < tileSpritesSpecialShader.size()) tileSpritesSpecialShader[std::size_t(index)] = shaderFlag;
}

void LevelTileTypeSelector::CheckListForEmptySprites() {
    if (sortedSprites.empty()) return;
    emptySprites.clear();
    for (Ref<engine::Sprite>& sprite : tileSprites) {
        if (!IsBlank(sprite.Get())) continue;
        if (!std::ranges::count(emptySprites, sprite)) emptySprites.push_back(sprite);
        // The place is kept, so later sprites do not shift away from their shader flags.
        sprite = nullptr;
    }
    sortedSprites = tileSprites;
}

void LevelTileTypeSelector::Reset() {
    sortedSprites = tileSprites = emptySprites = {};
    tileSpritesSpecialShader.clear();
}

} // namespace Vask
