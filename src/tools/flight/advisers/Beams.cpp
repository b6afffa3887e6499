#include "tools/flight/Advice.h"

#include "units/aircraft/PlayerAircraft.h"
#include "weapons/beams/LaserBeam.h"
#include "weapons/guns/Weapon.h"

namespace Vask {

// Keeps the TestPilot off beams and their warning lines, because by itself it sees only what has a round collider.
static void AdviseOnBeams(Advice& advice) {
    constexpr float length = 14, berth = 1;
    const auto avoid = [&advice](const SceneObject& source) {
        const Vec2 from(source.Position()), ahead(source.Rotation() * Vec3(0, 1, 0));
        advice.AvoidLine(from, from + ahead * length, berth);
    };
    for (const LaserBeam* beam : engine::FindAllAnywhere<LaserBeam>(engine::ActiveOnly))
        if (beam->faction != advice.aircraft.faction && beam->altitude == advice.aircraft.altitude) avoid(*beam->object);
    for (const Weapon* gun : engine::FindAllAnywhere<Weapon>(engine::ActiveOnly)) {
        const bool warns = gun->IsPrewarmActive && gun->weaponData->specialDuration > 0;
        if (warns && gun->shootingEntity && gun->shootingEntity->faction != advice.aircraft.faction) avoid(*gun->object);
    }
}
ADVISER(AdviseOnBeams)

} // namespace Vask
