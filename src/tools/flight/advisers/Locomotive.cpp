#include "bosses/locomotive/Boss_Locomotive.h"
#include "database/levels/FlightPathData.h"
#include "tools/flight/Advice.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

// Keep off the line: where the train is about to run, and where the engine is about to ram.
static void AdviseOnTheLocomotive(Advice& advice) {
    constexpr float clearance = 3, beyondTheScreen = 45;
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Locomotive> boss = preloader ? preloader->bossReference.As<Boss_Locomotive>() : nullptr;
    if (!boss || boss->currentPhaseIndex < 0 || boss->IsKilled()) return;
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
    } else if (boss->phase3IsRamming) {
        advice.AvoidLine(place, place + ahead * beyondTheScreen, clearance);
    }
}
ADVISER(AdviseOnTheLocomotive)

} // namespace Vask
