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

/// The names of all event and mission records. "CamShake" stands for the record EventData_CamShake and for Event_CamShake,
/// which plays it; "War" for MissionData_War and Mission_War. Content stores a record's number, which is its place here, so
/// new ones go to the end.
extern const std::span<const std::string_view> eventDataTypes;
extern const std::span<const std::string_view> missionDataTypes;

/// Returns the record's number, or -1 if its class is not in the table.
int TypeIndexOf(const EventData& record);
int TypeIndexOf(const MissionData& record);

/// Returns the class that plays the record, or null if there is none.
const engine::ClassInfo* RuntimeTypeOf(const EventData& record);
const engine::ClassInfo* RuntimeTypeOf(const MissionData& record);

/// Converts records to JSON text and back.
class ContainerSerializer {
public:
    /// Returns an empty text if the class is not in the table.
    static std::string SerializeEventData(const EventData& record);
    static std::string SerializeMissionData(const MissionData& record);

    /// Returns null and logs an error if the table has no such number or the text is not JSON. Fields that the text leaves
    /// out have their defaults.
    static std::shared_ptr<EventData> DeSerializeEventData(std::string_view text, int type);
    static std::shared_ptr<MissionData> DeSerializeMissionData(std::string_view text, int type);

    /// Called by the builder. Replaces `EventData_CamShake: {…}` by the record's JSON text and number.
    static void PackEventData(engine::Data& source, engine::FieldReader& reader, std::string_view textKey,
                              std::string_view numberKey);
    static void PackMissionData(engine::Data& source, engine::FieldReader& reader, std::string_view textKey,
                                std::string_view numberKey);
};

} // namespace Vask
