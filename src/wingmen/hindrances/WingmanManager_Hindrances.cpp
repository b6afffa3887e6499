#include "wingmen/WingmanManager.h"

#include "engine/base/Log.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "wingmen/Wingman.h"
#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

// Returns the hindrance of this type, or null if nobody has it. A dead pilot's hindrance counts only while it is active, or with
// `alsoIfShown` while its effect shows.
Hindrance* WingmanManager::FindHindrance(HINDRANCE_TYPE type, bool alsoIfShown) const {
    for (const Wingman* wingman : GetGoodGuys(true, false)) {
        Hindrance* hindrance = wingman->hindrance.Get();
        if (!hindrance) engine::LogInfo("Null for ", wingman->wingmanName);
        if (!hindrance || hindrance->type != type) continue;
        if (!wingman->alreadyDeadOrGone || (alsoIfShown ? hindrance->GetHindranceIsSomehowTriggered() : hindrance->active)) return hindrance;
    }
    return nullptr;
}

// The level calls this once to start the hindrance, and again to end it. The first call counts even if the pilot is dead and
// nothing starts, so that the second call does not start the hindrance.
Hindrance* WingmanManager::TriggerHindranceType(HINDRANCE_TYPE type, float ongoingChange) {
    const bool wasTriggered = std::exchange(GameController::Instance()->levelExecutionManager->activeHindrances[type], true);
    Hindrance* hindrance = FindHindrance(type, false);
    if (!hindrance) return nullptr;
    if (wasTriggered) hindrance->DeActivate();
    else hindrance->Activate(hindrance->duration, ongoingChange / 100);
    return hindrance;
}

void WingmanManager::TriggerHindranceTypeVisuals(HINDRANCE_TYPE type) {
    Hindrance* hindrance = FindHindrance(type, false);
    if (!hindrance) return;
    if (hindrance->GetHindranceIsSomehowTriggered()) hindrance->DeActivate();
    else hindrance->TriggerVisualEffect();
}

void WingmanManager::EndHindranceVisual(HINDRANCE_TYPE type) {
    if (Hindrance* hindrance = FindHindrance(type, true)) hindrance->DeActivate();
}

std::vector<Wingman*> WingmanManager::GoodGuysWithHindrance(bool activeHindrance) const {
    std::vector<Wingman*> found = GetGoodGuys(true, false);
    std::erase_if(found, [=](const Wingman* wingman) {
        return wingman->GetCurrentHealth() <= 0 || (wingman->hindrance && wingman->hindrance->active != activeHindrance);
    });
    return found;
}

} // namespace Vask
