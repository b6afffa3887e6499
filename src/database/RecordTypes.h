#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace engine {
class ClassInfo;
class Data;
class FieldReader;
}

namespace Vask {

struct EventData;
struct MissionData;

/// The event and mission records that content names by number. "CamShake" stands for the record EventData_CamShake and
/// for Event_CamShake, which plays it; likewise MissionData_War and Mission_War. New ones go to the end: the numbers are
/// stored.
extern const std::span<const std::string_view> eventDataTypes;
extern const std::span<const std::string_view> missionDataTypes;

/// Below 0 for a class that is not in the table.
int TypeIndexOf(const EventData& record);
int TypeIndexOf(const MissionData& record);

/// The class that plays it; null when there is none.
const engine::ClassInfo* RuntimeTypeOf(const EventData& record);
const engine::ClassInfo* RuntimeTypeOf(const MissionData& record);

/// Records as JSON text and back.
class ContainerSerializer {
public:
    /// Empty for a class that is not in the table.
    static std::string SerializeEventData(const EventData& record);
    static std::string SerializeMissionData(const MissionData& record);

    /// None, with a line in the log, for a number that is not in the table and for text that is no JSON. Fields that the
    /// text leaves out have their defaults.
    static std::shared_ptr<EventData> DeSerializeEventData(std::string_view text, int type);
    static std::shared_ptr<MissionData> DeSerializeMissionData(std::string_view text, int type);

    /// In the packer: puts text and number in the place of `EventData_CamShake: {…}`.
    static void PackEventData(engine::Data& source, engine::FieldReader& reader, std::string_view textKey,
                              std::string_view numberKey);
    static void PackMissionData(engine::Data& source, engine::FieldReader& reader, std::string_view textKey,
                                std::string_view numberKey);
};

} // namespace Vask
