#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/HallucinatingHindrance.h"
#include "wingmen/hindrances/Hallucination.h"
#include "wingmen/hindrances/SchizophreniaHindrance.h"

namespace Vask {

// Steers so that the pilot who has the hallucinations flies into them, because nobody else can catch them. That pilot flies
// the steered aircraft, or one beside it that moves along.
static void ChaseHallucinations(const HallucinatingHindrance& hindrance, Vec2 pilot, Advice& advice) {
    for (const Ref<Hallucination>& hallucination : hindrance.hallucinationObjects)
        if (hallucination->IsThere()) advice.GoTo(Vec2(hallucination->object->Position()) + advice.here - pilot);
}

static void AdviseOnHindrances(Advice& advice) {
    constexpr float wideBerth = 2, narrowBerth = 0.9f, ahead = 2;        // units
    constexpr Vec2 lineOfFire{0, 5};
    for (const Wingman* wingman : WingmanManager::Instance()->GoodGuysWithHindrance(true)) {
        if (!wingman->hindrance) continue;
        const Vec2 there(wingman->object->Position());
        const bool isOwn = wingman == &advice.aircraft;
        switch (wingman->hindrance->type) {
            case HINDRANCE_TYPE::POISONED: advice.flySlowly = isOwn; break;
            case HINDRANCE_TYPE::ENRAGED:
                if (!isOwn) advice.AvoidLine(there, there + lineOfFire, wideBerth);
                break;
            case HINDRANCE_TYPE::NARCOLEPSY:
                if (!isOwn) advice.GoTo(there + Vec2(0, ahead));
                break;
            case HINDRANCE_TYPE::BLOOD_LUST:
                if (!isOwn) advice.GoTo(there);
                break;
            case HINDRANCE_TYPE::HALLUCINATING:
                ChaseHallucinations(*wingman->hindrance.As<HallucinatingHindrance>(), there, advice);
                break;
            case HINDRANCE_TYPE::SCHIZOPHRENIA:
                if (isOwn) advice.inversion = wingman->hindrance.As<SchizophreniaHindrance>()->Inversion();
                else advice.AvoidLine(there, there + lineOfFire, narrowBerth);
                break;
            default: break;
        }
    }
    // A cursed pilot's ghost attacks the squad. Keep away from it even while it cannot be touched yet.
    for (const Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(false, false)) {
        const Aircraft* ghost = wingman->isGhostified ? WingmanManager::Instance()->GhostOf(wingman) : nullptr;
        if (ghost && ghost->object->IsActive()) advice.Avoid(Vec2(ghost->object->Position()), 1.5f * wideBerth);
    }
}
ADVISER(AdviseOnHindrances)

} // namespace Vask
