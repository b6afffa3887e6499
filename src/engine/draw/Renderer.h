#pragma once

#include "engine/base/Bounds.h"
#include "engine/draw/Layers.h"
#include "engine/draw/Material.h"
#include "engine/object/Component.h"

#include <memory>

namespace engine {

class Painter;

/// The base of everything that is drawn in a scene. The order of drawing goes by camera, sorting layer, sorting order, distance
/// (the farther first) and age (the older first).
class Renderer : public Component {
public:
    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;
    /// May be shared with other renderers. Null draws plainly.
    Ref<Material> material;
    /// Values for this renderer alone; they count before the material's.
    Parameters parameters;

    /// A copy of the material that only this renderer has, made when first asked for.
    Material& OwnMaterial();

    const std::string& SortingLayerName() const { return NameOf(sortingLayer); }
    /// An unknown name changes nothing.
    void SetSortingLayer(std::string_view name) { FromName(name, sortingLayer); }

    /// In the world; also while it is switched off.
    virtual Bounds GetBounds() const = 0;
    /// Whether some camera saw it in the last frame, drawn or not.
    bool IsVisible() const;

    void OnActivated() override;
    void OnDeactivated() override;

protected:
    Renderer();
    ~Renderer() override;

    /// Draws itself, in world coordinates. Called for each camera that sees it.
    virtual void Paint(Painter& painter) const = 0;
    /// True for what is drawn on the finished picture, in pixels from its lower left corner.
    virtual bool IsOverlay() const { return false; }
    /// False for what has nothing to show; it is not visible then.
    virtual bool HasPicture() const { return true; }

private:
    friend class Drawing;
    friend class Visibility;

    std::uint32_t serial;               // in the order of creation
    std::int32_t index = -1;            // in the list of Visibility; -1 while it is off
    std::uint32_t seenIn = 0;           // the number of the last `Visibility::Update` that saw it
    std::unique_ptr<Material> own;
};

} // namespace engine
