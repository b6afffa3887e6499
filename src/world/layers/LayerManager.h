#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/WorldTypes.h"
#include "engine/draw/Layers.h"
#include "world/layers/IHaveRenderer.h"

#include <span>

namespace Vask {

/// Decides what is drawn over what. Every altitude has three bands. The kind of an object decides on its band and on an offset,
/// which is added to the orders that its renderers were made with, so that the parts of two units never mix.
///
/// Functions do nothing for an object that is null or has no renderers. With `includeTemporaryRenderers` the renderers of
/// attached effects move along.
class LayerManager {
public:
    using Layer = engine::SortingLayer;
    using Objects = std::span<IHaveRenderer* const>;
    using Renderers = std::span<engine::Renderer* const>;

    static constexpr int ORDER_DIFFERENCE_PER_UNIT = 40;

    static SortingLayers GetSortingLayerForALtitude(const ALTITUDE* altitude);
    /// Returns -1 for values outside the enumerations.
    static Layer GetSortingLayerID(SortingLayers layer, RelativeSorting band);

    // ---- setting up the table of an object's renderers
    static RendererTable SetupBaseRenderers(const SceneObject* graphicalObject, int& topOrder, int& bottomOrder);
    static void SetupBaseRenderers(IHaveRenderer& object, const SceneObject* graphicalObject) {
        object.baseRenderer = SetupBaseRenderers(graphicalObject, object.TopOrder, object.BottomOrder);
    }
    static RendererTable GenerateRendererEntires(Renderers renderers, int& topOrder, int& bottomOrder);

    // ---- sorting objects by their kind
    /// Gives an object the band and the next offset of its kind. With `specialCase` a projectile is drawn over the players, not
    /// under them.
    static void Sort(IHaveRenderer* object, SortingLayers layer, bool specialCase);
    static void Sort(IHaveRenderer* object, SortingLayers layer, RelativeSorting band, int sortingOrder);
    /// Gives all objects the band and offset of the first one, as for a formation.
    static void Sort(Objects objects, SortingLayers layer, bool specialCase);
    /// Starts the offsets of enemies anew. Called for each block of the level's timeline, while its formations are made.
    static void ResetEnemyOrders();

    // ---- changing only the sorting layer, or only the sorting order
    static bool SetSortingLayer(IHaveRenderer* object, SortingLayers layer, RelativeSorting band, bool includeTemporaryRenderers);
    static void SetSortingLayer(IHaveRenderer* object, Layer layer, bool includeTemporaryRenderers);
    static bool SetSortingLayer(const RendererTable& table, SortingLayers layer, RelativeSorting band);
    static bool SetSortingLayer(Renderers renderers, SortingLayers layer, RelativeSorting band);
    static void SetSortingLayer(const RendererTable& table, Layer layer);
    static void SetSortingLayer(Renderers renderers, Layer layer);
    static void MoveSortingOrder(IHaveRenderer* object, int sortingOrderChange, bool includeTemporaryRenderers);
    static void MoveSortingOrder(const RendererTable& table, int sortingOrderChange);

    // ---- moving objects to another altitude or band. Orders stay the same. The caller has to set the object's own altitude.
    static bool Move(IHaveRenderer* object, const ALTITUDE* newAltitude, RelativeSorting band, bool includeTemporaryRenderers);
    static bool Move(IHaveRenderer* object, const ALTITUDE* newAltitude, bool includeTemporaryRenderers);
    static bool Move(IHaveRenderer* object, RelativeSorting band, bool includeTemporaryRenderers);
    static bool SpecialMove(Renderers renderers, const ALTITUDE* newAltitude, const IHaveRenderer* object);

    // ---- sorting over, under or together with another object. STAY keeps the layer, or makes the offset 0.
    /// Adds an offset to the orders that the renderers were made with, and returns it. Earlier offsets are lost.
    static int SortRelative(IHaveRenderer* toSort, const IHaveRenderer* reference, RelativeHeight orderAdjustmend,
                            RelativeHeight sortingLayerAdjustment, bool includeTemporaryRenderers);
    /// Adds an offset to the renderers' current orders, so the same call twice moves them twice.
    static bool SortRelative(Renderers renderers, const IHaveRenderer* reference, RelativeHeight relativeHeight,
                             RelativeHeight relativeHeightLayer);
    /// Adds an offset to the orders in the table, so the same call twice moves the renderers only once.
    static bool SortRelative(const RendererTable& table, const IHaveRenderer* reference, RelativeHeight relativeHeight,
                             RelativeHeight relativeHeightLayer);
    /// Puts renderers with an order below 0 under the reference, and the others over it.
    static bool SortRelativeOverAndUnder(Renderers renderers, const IHaveRenderer* reference);
    static bool SortRelativeOverAndUnder(const RendererTable& table, const IHaveRenderer* reference);
    static bool SortRelativeOverAndUnder(IHaveRenderer* toSort, const IHaveRenderer* reference,
                                         RelativeHeight sortingLayerAdjustmend, bool includeTemporaryRenderers);
    /// Sorts an object over, under or together with renderers that belong to no IHaveRenderer, and in the layer of the first.
    static bool SortRelativeOnlyOrder(IHaveRenderer* toSort, Renderers referenceRenderer, RelativeHeight orderAdjustmend,
                                      bool includeTemporaryRenderers);
};

} // namespace Vask
