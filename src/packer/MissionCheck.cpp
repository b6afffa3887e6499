/*
 * Tests whether levels offer what their missions ask for. MissionChecks notes where each mission
 * is written, and Run later builds a MissionLevel for each of these levels and passes it, with the
 * decoded mission, to the registered checks. A check asks the MissionLevel about timeline, map and
 * altitude, and complains through Refuse or Demand, which point at the noted place.
 */
#include "packer/MissionCheck.h"

#include "database/RecordTypes.h"
#include "database/events/EventData_Camera.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

namespace packer {

using engine::Data;

// ---- MissionLevel

MissionLevel::MissionLevel(const Item& level, const Data& missionSource, Items& items, engine::Problems& problems)
    : data(level.data), missionSource(missionSource), items(items), problems(problems) {
    for (const Data& block : data["blocks"]) engine::ReadFields(block, blocks.emplace_back());
    const Data& packed = data["missionDataContainer"];
    if (const std::string& text = packed["missionData_serialized"].Text(); !text.empty())
        mission = Vask::ContainerSerializer::DeSerializeMissionData(text, int(packed["selectedMissionDataType"].Integer()));
}

// The pointers lead into `blocks`, so they hold only as long as this MissionLevel and its blocks
// stay unchanged.
std::vector<const Vask::SpawnUnitData*> MissionLevel::Waves() const {
    std::vector<const Vask::SpawnUnitData*> waves;
    for (const Vask::LevelBlockData& block : blocks)
        for (const Vask::LevelBlockElement& element : block.elements)
            if (element.spawnUnit) waves.push_back(element.spawnUnit.get());
    return waves;
}

// A component is written either as its bare class name or as a map from that name to its fields.
// For the bare form the name itself is collected, so that the component still counts.
static void CollectComponents(const Data& object, std::string_view className, std::vector<const Data*>& found) {
    for (const Data& component : object["components"]) {
        if (component.Text() == className) found.push_back(&component);
        else if (const Data* fields = component.Find(className)) found.push_back(fields);
    }
    for (const Data& child : object["children"]) CollectComponents(child, className, found);
}

// Scenes are matched by their last name, without folder or ending. A record that does not write
// prefabPath gets the default of LevelData.
std::vector<const Data*> MissionLevel::OnMap(std::string_view className) const {
    const std::string path = data["prefabPath"].IsText() ? data["prefabPath"].Text() : Vask::LevelData().prefabPath;
    const std::string_view name = engine::PathStem(path);
    std::vector<const Data*> found;
    for (const Item& scene : items.All())
        if (scene.className == "SceneAsset" && engine::PathName(scene.Stem()) == name)
            for (const Data& object : scene.data["objects"]) CollectComponents(object, className, found);
    return found;
}

bool MissionLevel::FliesAt(Vask::ALTITUDE_ENUM altitude) const {
    Vask::LevelData start;
    // Only this field is read into a fresh LevelData, so its default applies when the record
    // leaves it out.
    if (const Data* written = data.Find("initialPlayerAltitudeEnum")) engine::ReadFields(Data::Map{{"initialPlayerAltitudeEnum", *written}}, start);
    return start.initialPlayerAltitudeEnum == altitude ||
           std::ranges::any_of(Events<Vask::EventData_LayerChange>(), [&](const auto* change) { return change->targetAltitudeEnum == altitude; });
}

void MissionLevel::Refuse(std::string_view field, std::string_view why) {
    const Data* written = missionSource.Find(field);
    problems.Add(written ? *written : missionSource, engine::ToText("the mission cannot be solved: ", why));
}

// Just enough will do: 5 asked and 5 held passes, 5 asked and 4 held is refused.
void MissionLevel::Demand(std::string_view field, int asked, int held, std::string_view things) {
    if (asked > held) Refuse(field, engine::ToText(field, " asks for ", asked, " ", things, ", and the level has ", held));
}

// ---- MissionChecks

std::vector<std::function<void(const Vask::MissionData&, MissionLevel&)>>& MissionChecks::All() {
    // MISSION_CHECK calls Add while static variables of other source files are initialised, in no
    // fixed order. As a local static, the list is created by the first call, whichever that is.
    static std::vector<std::function<void(const Vask::MissionData&, MissionLevel&)>> checks;
    return checks;
}

MissionChecks::MissionChecks(Items& items) : items(items) {
    for (const Item& level : items.All()) {
        if (level.className != "LevelData") continue;
        // The fields are copied, so they keep their lines when the record changes later. Fields
        // without a line of their own are replaced by the container around them, which gives
        // problems a place to point at.
        for (const auto& [key, fields] : level.data["missionDataContainer"].Members())
            if (key.Text().starts_with("MissionData_")) sources[level.path] = fields.line ? fields : level.data["missionDataContainer"];
    }
}

void MissionChecks::Run(engine::Problems& problems) const {
    for (const auto& [path, source] : sources) {
        MissionLevel level(*items.Find(path), source, items, problems);
        for (const auto& check : All()) check(*level.mission, level);
    }
}

} // namespace packer
