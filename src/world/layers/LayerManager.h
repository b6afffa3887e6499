#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/WorldTypes.h"
#include "engine/draw/Layers.h"
#include "world/layers/IHaveRenderer.h"

#include <span>

namespace Vask {

/// Who is drawn over whom. Every altitude has three bands; what flies there has a band and an order by its kind, so that
/// the parts of two units never mix. A renderer's order is the one it was made with and its object's offset.
///
/// Nothing happens with what is missing or has no renderers; false says so. With `includeTemporaryRenderers` those that
/// hang on the object come along.
class LayerManager {
public:
    using Layer = engine::SortingLayer;
    using Objects = std::span<IHaveRenderer* const>;
    using Renderers = std::span<engine::Renderer* const>;

    static constexpr int ORDER_DIFFERENCE_PER_UNIT = 40;

    static SortingLayers GetSortingLayerForALtitude(const ALTITUDE* altitude);
    /// -1 for what is no layer.
    static Layer GetSortingLayerID(SortingLayers layer, RelativeSorting band);

    // ---- an object's table, for its set-up
    static RendererTable SetupBaseRenderers(const SceneObject* graphicalObject, int& topOrder, int& bottomOrder);
    static void SetupBaseRenderers(IHaveRenderer& object, const SceneObject* graphicalObject) {
        object.baseRenderer = SetupBaseRenderers(graphicalObject, object.TopOrder, object.BottomOrder);
    }
    static RendererTable GenerateRendererEntires(Renderers renderers, int& topOrder, int& bottomOrder);

    // ---- by kind
    /// In its kind's band, with the next order of its kind. A projectile that is a `specialCase` lies above others.
    static void Sort(IHaveRenderer* object, SortingLayers layer, bool specialCase);
    static void Sort(IHaveRenderer* object, SortingLayers layer, RelativeSorting band, int sortingOrder);
    /// All like the first one, as a formation is.
    static void Sort(Objects objects, SortingLayers layer, bool specialCase);
    /// With a new level.
    static void ResetEnemyOrders();

    // ---- layers and orders apart
    static bool SetSortingLayer(IHaveRenderer* object, SortingLayers layer, RelativeSorting band, bool includeTemporaryRenderers);
    static void SetSortingLayer(IHaveRenderer* object, Layer layer, bool includeTemporaryRenderers);
    static bool SetSortingLayer(const RendererTable& table, SortingLayers layer, RelativeSorting band);
    static bool SetSortingLayer(Renderers renderers, SortingLayers layer, RelativeSorting band);
    static void SetSortingLayer(const RendererTable& table, Layer layer);
    static void SetSortingLayer(Renderers renderers, Layer layer);
    static void MoveSortingOrder(IHaveRenderer* object, int sortingOrderChange, bool includeTemporaryRenderers);
    static void MoveSortingOrder(const RendererTable& table, int sortingOrderChange);

    // ---- to another altitude or band; orders stay, and so does the object's own altitude: the caller sets it
    static bool Move(IHaveRenderer* object, const ALTITUDE* newAltitude, RelativeSorting band, bool includeTemporaryRenderers);
    static bool Move(IHaveRenderer* object, const ALTITUDE* newAltitude, bool includeTemporaryRenderers);
    static bool Move(IHaveRenderer* object, RelativeSorting band, bool includeTemporaryRenderers);
    static bool SpecialMove(Renderers renderers, const ALTITUDE* newAltitude, const IHaveRenderer* object);

    // ---- over, under or with another object. STAY leaves orders or layers as they are.
    /// Gives the offset.
    static int SortRelative(IHaveRenderer* toSort, const IHaveRenderer* reference, RelativeHeight orderAdjustmend,
                            RelativeHeight sortingLayerAdjustment, bool includeTemporaryRenderers);
    /// From where they are now: the same call twice moves them twice.
    static bool SortRelative(Renderers renderers, const IHaveRenderer* reference, RelativeHeight relativeHeight,
                             RelativeHeight relativeHeightLayer);
    static bool SortRelative(const RendererTable& table, const IHaveRenderer* reference, RelativeHeight relativeHeight,
                             RelativeHeight relativeHeightLayer);
    /// What was made with an order below 0 goes under the reference, the rest over it.
    static bool SortRelativeOverAndUnder(Renderers renderers, const IHaveRenderer* reference);
    static bool SortRelativeOverAndUnder(const RendererTable& table, const IHaveRenderer* reference);
    static bool SortRelativeOverAndUnder(IHaveRenderer* toSort, const IHaveRenderer* reference,
                                         RelativeHeight sortingLayerAdjustmend, bool includeTemporaryRenderers);
    /// Against renderers that belong to no object.
    static bool SortRelativeOnlyOrder(IHaveRenderer* toSort, Renderers referenceRenderer, RelativeHeight orderAdjustmend,
                                      bool includeTemporaryRenderers);
};

} // namespace Vask
