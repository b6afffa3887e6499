/*
 * Turns the hindrances of the squad into advice and dangers for the test pilot. HeedHindrances
 * starts the advice afresh, then goes through the hindered wingmen: a hindrance of the pilot's own
 * aircraft changes how or where it flies, while one of another wingman gives it a goal or a line
 * of fire to avoid. Ghosts come last, as further dangers. Dangers are only appended here, so
 * earlier entries stay.
 */
#include "tools/flight/TestPilot.h"

#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/HallucinatingHindrance.h"
#include "wingmen/hindrances/Hallucination.h"
#include "wingmen/hindrances/SchizophreniaHindrance.h"

namespace Vask {

static std::optional<Vec2> NearestHallucination(const HallucinatingHindrance& hindrance, Vec2 here) {
    std::optional<Vec2> nearest;
    for (const Ref<Hallucination>& hallucination : hindrance.hallucinationObjects) {
        const Vec2 place(hallucination->object->Position());
        // Of two equally near ones, the first in the list stays.
        if (hallucination->IsThere() && (!nearest || glm::distance(place, here) < glm::distance(*nearest, here))) nearest = place;
    }
    return nearest;
}

// Covers the 6 units above the gun with dangers spaced by `berth`: at 2 they lie 0, 2 and 4 units
// up, at 0.9 there are seven, up to 5.4. `berth` must be above 0, or the loop would not end.
void TestPilot::AvoidLineOfFire(Vec2 gun, float berth) {
    for (float up = 0; up < 6; up += berth) dangers.push_back({gun + Vec2(0, up), Vec2(0), berth});
}

void TestPilot::HeedHindrances(const PlayerAircraft& aircraft) {
    constexpr float wideBerth = 2, narrowBerth = 0.9f, ahead = 2;        // units
    const Vec2 here(aircraft.object->Position());
    advice = {};
    // There is one goal, so the last wingman to set it decides.
    for (const Wingman* wingman : WingmanManager::Instance()->GoodGuysWithHindrance(true)) {
        if (!wingman->hindrance) continue;
        const Vec2 there(wingman->object->Position());
        const bool isOwn = wingman == &aircraft;
        switch (wingman->hindrance->type) {
            case HINDRANCE_TYPE::POISONED: advice.flySlowly = isOwn; break;
            case HINDRANCE_TYPE::ENRAGED:
                if (!isOwn) AvoidLineOfFire(there, wideBerth);
                break;
            case HINDRANCE_TYPE::NARCOLEPSY:
                if (!isOwn) advice.goal = there + Vec2(0, ahead);
                break;
            case HINDRANCE_TYPE::BLOOD_LUST:
                if (!isOwn) advice.goal = there;
                break;
            case HINDRANCE_TYPE::HALLUCINATING:
                if (isOwn) advice.goal = NearestHallucination(*wingman->hindrance.As<HallucinatingHindrance>(), here);
                break;
            case HINDRANCE_TYPE::SCHIZOPHRENIA:
                if (isOwn) advice.inversion = wingman->hindrance.As<SchizophreniaHindrance>()->Inversion();
                else AvoidLineOfFire(there, narrowBerth);
                break;
            default: break;
        }
    }
    // A ghost comes close before it can be touched.
    for (const Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(false, false)) {
        const Aircraft* ghost = wingman->isGhostified ? WingmanManager::Instance()->GhostOf(wingman) : nullptr;
        // The berth is 1.5 * 2 = 3 units, wider than for any line of fire.
        if (ghost && ghost->object->IsActive()) dangers.push_back({Vec2(ghost->object->Position()), Vec2(0), 1.5f * wideBerth});
    }
}

} // namespace Vask
