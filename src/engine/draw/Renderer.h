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
    /// May be shared with other renderers. Null draws with the default shader, "Sprite".
    Ref<Material> material;
    /// Values for this renderer alone. They override the material's.
    Parameters parameters;

    /// Returns a material that only this renderer uses. The first call replaces a shared material by a copy.
    Material& OwnMaterial();

    const std::string& SortingLayerName() const { return NameOf(sortingLayer); }
    /// An unknown name changes nothing.
    void SetSortingLayer(std::string_view name) { FromName(name, sortingLayer); }

    /// In world coordinates. Works while the renderer is disabled, too.
    virtual Bounds GetBounds() const = 0;
    /// Whether the renderer was in sight in the last frame, even if the game runs without a display.
    bool IsVisible() const;

    void OnActivated() override;
    void OnDeactivated() override;

protected:
    Renderer();
    ~Renderer() override;

    /// Draws itself, in world coordinates. Called for each camera that sees it.
    virtual void Paint(Painter& painter) const = 0;
    /// True for renderers that draw on the finished picture, in pixels from its lower left corner.
    virtual bool IsOverlay() const { return false; }
    /// False while there is nothing to draw. The renderer is not visible then.
    virtual bool HasPicture() const { return true; }

private:
    friend class Drawing;
    friend class Visibility;

    std::uint32_t serial;               // in the order of creation
    std::int32_t index = -1;            // place in Visibility's list of enabled renderers; -1: not in it
    std::uint32_t seenIn = 0;           // the number of the last `Visibility::Update` that saw it
    std::unique_ptr<Material> own;
};

} // namespace engine
