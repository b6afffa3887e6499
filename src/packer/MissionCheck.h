#pragma once

#include "database/levels/LevelData.h"
#include "packer/Item.h"

#include <functional>
#include <map>

namespace packer {

/// Tells the check of a mission what the mission's level contains. The checks are in the folder missions/. One of them is:
///
///     static void CheckAceFight(const Vask::MissionData_AceFight&, MissionLevel& level) {
///         if (level.Events<Vask::EventData_Boss>().empty()) level.Refuse("", "no EventData_Boss brings an ace");
///     }
///     MISSION_CHECK(CheckAceFight)
class MissionLevel {
public:
    MissionLevel(const Item& level, const engine::Data& missionSource, Items& items, engine::Problems& problems);

    const engine::Data& data;                       // of the level's record
    std::vector<Vask::LevelBlockData> blocks;       // the level's timeline, with records named by their GUIDs
    std::shared_ptr<const Vask::MissionData> mission;       // null for a level without a mission

    /// Returns the events of this type in all blocks, in their order, whatever the blocks' conditions.
    template<class Event>
    std::vector<const Event*> Events() const {
        std::vector<const Event*> found;
        for (const Vask::LevelBlockData& block : blocks)
            for (const Vask::LevelBlockElement& element : block.elements)
                if (const auto* event = element.event ? dynamic_cast<const Event*>(element.event->eventData.get()) : nullptr) found.push_back(event);
        return found;
    }
    std::vector<const Vask::SpawnUnitData*> Waves() const;
    /// Returns the fields of every component of this class in the level's scene, including those that come from templates.
    std::vector<const engine::Data*> OnMap(std::string_view className) const;
    /// Returns whether the squad flies at this altitude, from the start or after a change.
    bool FliesAt(Vask::ALTITUDE_ENUM altitude) const;
    Items& AllItems() const { return items; }

    /// Reports that the mission cannot be solved, and `why`, with the line of this field if the mission has it.
    void Refuse(std::string_view field, std::string_view why);
    /// Reports that the mission cannot be solved if its field asks for more `things` than the level has.
    void Demand(std::string_view field, int asked, int held, std::string_view things);

private:
    const engine::Data& missionSource;
    Items& items;
    engine::Problems& problems;
};

/// Checks whether the missions can be solved with what their levels hold.
class MissionChecks {
public:
    /// Create it before a Checker checks the items, because the Checker turns missions into texts without line numbers.
    explicit MissionChecks(Items& items);
    /// Call it after the Checker has checked all items.
    void Run(engine::Problems& problems) const;

    template<class Record>
    static bool Add(void (*check)(const Record&, MissionLevel&)) {
        All().push_back([check](const Vask::MissionData& mission, MissionLevel& level) {
            if (const auto* record = dynamic_cast<const Record*>(&mission)) check(*record, level);
        });
        return true;
    }

private:
    static std::vector<std::function<void(const Vask::MissionData&, MissionLevel&)>>& All();

    Items& items;
    std::map<std::string, engine::Data> sources;        // of the missions, by the paths of their levels
};

#define MISSION_CHECK(function) [[maybe_unused]] static const bool isCheck_##function = ::packer::MissionChecks::Add(function);

} // namespace packer
