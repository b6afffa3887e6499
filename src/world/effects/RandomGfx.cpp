/*
 * Draws one index at creation, activates the look at that index and deactivates the others.
 */
#include "world/effects/RandomGfx.h"

#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace Vask {

FIELDS(RandomGfx, Component, rendererCollections)

void RandomGfx::OnCreate() {
    const int chosen = engine::Random::Looks().Int(0, int(rendererCollections.size()));
    for (int i = 0; const auto& look : rendererCollections) {
        // Null entries are counted too, so that `i` stays the index in the list.
        const bool isChosen = i++ == chosen;
        if (look) look->SetActive(isChosen);
    }
}

} // namespace Vask
