/*
 * Passes a new tint and saturation to the colorizer of the map layer. If the background, the layer
 * or the colorizer is missing, the colours stay, but the event still takes its full duration.
 */
#include "level/events/world/Event_LevelColorChange.h"

#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "world/background/LevelBackgroundColorizer.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundManager.h"

namespace Vask {

FIELDS(Event_LevelColorChange, LevelEvent)

void Event_LevelColorChange::Begin() {
    const auto& background = GameController::Instance()->levelBackgroundManager;
    const LevelBackgroundLayer* map = background ? background->mapBackgroundLayer.Get() : nullptr;
    // Only red, green and blue are passed on, not alpha.
    const Color& color = record->newLevelColor;
    if (map && map->backgroundColorizer)
        map->backgroundColorizer->ChangeBackgroundColor(record->newSaturationValue, {color.r, color.g, color.b}, record->eventDuration);
    OnEventFinished(record->eventDuration);
}

} // namespace Vask
