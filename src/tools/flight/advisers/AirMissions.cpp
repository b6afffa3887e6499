#include "tools/flight/Advice.h"

#include "missions/kinds/Mission_AirRace.h"
#include "missions/kinds/Mission_AirRefuel.h"
#include "missions/kinds/Mission_TakeOver.h"
#include "missions/kinds/RefuelComponent.h"
#include "units/aircraft/Aircraft.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

// Returns a place beside a recruit, an enemy whom players win over by staying close. The place is on that side of the recruit
// where the pilot already is, with room for all players, because ramming would destroy the recruit.
static Vec2 PlaceBeside(Vec2 recruit, float scale, const Advice& advice) {
    const Vec2 away = glm::normalize(advice.here - recruit);
    float distance = 3 * scale;
    for (Vec2 fromOther : advice.fromOthers) distance = std::max(distance, 3 * scale + glm::dot(fromOther, away));
    return recruit + away * distance;
}

// Stay close to aircraft that are to be won over or refuelled. Only those that are to be refuelled can be flown over.
static void AdviseOnKeepingCompany(Advice& advice) {
    const bool areRecruits = Mission::Current<Mission_TakeOver>();
    if (!areRecruits && !Mission::Current<Mission_AirRefuel>()) return;
    for (const RefuelComponent* other : engine::FindAllAnywhere<RefuelComponent>(engine::ActiveOnly)) {
        if (!other->IsWaiting()) continue;
        const Vec2 there(other->object->Position());
        const float scale = other->altitude->scaleFactor;
        advice.GoTo(areRecruits ? PlaceBeside(there, scale, advice) : there - Vec2(0, scale));
    }
}
ADVISER(AdviseOnKeepingCompany)

// Do not aim at the rival, because shots do nothing to him.
static void AdviseOnRace(Advice& advice) {
    if (const Ref<Aircraft> rival = Mission_AirRace::enemy) advice.Ignore(*rival);
}
ADVISER(AdviseOnRace)

} // namespace Vask
