#include "database/levels/LevelData.h"

#include "engine/base/Files.h"
#include "engine/content/FieldData.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"

#include <sstream>

namespace Vask {

namespace {

/// Returns `value` with the file and line of `place`, where error messages then point.
engine::Data WrittenAt(const engine::Data& place, engine::Data value) {
    value.file = place.file;
    value.line = place.line;
    return value;
}

engine::Data RowsOfShape(const engine::Data& shape, engine::FieldReader& reader) {
    if (!shape.IsText()) reader.Report(shape, "put the shape of a wave in quotes, with / between its rows");
    engine::Data rows = WrittenAt(shape, engine::Data::EmptyList());
    std::istringstream text(shape.Text());
    for (std::string row; std::getline(text, row, '/');) rows.Add(WrittenAt(shape, row));
    return rows;
}

/// Reports an element of a block that is neither wave nor talk nor event, and empties it, or each of its fields would be reported.
void DemandKind(engine::Data& element, engine::FieldReader& reader) {
    const auto tellsKind = [](const engine::Data::Member& member) {
        const std::string& key = member.key.Text();
        return key == "wave" || key == "talk" || key == "spawnUnit" || key == "event" || key.starts_with("EventData_");
    };
    if (!element.IsMap() || std::ranges::any_of(element.Members(), tellsKind)) return;
    reader.Report(element, "an element begins with wave, talk or the name of an event, EventData_…");
    element = engine::Data::EmptyMap();
}

void SpellOutWave(engine::Data& line, engine::FieldReader& reader) {
    engine::Data element = WrittenAt(line, engine::Data::EmptyMap()), spawn = element;
    if (!line.Find("shape")) spawn.Set("formation", engine::Data::List{"0"});
    for (auto& [key, value] : line.Members()) {
        if (key == "wave") spawn.Set("aircraftDataIDs", value.IsList() ? value : WrittenAt(value, engine::Data::List{value}));
        else if (key == "way") spawn.Set("flightVariantID", value);
        else if (key == "shape") spawn.Set("formation", RowsOfShape(value, reader));
        else if (key == "delay" || key.Text().starts_with("EventData_")) element.Set(key.Text(), value);
        else if (key == "until") element.Set("queueMaxAircrafts", value);
        else spawn.Set(key.Text(), value);
    }
    if (line.Find("until")) element.Set("queue", true);
    element.Set("spawnUnit", std::move(spawn));
    line = std::move(element);
}

/// Moves a wave that is written beside an event into the event, if that is one of the two which send a wave themselves.
void HandWaveToEvent(engine::Data& element) {
    for (const auto& [event, field] : {std::pair{"EventData_SpawnRefuelTarget", "refuelSpawnData"}, {"EventData_SpawnTakeOverEnemy", "virtualSpawnData"}}) {
        engine::Data* record = element.Find(event);
        if (!record || !element.Find("spawnUnit")) continue;
        if (!record->IsMap()) *record = WrittenAt(element, engine::Data::EmptyMap());
        record->Set(field, element["spawnUnit"]);
        element.Remove("spawnUnit");
    }
}

/// Returns the text key of a line of dialogue. Authors write the key itself, or the line's number among the level's own texts.
engine::Data KeyOfLine(const engine::Data& text, const engine::Data& level) {
    if (!text.IsNumber()) return text;
    CampaignFaction side = LevelData().campaignSide;
    const engine::Data& written = level["campaignSide"];
    if (written.IsText() && !engine::FromName(written.Text(), side)) return "";     // the unknown side is reported, not every text
    return WrittenAt(text, engine::Format("T_CAMPAIGN_{0}_{1:00}_{2:00}_TEXT_{3:00}", side, int(level["chapterNumber"].Number()),
                                          int(level["levelNumber"].Number()), int(text.Number())));
}

void SpellOutTalk(engine::Data& line, const engine::Data& level, engine::FieldReader& reader) {
    constexpr float secondsToRead = 4;
    engine::Data element = WrittenAt(line, engine::Data::EmptyMap()), dialogue = element;
    if (!line.Find("text")) reader.Report(line, "a line of talk needs a text: its number in this level, or a key");
    if (!line["talk"].IsText()) reader.Report(line, "a line of talk needs a speaker: a character, or anybody");
    dialogue.Set("eventDuration", secondsToRead);
    dialogue.Set("portraitExpression", "ANIMATED");
    if (line["talk"].Text() == "Crows") dialogue.Set("crowTransmission", true);
    for (auto& [key, value] : line.Members()) {
        if (key == "talk" && value.Text() == "anybody") dialogue.Set("useRandomWingmanCharacter", true);
        else if (key == "talk") dialogue.Set("characterDataGUID", value);
        else if (key == "text") dialogue.Set("textMakroString", KeyOfLine(value, level));
        else if (key == "face") dialogue.Set("portraitExpression", value);
        else if (key == "side") dialogue.Set("portraitPosition", value);
        else if (key == "for") dialogue.Set("eventDuration", value);
        else if (key == "delay") element.Set("delay", value);
        else dialogue.Set(key.Text(), value);
    }
    element.Set("EventData_Dialogue", std::move(dialogue));
    line = std::move(element);
}

void AddWaveDefaults(engine::Data& spawn, const engine::Data& defaults) {
    for (const auto& [key, value] : defaults.Members()) {
        engine::Data* own = spawn.Find(key.Text());
        if (!own) spawn.Set(key.Text(), value);
        else if (own->IsMap()) AddWaveDefaults(*own, value);
    }
}

struct AirObject {
    Ref<engine::Template> name;
};

void CheckTemplate(const engine::Data& path, engine::FieldReader& reader) {
    AirObject found;
    reader.Read(engine::Data::Map{{"name", path}}, found);
}

// Completes `levelSkyObjectPaths`: air objects that events bring, and that the level does not list itself, come from
// Prefabs/AirObjects.
void ListAirObjects(engine::Data& level, engine::FieldReader& reader) {
    engine::Data paths = level["levelSkyObjectPaths"];
    const auto isListed = [&](const engine::Data& name) {
        return std::ranges::any_of(paths.Items(), [&](const engine::Data& path) { return engine::PathName(path.Text()) == name.Text(); });
    };
    for (const engine::Data& block : level["blocks"])
        for (const engine::Data& element : block["elements"]) {
            const engine::Data& coming = element["EventData_AirObjectSpawn"]["eventObjectName"];
            if (coming.IsText() && !isListed(coming)) CheckTemplate(paths.Add(WrittenAt(coming, "Prefabs/AirObjects/" + coming.Text())), reader);
            // These events name something that another event brings: an air object by its name, or a drone by the name of its
            // template. Reports names that neither the level's air objects nor any template have.
            for (const char* event : {"EventData_AirObjectDespawn", "EventData_CamFocus", "EventData_PlaySoundFX"}) {
                const engine::Data& there = element[event]["skyObjectName"];
                if (there.IsText() && !isListed(there)) CheckTemplate(there, reader);
            }
        }
    if (paths.Count() > 0) level.Set("levelSkyObjectPaths", std::move(paths));
}

} // namespace

FIELDS(AirObject, void, name)

void LevelData::PrepareSource(engine::Data& source, engine::FieldReader& reader) {
    ListAirObjects(source, reader);
    if (engine::Data* allBlocks = source.Find("blocks"); allBlocks && allBlocks->IsList())
        for (engine::Data& block : allBlocks->Items()) {
            if (engine::Data* elements = block.Find("elements"); elements && elements->IsList())
                for (engine::Data& element : elements->Items()) {
                    DemandKind(element, reader);
                    if (element.Find("wave")) SpellOutWave(element, reader);
                    if (element.Find("talk")) SpellOutTalk(element, source, reader);
                    if (engine::Data* spawn = element.Find("spawnUnit"))
                        for (const engine::Data* around : {&block, &source}) AddWaveDefaults(*spawn, (*around)["waves"]);
                    HandWaveToEvent(element);
                }
            block.Remove("waves");
        }
    source.Remove("waves");
}

} // namespace Vask
