#pragma once

#include "core/types/EngineTypes.h"

#include <vector>

namespace engine {
class Renderer;
}

namespace Vask {

struct ALTITUDE;

/// The renderers of an object, each with the sorting order that it was made with. An object has only a few, so
/// searching the whole list is fast enough.
class RendererTable {
public:
    struct Entry {
        Ref<engine::Renderer> renderer;
        int order = 0;
    };

    /// Does nothing for a renderer that the table has already.
    void Add(engine::Renderer* renderer, int order);
    void Add(const RendererTable& others);
    void Remove(const RendererTable& others);
    bool Contains(const Ref<engine::Renderer>& renderer) const;
    void Clear() { entries.clear(); }

    bool IsEmpty() const { return entries.empty(); }
    const Entry& First() const { return entries.front(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    std::vector<Entry> entries;
};

/// The kinds of objects that LayerManager tells apart.
enum class SortingKind : std::uint8_t { OTHER, PROJECTILE, DROP, GROUND_UNIT, BOSS, PLAYER, WINGMAN, AIRCRAFT, MASSIVE_AIRCRAFT, CLOUD };

/// Something that is drawn with several renderers, which are sorted as one: see LayerManager.
class IHaveRenderer {
public:
    virtual ~IHaveRenderer() = default;

    /// Null for an object without an altitude.
    virtual ALTITUDE* Altitude() const = 0;
    virtual void SetAltitude(ALTITUDE* newAltitude) = 0;
    virtual SortingKind GetSortingKind() const { return SortingKind::OTHER; }

    RendererTable baseRenderer;         // its own
    RendererTable temporaryRenderer;    // of effects and the like, while they are attached
    // The highest and the lowest order in `baseRenderer`, with the offset that LayerManager::Sort has added. If Sort is called
    // again, the renderers get the new offset instead of the old one, but these two get it on top of the old one.
    int TopOrder = 0;
    int BottomOrder = 0;
    bool keepOriginalLayers = false;    // LayerManager::Sort changes its orders, but not its layers
};

} // namespace Vask
