/*
 * Edits a level's timeline in place, in one pass over all blocks that ends at the wanted boss
 * phase, so whatever comes after that phase stays as it was.
 */
#include "tools/flight/BossPreview.h"

#include "database/events/EventData_Stage.h"
#include "database/events/EventData_Story.h"
#include "database/levels/LevelData.h"

namespace Vask {

void BeginAtBossPhase(LevelData& level, int phaseIndex) {
    int phase = 0;
    for (LevelBlockData& block : level.blocks)
        for (auto element = block.elements.begin(); element != block.elements.end();) {
            EventData* event = element->event ? element->event->eventData.get() : nullptr;
            if (auto* boss = dynamic_cast<EventData_Boss*>(event); boss && boss->bossEventType == BossEventType::NextPhase) {
                // With phaseIndex 2, the phases 0 and 1 are skipped; for phase 2 the flag is
                // false, and the pass ends.
                boss->immediatePhaseSkip = phase++ < phaseIndex;
                element->event->OnBeforeSerialize();
                if (!boss->immediatePhaseSkip) return;
            }
            const bool isLeftOut = element->spawnUnit || dynamic_cast<EventData_Dialogue*>(event);
            element = isLeftOut ? block.elements.erase(element) : element + 1;
        }
}

} // namespace Vask
