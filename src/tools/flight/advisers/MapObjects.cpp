#include "missions/kinds/Mission_Destruction.h"
#include "missions/mapobjects/BombingTarget.h"
#include "missions/mapobjects/DroppedBomb.h"
#include "missions/mapobjects/HoverMapObject.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

// Fly to a map object once the scrolling map has carried it a little way down the screen. In the lower half, stay over it even
// under fire, because it will soon be off the screen.
static void HoverOver(const InteractiveMapObject& thing, Advice& advice) {
    const engine::Bounds view = CameraSystem::Instance()->gameCameraBounds;
    const Vec2 place(thing.object->Position());
    const float height = (place.y - view.center.y) / view.extents.y;
    if (thing.IsSensing() && view.Contains2D(place) && height < 0.65f) advice.GoTo(place, height < 0.1f ? Advice::Urgency::Hold : Advice::Urgency::Duty);
}

static void AdviseOnMapObjects(Advice& advice) {
    const auto* mission = Mission::Current<MapMission>();
    if (!mission || !mission->IsActive()) return;
    for (const HoverMapObject* spot : engine::FindAllAnywhere<HoverMapObject>(engine::ActiveOnly)) HoverOver(*spot, advice);
    for (const BombingTarget* target : engine::FindAllAnywhere<BombingTarget>(engine::ActiveOnly))
        if (const DroppedBomb* bomb = target->GetDroppedBomb(&advice.aircraft); bomb && !bomb->IsFalling()) HoverOver(*target, advice);
}
ADVISER(AdviseOnMapObjects)

} // namespace Vask
