#include "engine/draw/Layers.h"

namespace Vask {

// Each camera draws only some of these: the map has cameras of its own.
static const engine::LayerNames objectLayers({{"UI", 5}, {"Gameplay", 8}, {"Background", 9}, {"ScreenFx", 10}, {"MenuAircraft", 19}});

// From the lowest to the highest. Content knows the layers by their names, LayerManager by these numbers.
static const engine::SortingLayerNames sortingLayers({
    {"Backgrounds", -1284063281},
    {"MapObjects", -338528105},
    {"BackgroundEffects", 2005901133},
    {"LowBottom", -1644726197},
    {"Low", -554702979},
    {"LowTop", -1573119777},
    {"MiddleBottom", 1425207431},
    {"Middle", -1532396647},
    {"MiddleTop", -686070217},
    {"HighBottom", 1934228039},
    {"High", -1648577619},
    {"HighTop", -219071957},
    {"Default", 0},         // for renderers to which nobody has given a sorting layer
    {"BattleAreaTop", -1978461403},
});

} // namespace Vask
