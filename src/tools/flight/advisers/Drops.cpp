#include "missions/drops/DropKinds.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// Wait until drops have sunk to the lower 70 % of the battle area, where the test pilot can go on shooting while it collects
// them. Take crates before medals.
static void AdviseOnDrops(Advice& advice) {
    constexpr float lowEnough = 0.7f, below = 1.2f;
    std::vector<Vec2> crates, medals;
    for (const Drop* drop : engine::FindAllAnywhere<Drop>(engine::ActiveOnly)) {
        advice.Ignore(*drop);
        const Vec2 place(drop->object->Position());
        const float height = BattleArea::Instance()->RelativeHeightinBattleArea(place.y);
        if (height > 0 && height < lowEnough) (dynamic_cast<const DropMedal*>(drop) ? medals : crates).push_back(place - Vec2(0, below));
    }
    for (Vec2 place : crates.empty() ? medals : crates) advice.GoTo(place, Advice::Urgency::Treat);
}
ADVISER(AdviseOnDrops)

// Shoot aircraft that carry crates, except those that have been won over to the squad.
static void AdviseOnCarriers(Advice& advice) {
    for (const Aircraft* aircraft : engine::FindAllAnywhere<Aircraft>(engine::ActiveOnly)) {
        if (aircraft->faction == advice.aircraft.faction) continue;
        const DropBag* bag = aircraft->medalDropConfig.dropBagData;
        const Vec3 place = aircraft->object->Position();
        if (bag && std::ranges::any_of(bag->dropItems, &DropItem::IsCrate) && !aircraft->IsDead && BattleArea::Instance()->IsInsideBattleArea(place))
            advice.Shoot(Vec2(place));
    }
}
ADVISER(AdviseOnCarriers)

} // namespace Vask
