#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class Sprite;
}

namespace Vask {

/// The sprites of one type of tile, sorted by name and without the blank sprites of their sheet.
class LevelTileTypeSelector : public Component {
public:
    std::string tileType;
    std::vector<Ref<engine::Sprite>> tileSprites;
    std::vector<bool> tileSpritesSpecialShader;     // for each of `tileSprites`
    Vec2 sheetDimensions{10, 10};
    int tilePixelToUnitsSize = 100;
    std::vector<Ref<engine::Sprite>> sortedSprites;
    std::vector<Ref<engine::Sprite>> emptySprites;

    void UpdateSortedSprites();
    /// Gives each tile sprite an entry in `tileSpritesSpecialShader`. If there are too many entries, removes only the last one.
    void CheckBoolList();
    void UpdateBoolList(int index, bool shaderFlag);
    /// Call this after UpdateSortedSprites. Blank sprites move to `emptySprites`, and leave null in their places, both in
    /// `tileSprites` and in `sortedSprites`.
    void CheckListForEmptySprites();
    void Reset();
};

} // namespace Vask
