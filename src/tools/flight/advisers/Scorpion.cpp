#include "bosses/scorpion/Boss_Scorpion.h"
#include "bosses/scorpion/ClawController.h"
#include "tools/flight/Advice.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

// Tells the TestPilot, which plays levels by itself, to shoot the claw while it holds a friend, and to get aside when the
// scorpion is about to breathe poison.
static void AdviseOnScorpion(Advice& advice) {
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Scorpion> scorpion = preloader ? preloader->bossReference.As<Boss_Scorpion>() : nullptr;
    if (!scorpion || scorpion->IsKilled()) return;
    if (const ClawController& claw = *scorpion->clawController; claw.captive) advice.Shoot(Vec2(claw.fixationSpot->Position()));
    const Vec2 place(scorpion->object->Position());
    if (scorpion->poisonBreathState == Boss_Scorpion::PoisonBreathState::WARNING) advice.AvoidLine(place, place - Vec2(0, 5), 1.2f);
}
ADVISER(AdviseOnScorpion)

} // namespace Vask
