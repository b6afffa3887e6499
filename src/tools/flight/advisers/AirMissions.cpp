#include "tools/flight/Advice.h"

#include "missions/kinds/Mission_AirRace.h"
#include "missions/kinds/Mission_AirRefuel.h"
#include "missions/kinds/Mission_TakeOver.h"
#include "missions/kinds/RefuelComponent.h"
#include "units/aircraft/Aircraft.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

// A friend can be flown over; a recruit would be rammed.
static void AdviseOnKeepingCompany(Advice& advice) {
    const bool keepsClear = Mission::Current<Mission_TakeOver>();
    if (!keepsClear && !Mission::Current<Mission_AirRefuel>()) return;
    for (const RefuelComponent* other : engine::FindAllAnywhere<RefuelComponent>(engine::ActiveOnly))
        if (other->IsWaiting()) advice.GoTo(Vec2(other->object->Position()) - Vec2(0, keepsClear ? 3 : 1) * float(other->altitude->scaleFactor));
}
ADVISER(AdviseOnKeepingCompany)

// Shots do nothing to the rival.
static void AdviseOnRace(Advice& advice) {
    if (const Ref<Aircraft> rival = Mission_AirRace::enemy) advice.Ignore(*rival);
}
ADVISER(AdviseOnRace)

} // namespace Vask
