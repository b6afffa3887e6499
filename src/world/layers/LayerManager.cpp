/*
 * Decides in which sorting layer and with which order the renderers of an object are drawn. The
 * layer comes from a table of altitudes and bands. The order is the one recorded in a
 * RendererTable plus an offset, which Sort takes from the object's kind, and SortRelative and its
 * variants from the order range of another object. Tables of objects must therefore be filled
 * while the renderers still have their original orders. The counters and two scratch tables are
 * static and shared by all calls, so calls must not overlap.
 */
#include "world/layers/LayerManager.h"

#include "engine/base/Static.h"
#include "engine/draw/Renderer.h"
#include "engine/object/SceneObject.h"
#include "world/camera/ALTITUDE.h"

#include <algorithm>
#include <climits>

namespace Vask {

using engine::Renderer;
using engine::SortingLayer;

namespace {

// What GetSortingLayerID returns for a layer or band outside the table.
constexpr SortingLayer noLayer{-1};

// Indexed by SortingLayers, then by RelativeSorting.
constexpr SortingLayer layerIds[5][3] = {
    {SortingLayer{-219071957}, SortingLayer{-1648577619}, SortingLayer{1934228039}},
    {SortingLayer{-686070217}, SortingLayer{-1532396647}, SortingLayer{1425207431}},
    {SortingLayer{-1573119777}, SortingLayer{-554702979}, SortingLayer{-1644726197}},
    {SortingLayer{2005901133}, SortingLayer{-338528105}, SortingLayer{-338528105}},
    {SortingLayer{-1978461403}, SortingLayer{-1978461403}, SortingLayer{-1978461403}},
};

// Where an object is drawn now, according to its first renderer. An object on no altitude counts as lying on the map.
struct Place {
    SortingLayers layer = SortingLayers::MAP;
    RelativeSorting band = RelativeSorting::MIDDLE;
};
// Looks up `layerIds` backwards. An empty table, or one whose first renderer is null, gives the
// defaults of Place.
Place PlaceOf(const RendererTable& table) {
    if (table.IsEmpty() || !table.First().renderer) return {};
    const SortingLayer id = table.First().renderer->sortingLayer;
    // All three bands of this layer have the same id, so the band cannot be read back from it, and
    // TOP stands for all of them.
    if (id == layerIds[int(SortingLayers::BATTLEAREA_TOP)][0]) return {SortingLayers::BATTLEAREA_TOP, RelativeSorting::TOP};
    // Only the three altitudes are searched, because only there does each band have an id of its
    // own. The id -554702979, for example, is found in row 2, column 1.
    for (int layer = 0; layer < 3; ++layer)
        for (int band = 0; band < 3; ++band)
            if (layerIds[layer][band] == id) return {SortingLayers(layer), RelativeSorting(band)};
    // Every other id ends here, both those of the map and those that are not in the table at all.
    return {SortingLayers::MAP, RelativeSorting::BOTTOM};
}

// ---- band and offset of each kind of object

// The offset that the next object of each kind gets. All start anew in each level. Otherwise they would grow until they reach
// the fixed orders of some effects.
engine::LevelStatic<int> currentEnemyOrder = 0;
engine::LevelStatic<int> currentWingmanOrder = 0;
engine::LevelStatic<int> currentPlayerOrder = 60;
engine::LevelStatic<int> currentCloudOrder = -100;

// Returns the old value and then moves the counter on. The first player gets 60, and the counter
// is left at 60 + step for the second.
int Next(int& counter, int step) { return std::exchange(counter, counter + step); }

// The band within an altitude, by kind. Band comes before order: a cloud in the BOTTOM band lies
// under an aircraft in MIDDLE of the same altitude, whatever their offsets are. Null counts as
// OTHER.
RelativeSorting GetRelativeSortingLayer(const IHaveRenderer* object) {
    switch (object ? object->GetSortingKind() : SortingKind::OTHER) {
        case SortingKind::PROJECTILE:
        case SortingKind::WINGMAN:
        case SortingKind::PLAYER: return RelativeSorting::TOP;
        case SortingKind::MASSIVE_AIRCRAFT:
        case SortingKind::CLOUD: return RelativeSorting::BOTTOM;
        default: return RelativeSorting::MIDDLE;
    }
}

// Has a side effect for players, wingmen, aircraft and clouds: each call uses up an offset, so
// call it once for each object or group. The fixed offsets fit in between. With renderers made at
// order 0, a projectile at 40 lies under the first player at 60 in the same band, and one with
// `specialCase` at 400 lies over that player.
int GetNextSortingOrder(const IHaveRenderer* object, bool specialCase) {
    constexpr int step = LayerManager::ORDER_DIFFERENCE_PER_UNIT;
    switch (object ? object->GetSortingKind() : SortingKind::OTHER) {
        case SortingKind::PROJECTILE: return specialCase ? 400 : 40;
        case SortingKind::DROP: return -130;
        case SortingKind::BOSS: return -80;
        case SortingKind::PLAYER: return Next(currentPlayerOrder, step);
        // Counts downwards, so that each further wingman lies under the one before. Clouds do the
        // same in steps of 1: -100, -101, -102.
        case SortingKind::WINGMAN: return Next(currentWingmanOrder, -step);
        case SortingKind::AIRCRAFT:
        case SortingKind::MASSIVE_AIRCRAFT: return Next(currentEnemyOrder, step);
        case SortingKind::CLOUD: return Next(currentCloudOrder, -1);
        case SortingKind::GROUND_UNIT:
        case SortingKind::OTHER: return 0;
    }
    return 0;
}

// ---- tables of renderers

// Returns a table of the renderers with their current orders. The table is static, so that a call allocates no memory.
const RendererTable& NowOf(LayerManager::Renderers renderers) {
    // The next call overwrites this table, so use the result before calling again and do not keep
    // the reference.
    static RendererTable table;
    table.Clear();
    for (Renderer* renderer : renderers)
        if (renderer) table.Add(renderer, renderer->sortingOrder);
    return table;
}

// Returns the highest recorded order among the renderers that still exist, or `otherwise` if there
// are none.
int TopOf(const RendererTable& table, int otherwise) {
    int top = INT_MIN;
    for (const RendererTable::Entry& entry : table)
        if (entry.renderer) top = std::max(top, entry.order);
    return top == INT_MIN ? otherwise : top;
}

// The renderers of one table, divided by the sign of their recorded order: -2 goes below, 0 and 3
// go above.
struct Halves {
    RendererTable above, below;
};
// Like NowOf, returns a static object that the next call overwrites. The recorded orders are
// carried over unchanged, so offsets can be applied to each half by itself.
const Halves& Split(const RendererTable& table) {
    static Halves halves;
    halves.above.Clear();
    halves.below.Clear();
    for (const RendererTable::Entry& entry : table)
        if (entry.renderer) (entry.order >= 0 ? halves.above : halves.below).Add(entry.renderer.Get(), entry.order);
    return halves;
}
// The highest order that is reported for an empty lower half. It has no effect on the result,
// since SortTable returns 0 for an empty table before it uses that value.
constexpr int noRenderers = -666666;

// ---- sorting relative to another object

// Returns the band above or below the reference's band. If there is none, returns the same band, and sets `order`, so that the
// object lies over or under the reference within that band.
RelativeSorting BandBeside(const Place& reference, RelativeHeight side, RelativeHeight& order) {
    if (side == RelativeHeight::OVER) {
        if (reference.band == RelativeSorting::TOP) order = RelativeHeight::OVER;
        // On the map, BOTTOM and MIDDLE share one sorting layer, so a step from BOTTOM to MIDDLE
        // would not raise anything. The object goes straight to TOP instead.
        const bool isOnGround = reference.layer == SortingLayers::MAP;
        return reference.band == RelativeSorting::BOTTOM && !isOnGround ? RelativeSorting::MIDDLE : RelativeSorting::TOP;
    }
    if (reference.band == RelativeSorting::BOTTOM) order = RelativeHeight::UNDER;
    return reference.band == RelativeSorting::TOP ? RelativeSorting::MIDDLE : RelativeSorting::BOTTOM;
}

// Returns the offset to add to recorded orders. OVER with a reference top of 10 gives 11, so a
// renderer made with order 0 lands just over it.
int ChangeFor(RelativeHeight order, int referenceTop, int referenceBottom, int toSortTopOrder) {
    switch (order) {
        case RelativeHeight::OVER: return referenceTop + 1;
        case RelativeHeight::SAME: return referenceBottom;
        // A negative top is made up for, so that the gap stays small: with a reference bottom of
        // 10 and a top of -3 the offset is 12, and the highest renderer lands at 9.
        case RelativeHeight::UNDER: return referenceBottom - std::min(0, toSortTopOrder) - 1;
        case RelativeHeight::STAY: break;
    }
    // STAY adds nothing to the recorded orders, so MoveSortingOrder then writes exactly those to
    // the renderers.
    return 0;
}

// Common core of the relative sorts: sets the layer first, then the orders, and returns the offset
// so that callers can adjust their bounds. It returns 0 and changes nothing if the table or the
// reference is empty.
int SortTable(const RendererTable& table, int toSortTopOrder, const IHaveRenderer* reference, RelativeHeight order, RelativeHeight layer) {
    if (table.IsEmpty() || !reference || reference->baseRenderer.IsEmpty()) return 0;
    if (layer == RelativeHeight::SAME) {
        if (const auto& first = reference->baseRenderer.First().renderer) LayerManager::SetSortingLayer(table, first->sortingLayer);
    } else if (layer != RelativeHeight::STAY) {
        const Place place = PlaceOf(reference->baseRenderer);
        // May overwrite `order`, which is why the offset is computed only after this.
        const RelativeSorting band = BandBeside(place, layer, order);
        LayerManager::SetSortingLayer(table, place.layer, band);
    }
    const int change = ChangeFor(order, reference->TopOrder, reference->BottomOrder, toSortTopOrder);
    LayerManager::MoveSortingOrder(table, change);
    return change;
}

// First() needs an entry, so callers check this before they rely on it. Entries whose renderer is
// gone still count.
bool HasRenderers(const IHaveRenderer* object) { return object && !object->baseRenderer.IsEmpty(); }

void Shift(IHaveRenderer& object, int change) {
    object.TopOrder += change;
    object.BottomOrder += change;
}

} // namespace

// Altitudes are compared by address, so only the ALTITUDE objects themselves match. Null and any
// other altitude mean the map.
SortingLayers LayerManager::GetSortingLayerForALtitude(const ALTITUDE* altitude) {
    if (altitude == &ALTITUDE::HIGH) return SortingLayers::ALTITUDE_TOP;
    if (altitude == &ALTITUDE::MIDDLE) return SortingLayers::ALTITUDE_MIDDLE;
    return altitude == &ALTITUDE::LOW ? SortingLayers::ALTITUDE_LOW : SortingLayers::MAP;
}

SortingLayer LayerManager::GetSortingLayerID(SortingLayers layer, RelativeSorting band) {
    const auto row = unsigned(layer), column = unsigned(band);
    // As unsigned numbers, negative values become huge, so one comparison per index covers both
    // ends of the range.
    return row < std::size(layerIds) && column < std::size(layerIds[0]) ? layerIds[row][column] : noLayer;
}

// ---- setting up the table of an object's renderers

RendererTable LayerManager::GenerateRendererEntires(Renderers renderers, int& topOrder, int& bottomOrder) {
    RendererTable table;
    // The extreme starting values let the first renderer set both bounds, also when all orders are
    // negative: -5 and -2 give a top of -2 and a bottom of -5. An empty list gives 0 for both.
    topOrder = renderers.empty() ? 0 : INT_MIN;
    bottomOrder = renderers.empty() ? 0 : INT_MAX;
    for (Renderer* renderer : renderers) {
        // The present order is recorded as the original one, so call this before anything has
        // sorted the renderers. The list must not contain null.
        table.Add(renderer, renderer->sortingOrder);
        topOrder = std::max(topOrder, renderer->sortingOrder);
        bottomOrder = std::min(bottomOrder, renderer->sortingOrder);
    }
    return table;
}

RendererTable LayerManager::SetupBaseRenderers(const SceneObject* graphicalObject, int& topOrder, int& bottomOrder) {
    std::vector<Renderer*> renderers;
    // Inactive children are included, so that parts which are shown only later are sorted with the
    // rest. A null object gives an empty table.
    if (graphicalObject) renderers = graphicalObject->GetAllInChildren<Renderer>(engine::WithInactive);
    return GenerateRendererEntires(renderers, topOrder, bottomOrder);
}

// ---- sorting objects by their kind

void LayerManager::Sort(IHaveRenderer* object, SortingLayers layer, bool specialCase) { Sort(Objects(&object, 1), layer, specialCase); }

// The first object decides band and offset for the whole group, and a counter moves on only once.
// The members therefore share one offset and keep the order that their recorded orders give them.
void LayerManager::Sort(Objects objects, SortingLayers layer, bool specialCase) {
    if (objects.empty()) return;
    const RelativeSorting band = GetRelativeSortingLayer(objects.front());
    const int order = GetNextSortingOrder(objects.front(), specialCase);
    for (IHaveRenderer* object : objects) Sort(object, layer, band, order);
}

// The two steps are independent: with `keepOriginalLayers` the first changes nothing, but the
// offset is still applied.
void LayerManager::Sort(IHaveRenderer* object, SortingLayers layer, RelativeSorting band, int sortingOrder) {
    SetSortingLayer(object, layer, band, true);
    MoveSortingOrder(object, sortingOrder, true);
}

// Only the counter for aircraft starts again. Objects that are sorted already keep their offsets.
void LayerManager::ResetEnemyOrders() { currentEnemyOrder = 0; }

// ---- changing only the sorting layer, or only the sorting order

bool LayerManager::SetSortingLayer(IHaveRenderer* object, SortingLayers layer, RelativeSorting band, bool includeTemporaryRenderers) {
    if (!HasRenderers(object) || object->keepOriginalLayers) return false;
    const bool hasMoved = SetSortingLayer(object->baseRenderer, layer, band);
    // The call stands before `&&`, so that the temporary renderers are moved in any case. The
    // result is true only if both tables have entries.
    return includeTemporaryRenderers ? SetSortingLayer(object->temporaryRenderer, layer, band) && hasMoved : hasMoved;
}

// Unlike the overload that takes a layer and a band, this one does not look at
// `keepOriginalLayers`. The Move methods use it, so they also move objects that have the flag set.
void LayerManager::SetSortingLayer(IHaveRenderer* object, Layer layer, bool includeTemporaryRenderers) {
    if (!HasRenderers(object)) return;
    SetSortingLayer(object->baseRenderer, layer);
    if (includeTemporaryRenderers) SetSortingLayer(object->temporaryRenderer, layer);
}

bool LayerManager::SetSortingLayer(const RendererTable& table, SortingLayers layer, RelativeSorting band) {
    SetSortingLayer(table, GetSortingLayerID(layer, band));
    return !table.IsEmpty();
}

bool LayerManager::SetSortingLayer(Renderers renderers, SortingLayers layer, RelativeSorting band) {
    SetSortingLayer(renderers, GetSortingLayerID(layer, band));
    return !renderers.empty();
}

void LayerManager::SetSortingLayer(const RendererTable& table, Layer layer) {
    for (const RendererTable::Entry& entry : table)
        if (Renderer* renderer = entry.renderer.Get()) renderer->sortingLayer = layer;
}

void LayerManager::SetSortingLayer(Renderers renderers, Layer layer) {
    for (Renderer* renderer : renderers)
        if (renderer) renderer->sortingLayer = layer;
}

void LayerManager::MoveSortingOrder(IHaveRenderer* object, int sortingOrderChange, bool includeTemporaryRenderers) {
    if (!object) return;
    MoveSortingOrder(object->baseRenderer, sortingOrderChange);
    if (includeTemporaryRenderers) MoveSortingOrder(object->temporaryRenderer, sortingOrderChange);
    Shift(*object, sortingOrderChange);
}

// The offset replaces an earlier one, because it is added to the recorded order and not to the
// current one. A renderer recorded with 2 gets 42 for a change of 40, and a later change of 60
// gives 62, not 102.
void LayerManager::MoveSortingOrder(const RendererTable& table, int sortingOrderChange) {
    for (const RendererTable::Entry& entry : table)
        if (Renderer* renderer = entry.renderer.Get()) renderer->sortingOrder = entry.order + sortingOrderChange;
}

// ---- moving objects to another altitude or band

bool LayerManager::Move(IHaveRenderer* object, const ALTITUDE* newAltitude, RelativeSorting band, bool includeTemporaryRenderers) {
    // Call this before SetAltitude. Afterwards both altitudes are equal, and the renderers would
    // stay in their old layer. Move itself does not set the altitude, and orders stay as they are.
    if (!HasRenderers(object) || newAltitude == object->Altitude()) return false;
    SetSortingLayer(object, GetSortingLayerID(GetSortingLayerForALtitude(newAltitude), band), includeTemporaryRenderers);
    return true;
}

bool LayerManager::Move(IHaveRenderer* object, const ALTITUDE* newAltitude, bool includeTemporaryRenderers) {
    return Move(object, newAltitude, GetRelativeSortingLayer(object), includeTemporaryRenderers);
}

// Changes the band within the object's present altitude, so there is no comparison with a new one.
bool LayerManager::Move(IHaveRenderer* object, RelativeSorting band, bool includeTemporaryRenderers) {
    if (!HasRenderers(object)) return false;
    SetSortingLayer(object, GetSortingLayerID(GetSortingLayerForALtitude(object->Altitude()), band), includeTemporaryRenderers);
    return true;
}

// Moves loose renderers as if they belonged to `object`, which supplies only the altitude to
// compare with and the band of its kind. The object's own renderers are not touched.
bool LayerManager::SpecialMove(Renderers renderers, const ALTITUDE* newAltitude, const IHaveRenderer* object) {
    if (renderers.empty() || !object || newAltitude == object->Altitude()) return false;
    return SetSortingLayer(renderers, GetSortingLayerForALtitude(newAltitude), GetRelativeSortingLayer(object));
}

// ---- sorting relative to another object

int LayerManager::SortRelative(IHaveRenderer* toSort, const IHaveRenderer* reference, RelativeHeight orderAdjustmend,
                               RelativeHeight sortingLayerAdjustment, bool includeTemporaryRenderers) {
    if (!toSort) return 0;
    // The temporary renderers join the base table with their recorded orders and stay there until
    // something removes them. This comes before the check, so an object that has only temporary
    // renderers can be sorted too.
    if (includeTemporaryRenderers) toSort->baseRenderer.Add(toSort->temporaryRenderer);
    if (!HasRenderers(toSort) || !HasRenderers(reference)) return 0;
    // Starts from the original orders and not from the current ones, so that repeating a call changes nothing.
    const auto [lowest, highest] = std::ranges::minmax_element(toSort->baseRenderer, {}, &RendererTable::Entry::order);
    const int change = SortTable(toSort->baseRenderer, highest->order, reference, orderAdjustmend, sortingLayerAdjustment);
    // The bounds are set anew, not shifted. With recorded orders 0 and 3, placed OVER a reference
    // whose top is 10, the offset is 11 and the bounds become 14 and 11.
    toSort->TopOrder = highest->order + change;
    toSort->BottomOrder = lowest->order + change;
    return change;
}

bool LayerManager::SortRelative(Renderers renderers, const IHaveRenderer* reference, RelativeHeight relativeHeight,
                                RelativeHeight relativeHeightLayer) {
    // Loose renderers have no recorded orders, so their current ones serve as the base, and the
    // offset comes on top of any earlier one.
    const RendererTable& table = NowOf(renderers);
    SortTable(table, TopOf(table, 0), reference, relativeHeight, relativeHeightLayer);
    return !table.IsEmpty();
}

bool LayerManager::SortRelative(const RendererTable& table, const IHaveRenderer* reference, RelativeHeight relativeHeight,
                                RelativeHeight relativeHeightLayer) {
    SortTable(table, 0, reference, relativeHeight, relativeHeightLayer);
    return !table.IsEmpty();
}

bool LayerManager::SortRelativeOverAndUnder(Renderers renderers, const IHaveRenderer* reference) {
    return SortRelativeOverAndUnder(NowOf(renderers), reference);
}

// Puts the reference between the two halves, without changing layers. If the reference covers
// orders 5 to 10, renderers recorded with 0 and -2 land at 11 and 3.
bool LayerManager::SortRelativeOverAndUnder(const RendererTable& table, const IHaveRenderer* reference) {
    if (table.IsEmpty() || !HasRenderers(reference)) return false;
    const Halves& halves = Split(table);
    SortTable(halves.above, 0, reference, RelativeHeight::OVER, RelativeHeight::STAY);
    // The lower half has only negative orders, so ChangeFor can always place its highest renderer
    // directly under the reference.
    SortTable(halves.below, TopOf(halves.below, noRenderers), reference, RelativeHeight::UNDER, RelativeHeight::STAY);
    return true;
}

bool LayerManager::SortRelativeOverAndUnder(IHaveRenderer* toSort, const IHaveRenderer* reference,
                                            RelativeHeight sortingLayerAdjustmend, bool includeTemporaryRenderers) {
    if (!HasRenderers(toSort) || !HasRenderers(reference)) return false;
    if (includeTemporaryRenderers) toSort->baseRenderer.Add(toSort->temporaryRenderer);
    const Halves& halves = Split(toSort->baseRenderer);
    toSort->TopOrder += SortTable(halves.above, toSort->TopOrder, reference, RelativeHeight::OVER, sortingLayerAdjustmend);
    // The added 1 leaves one order free under the reference: with a highest lower order of -2 and
    // a reference bottom of 10, that renderer lands at 8 instead of 9.
    const int top = TopOf(halves.below, noRenderers) + 1;
    toSort->BottomOrder += SortTable(halves.below, top, reference, RelativeHeight::UNDER, sortingLayerAdjustmend);
    return true;
}

// Takes loose renderers as the reference. Besides the orders it also sets the layer, to that of
// the first reference renderer. The list must not contain null.
bool LayerManager::SortRelativeOnlyOrder(IHaveRenderer* toSort, Renderers referenceRenderer, RelativeHeight orderAdjustmend,
                                         bool includeTemporaryRenderers) {
    if (!toSort || referenceRenderer.empty()) return false;
    if (includeTemporaryRenderers) toSort->baseRenderer.Add(toSort->temporaryRenderer);
    // The range starts at 0, so reference orders of 3 and 5 give a top of 5 and a bottom of 0.
    int top = 0, bottom = 0;
    for (const Renderer* renderer : referenceRenderer) {
        top = std::max(top, renderer->sortingOrder);
        bottom = std::min(bottom, renderer->sortingOrder);
    }
    SetSortingLayer(toSort->baseRenderer, referenceRenderer.front()->sortingLayer);
    const int change = ChangeFor(orderAdjustmend, top, bottom, toSort->TopOrder);
    MoveSortingOrder(toSort->baseRenderer, change);
    Shift(*toSort, change);
    return true;
}

} // namespace Vask
