#pragma once

#include "database/GlobalData.h"
#include "flow/game/GameController.h"
#include "level/timeline/EventDataPreloader.h"
#include "missions/drops/DropKinds.h"
#include "missions/drops/DropManager.h"
#include "save/profile/UserProfile.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"

/// A battle in which tests make their own drop bags: the lists of what a kill or a crate may give.
class DropRig : public BattleTest {
protected:
    void Begin(BattlePlan plan = {}) {
        Open(std::move(plan));
        Bags().reserve(Bags().size() + 16);         // units keep pointers to them
    }

    Vask::DropManager& Drops() const { return *Game()->dropManager; }
    static Vask::SaveProfile& Profile() { return *Vask::UserProfile::Instance()->selectedProfile; }
    static std::vector<Vask::DropBag>& Bags() { return Vask::EventDataPreloader::Instance()->globalData->dropBags; }

    /// Adds a bag, or replaces the one that has this name.
    static Vask::DropBag& AddBag(std::string_view name, std::string_view fields) {
        const auto known = std::ranges::find(Bags(), name, &Vask::DropBag::dropBagID);
        Vask::DropBag& bag = known == Bags().end() ? Bags().emplace_back() : (*known = {});
        bag.dropBagID = name;
        return ReadAuthored(fields, bag);
    }

    template<class Kind = Vask::Drop>
    static std::vector<Kind*> InTheSky() { return engine::FindAllAnywhere<Kind>(engine::ActiveOnly); }

    Vask::Drop* DropCrateOf(const std::string& bag, engine::Vec3 place) const {
        auto crate = Vask::DropItem::Some(Vask::DropType::QUALITY_CRATE, 1);
        crate.first->itemID = bag;
        const auto& drops = Drops().DropSpecificItems({crate}, place, nullptr, false, {});
        return drops.empty() ? nullptr : drops.front();
    }
};
