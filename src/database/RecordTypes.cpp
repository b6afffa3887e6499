/*
 * Connects event and mission records with their numbers, their JSON text and the classes that play
 * them. Both kinds share the same templates, and a Family supplies what differs: the table of
 * names and the prefixes of the classes. When content is built, Pack checks a record and replaces
 * it with a text and a number. In the game, FromJson uses the number to choose the class and fills
 * a new record from the text. The number is the place in the table, so both sides must use tables
 * in the same order.
 */
#include "database/RecordTypes.h"

#include "database/events/EventData.h"
#include "database/levels/MissionData.h"
#include "engine/base/Log.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

namespace Vask {

namespace {

// Five in a line, so that a record's number is easy to count: five times the line plus the place in it, both from 0.
constexpr std::string_view events[] = {
    "AirObjectDespawn", "AirObjectSpawn", "CamShake", "Dialogue", "CamFocus",
    "LayerChange", "LevelEnd", "LevelStart", "MapObjectActivation", "PlayerDespawn",
    "PlayerSpawn", "CharacterIntroduction", "ScreenFade", "UTurn", "WingmanHindrance",
    "ActionCam", "CamZoom", "CamScroll", "SlowMotion", "Cutscene",
    "BlockPlayer", "CinematicBars", "BlockShooting", "ShowHUD", "WingmanSpawn",
    "Boss", "Move", "BackgroundSpawn", "ChangePlaylist", "DefenseMissionChange",
    "SpawnRefuelTarget", "DropSpawn", "Snippets", "PlaySoundFX", "WeatherModification",
    "Vibration", "ChangeCloudDensity", "AltitudeChange", "VolumeAdjust", "WingmanSkillTrigger",
    "SkillToggle", "NightLightToggle", "WingmanHealthChange", "DroneSpawn", "ChangeRaceType",
    "GameplayScreenFade", "Visibility", "PreLevelEnd", "BlockAction", "RandomVocals",
    "BattleSimulation", "NarcolepsyChangeArea", "MedalSpawn", "SpawnAirRaceEnemy", "ExchangeLeader",
    "GodMode", "WingmanActivityToggle", "ColorAction", "ComicStrip", "ConditionFlag",
    "ScrollText", "LevelColorChange", "TimeStop", "FreehandCam", "PuppetAction",
    "MissionDestroy", "CallForSupport", "Shoot", "SpawnTakeOverEnemy", "GroundWeaponActivation",
    "SkillUnlock",
};

constexpr std::string_view missions[] = {
    "AceFight", "AirRace", "AirRefuel", "PickUp", "Defense",
    "Destruction", "Drop", "Stealth", "Survival", "War",
    "TakeOver",
};

/// The table of event records or of mission records.
struct Family {
    std::span<const std::string_view> names;
    std::string_view record;        // what the names of the record classes begin with, such as "EventData_"
    std::string_view player;        // the same for the classes that play such records, such as "Event_"
};
constexpr Family eventFamily{events, "EventData_", "Event_"};
constexpr Family missionFamily{missions, "MissionData_", "Mission_"};

// Cuts the prefix off the name of the record's class, so EventData_CamShake gives "CamShake". A
// class without the prefix gives an empty name.
template<class Record>
std::string_view NameIn(const Family& family, const Record& record) {
    std::string_view name = engine::ClassInfo::Of(typeid(record)).name;
    return name.starts_with(family.record) ? name.substr(family.record.size()) : std::string_view();
}

// An empty name from NameIn matches no entry, so such a class gives -1 too. "CamShake" gives 2.
template<class Record>
int IndexIn(const Family& family, const Record& record) {
    auto found = std::ranges::find(family.names, NameIn(family, record));
    return found == family.names.end() ? -1 : int(found - family.names.begin());
}

// Joins the other prefix to the same name, so EventData_CamShake leads to Event_CamShake. The
// table is not consulted, so a class can have a player without having a number.
template<class Record>
const engine::ClassInfo* PlayerIn(const Family& family, const Record& record) {
    return engine::ClassInfo::Find(engine::ToText(family.player, NameIn(family, record)));
}

template<class Record>
std::string ToJson(const Family& family, const Record& record) {
    // A record without a number could not be read back, since FromJson needs the number to choose
    // the class.
    if (IndexIn(family, record) < 0) return "";
    return engine::ToJson(engine::WriteFields(record, engine::DataForm::Explicit));
}

// Creates an empty record of the class with this number, such as EventData_CamShake for 2. The
// number must be in range, which both callers make sure of beforehand. Each name in the table also
// needs a class that ClassInfo can find, because the result of Find is used without a test.
template<class Record>
std::shared_ptr<Record> Make(const Family& family, int type) {
    const std::string name = engine::ToText(family.record, family.names[std::size_t(type)]);
    std::shared_ptr<Record> record;
    // The class is known only by name at run time, so the field type of the pointer creates the
    // object and stores it in `record`.
    engine::FieldTypeOf<std::shared_ptr<Record>>().makeOf(&record, *engine::ClassInfo::Find(name));
    return record;
}

template<class Record>
std::shared_ptr<Record> FromJson(const Family& family, std::string_view text, int type) {
    // Checked first because the number is used below as an index into the table. The log shows at
    // most the first 100 characters of the text.
    if (type < 0 || type >= int(family.names.size())) {
        engine::LogError("There is no ", family.record, " with the number ", type, ": ", text.substr(0, 100));
        return nullptr;
    }
    engine::Problems problems;
    std::optional<engine::Data> data = engine::ParseJson(text, family.names[std::size_t(type)], problems);
    // Comes before the test, so that what the parser found is logged whether or not it returned
    // data.
    problems.Log();
    if (!data) return nullptr;
    std::shared_ptr<Record> record = Make<Record>(family, type);
    engine::ReadFields(*data, *record);
    return record;
}

// Looks for the first member whose key starts with the prefix and puts the number and the text in
// its place. For `EventData_CamShake` the number is 2. A source that is not a map or has no such
// member stays as it is.
template<class Record>
void Pack(const Family& family, engine::Data& source, engine::FieldReader& reader, std::string_view textKey,
          std::string_view numberKey) {
    if (!source.IsMap()) return;
    auto isRecord = [&](const auto& member) { return member.key.Text().starts_with(family.record); };
    auto member = std::ranges::find_if(source.Members(), isRecord);
    if (member == source.Members().end()) return;
    // The name is copied and the value moved out before the erase, which destroys the member that
    // both come from.
    const std::string name = member->key.Text().substr(family.record.size());
    engine::Data fields = std::move(member->value);
    source.Members().erase(member);
    auto found = std::ranges::find(family.names, name);
    // Reports the unknown name together with similar ones. By now the member is gone from the
    // source, and neither number nor text is set.
    if (found == family.names.end()) {
        const std::string what = family.record == eventFamily.record ? "event" : "mission";
        return reader.Report(fields, engine::ToText("there is no ", what, " \"", name, "\"",
                                                    engine::Suggest(name, {family.names.begin(), family.names.end()})));
    }
    const int type = int(found - family.names.begin());
    // Reports mistakes. Also changes `fields`: names of records and assets become their GUIDs and paths.
    reader.Read(fields, *Make<Record>(family, type));
    // A second, fresh record: the one above served only for the checks and is dropped. This one is
    // filled from `fields` after the change, so its JSON text holds the GUIDs and paths.
    std::shared_ptr<Record> record = Make<Record>(family, type);
    engine::ReadFields(fields, *record);
    source.Set(numberKey, type);
    source.Set(textKey, ToJson(family, *record));
}

} // namespace

// Views of the arrays above, which exist as long as the program, so other files can count and list
// the names without a copy.
const std::span<const std::string_view> eventDataTypes = events;
const std::span<const std::string_view> missionDataTypes = missions;

// In this and the following pairs, the type of the argument or the name of the function selects
// the family, so that callers never deal with Family.
int TypeIndexOf(const EventData& record) { return IndexIn(eventFamily, record); }
int TypeIndexOf(const MissionData& record) { return IndexIn(missionFamily, record); }

const engine::ClassInfo* RuntimeTypeOf(const EventData& record) { return PlayerIn(eventFamily, record); }
const engine::ClassInfo* RuntimeTypeOf(const MissionData& record) { return PlayerIn(missionFamily, record); }

std::string ContainerSerializer::SerializeEventData(const EventData& record) { return ToJson(eventFamily, record); }
std::string ContainerSerializer::SerializeMissionData(const MissionData& record) { return ToJson(missionFamily, record); }

std::shared_ptr<EventData> ContainerSerializer::DeSerializeEventData(std::string_view text, int type) {
    return FromJson<EventData>(eventFamily, text, type);
}
std::shared_ptr<MissionData> ContainerSerializer::DeSerializeMissionData(std::string_view text, int type) {
    return FromJson<MissionData>(missionFamily, text, type);
}

void ContainerSerializer::PackEventData(engine::Data& source, engine::FieldReader& reader, std::string_view textKey,
                                        std::string_view numberKey) {
    Pack<EventData>(eventFamily, source, reader, textKey, numberKey);
}
void ContainerSerializer::PackMissionData(engine::Data& source, engine::FieldReader& reader, std::string_view textKey,
                                          std::string_view numberKey) {
    Pack<MissionData>(missionFamily, source, reader, textKey, numberKey);
}

} // namespace Vask
