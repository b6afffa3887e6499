#include "bosses/locomotive/Boss_Locomotive.h"
#include "database/levels/FlightPathData.h"
#include "tools/flight/Advice.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

// Keep off the line on which the train is about to cross the screen, or on which the engine is about to ram.
static void AdviseOnTheLocomotive(Advice& advice) {
    constexpr float clearance = 3, beyondTheScreen = 45;
    constexpr Vec2 lure{0, 1.5f};
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Locomotive> boss = preloader ? preloader->bossReference.As<Boss_Locomotive>() : nullptr;
    if (!boss || boss->state == Boss::BossState::INACTIVE || boss->IsKilled()) return;
    if (boss->currentPhaseIndex < 0) return advice.GoTo(lure);
    const SceneObject& head = *boss->train.front()->object;
    const Vec2 place(head.Position()), ahead(head.Up());
    if (boss->runWay) {
        for (const FlightPoint& point : *boss->runWay)
            if (const auto& samples = point.toNextPathPoint; !samples.empty()) {
                advice.AvoidLine(samples.front(), samples[samples.size() / 2], clearance);
                advice.AvoidLine(samples[samples.size() / 2], samples.back(), clearance);
            }
    } else if (boss->currentPhaseIndex < 2) {
        advice.AvoidLine(Vec2(boss->train.back()->object->Position()), place + ahead * beyondTheScreen, clearance);
        // Each run of the train aims at a player. So lure it up between its runs, and go below its line when it comes.
        const bool isAcross = std::abs(ahead.x) > 0.5f, isOver = glm::dot(Vec2(boss->train.back()->object->Position()), ahead) > 8;
        if (isOver) advice.GoTo(lure);
        else if (isAcross && place.y > -3) advice.GoTo({0, std::max(place.y - 5, -6.5f)});
    } else if (boss->phase3IsRamming) {
        advice.AvoidLine(place, place + ahead * beyondTheScreen, clearance);
        // The engine aims at a player only while it begins to wind up, and then rams straight ahead. That leaves time to get off
        // its line, on the side that has more room.
        const Vec2 onLine = place + ahead * glm::dot(advice.here - place, ahead), side(ahead.y, -ahead.x);
        const float offLine = glm::dot(advice.here - onLine, side), roomy = std::abs(offLine) > 1 ? offLine : -glm::dot(onLine, side);
        if (std::abs(offLine) < 1.5f * clearance) advice.GoTo(onLine + side * std::copysign(2 * clearance, roomy), Advice::Urgency::Hold);
    } else {
        advice.Avoid(place + ahead * 3.0f, 6);          // the reach of its burners
    }
}
ADVISER(AdviseOnTheLocomotive)

} // namespace Vask
