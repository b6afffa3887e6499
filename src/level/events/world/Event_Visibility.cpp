/*
 * Carries out a visibility record within a single call: Begin passes each named pilot it can find
 * to Show, then may switch the current mission's stealth mode, and reports itself finished without
 * waiting for a fade.
 */
#include "level/events/world/Event_Visibility.h"

#include "engine/draw/Renderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/MissionManager.h"
#include "missions/kinds/Mission_Stealth.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/layers/ShaderManager.h"

#include <algorithm>

namespace Vask {

FIELDS(Event_Visibility, LevelEvent)

void Event_Visibility::Begin() {
    // The smaller number sets the end: with a count of 3 but 2 names, only indexes 0 and 1 are
    // read.
    for (int i = 0; i < std::min(record->wingmanCount, int(record->wingmanName.size())); ++i)
        if (Wingman* wingman = WingmanManager::Instance()->GetWingman(record->wingmanName[std::size_t(i)], false)) Show(*wingman);
    if (const Ref<MissionManager>& missions = GameController::Instance()->missionManager; missions && record->changeStealthMissionVisibility)
        if (Ref stealth = missions->currentMission.As<Mission_Stealth>()) stealth->ToggleStealthMode(!record->stealthMissionVisibility, true);
    OnEventFinished(0);
}

void Event_Visibility::Show(Wingman& wingman) const {
    constexpr int aboveAllTints = 666;
    if (record->fadeRenderers) {
        if (wingman.shaderManager) wingman.shaderManager->AddColorAction(aboveAllTints, 1, true, 1, 0, true, false, {Color{1, 1, 1, record->fadeValue}});
    } else {
        // Outline renderers are left out, so hiding the body does not touch them. For the player's
        // aircraft they are handled below, if the record includes them.
        for (const RendererTable* table : {&wingman.baseRenderer, &wingman.temporaryRenderer})
            for (const RendererTable::Entry& entry : *table)
                if (entry.renderer && !std::ranges::count(wingman.outlineRenderers, entry.renderer)) entry.renderer->SetEnabled(record->visible);
    }
    if (auto* player = dynamic_cast<PlayerAircraft*>(&wingman); player && record->includeOutlines)
        player->SetHighlightVisibility(record->visible, record->visible);
    // Follows `visible` even after a fade, whatever `fadeValue` was.
    wingman.isVisible = record->visible;
}

} // namespace Vask
