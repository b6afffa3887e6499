/*
 * Collects the ShaderManagers of the boss or of the chosen pilots and adds a colour action to
 * each. The list may contain nulls, which are skipped.
 */
#include "level/events/world/Event_ColorAction.h"

#include "bosses/common/Boss.h"
#include "engine/object/Fields.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/layers/ShaderManager.h"

namespace Vask {

FIELDS(Event_ColorAction, LevelEvent)

static std::vector<Ref<ShaderManager>> FindTinted(const EventData_ColorAction& action) {
    if (action.colorizeType == ColorizeType::BOSS) {
        Ref bosses = BossPreloader::Instance();
        // Without a boss the list holds a single null.
        return {bosses && bosses->bossReference ? bosses->bossReference->object->GetInChildren<ShaderManager>(engine::WithInactive) : nullptr};
    }
    Ref wingmen = WingmanManager::Instance();
    if (!wingmen) return {};
    if (action.colorizeType == ColorizeType::WINGMAN) {
        const Wingman* wingman = wingmen->GetWingman(action.wingmanIdentity, false);
        return {wingman ? wingman->shaderManager : nullptr};
    }
    std::vector<Ref<ShaderManager>> tinted;
    // Serves two cases: ALL_WINGMEN takes the whole list, the remaining type takes all but the
    // named pilot.
    for (const Wingman* wingman : wingmen->GetGoodGuys(true, false))
        if (action.colorizeType == ColorizeType::ALL_WINGMEN || wingman->wingmanName != action.wingmanIdentity) tinted.push_back(wingman->shaderManager);
    return tinted;
}

void Event_ColorAction::Begin() {
    for (const Ref<ShaderManager>& looks : FindTinted(*record)) {
        if (!looks) continue;
        // The new tint gets the highest priority now in use, so that no running one outranks it,
        // but at least 0: 5 stays 5, -1 becomes 0.
        const int priority = std::max(0, looks->GetCurrentlyHeighestPriority());
        looks->AddColorAction(priority, record->eventDuration, record->useAlpha, 1, record->resetColorTime, true, false, {record->colorActionColor});
    }
    OnEventFinished(0);
}

} // namespace Vask
