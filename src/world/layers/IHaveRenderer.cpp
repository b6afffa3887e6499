/*
 * Keeps a list of renderers in which none occurs twice. Both ways of adding ask Contains first, so
 * a renderer keeps the order with which it first came in. Removal compares only the renderers and
 * ignores their orders.
 */
#include "world/layers/IHaveRenderer.h"

#include "engine/draw/Renderer.h"

#include <algorithm>

namespace Vask {

bool RendererTable::Contains(const Ref<engine::Renderer>& renderer) const {
    return std::ranges::find(entries, renderer, &Entry::renderer) != entries.end();
}

void RendererTable::Add(engine::Renderer* renderer, int order) {
    if (!Contains(renderer)) entries.push_back({renderer, order});
}

void RendererTable::Add(const RendererTable& others) {
    for (const Entry& entry : others)
        if (!Contains(entry.renderer)) entries.push_back(entry);
}

void RendererTable::Remove(const RendererTable& others) {
    std::erase_if(entries, [&](const Entry& entry) { return others.Contains(entry.renderer); });
}

} // namespace Vask
