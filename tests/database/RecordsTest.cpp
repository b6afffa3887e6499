/*
 * Checks that records survive being written as text and read back. Made builds an object of a
 * class known only through its ClassInfo, and Fill walks the field types to give it values other
 * than the defaults. The first test sends such objects through JSON and YAML, the second compares
 * default events and missions with stored lines, and the third follows an EventDataContainer as it
 * turns its type number and text into a record.
 */
#include "database/Database.h"
#include "database/RecordTypes.h"
#include "database/events/EventData_Camera.h"
#include "database/events/EventData_Stage.h"
#include "database/levels/MissionData.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"
#include "support/SceneTest.h"

#include <gmock/gmock.h>

#include <sstream>

using namespace Vask;
using engine::ClassInfo;
using engine::Data;
using engine::FieldKind;
using engine::FieldType;

namespace {

/// Makes an object of any class from its ClassInfo.
class Made {
public:
    // The class is unknown at compile time, so raw memory of its size is taken and the object
    // built in place. The destructor has to undo both steps in reverse order, and copying is
    // forbidden because two owners would free the same object.
    explicit Made(const ClassInfo& type) : type(type), object(type.construct(::operator new(type.size))) {}
    ~Made() {
        type.destruct(object);
        ::operator delete(object);
    }
    Made(const Made&) = delete;

    Data Fields() const {
        Data fields = engine::WriteFields(type, object, engine::DataForm::Explicit);
        fields.Remove("DBItemID");      // every new record has its own
        return fields;
    }
    std::string Json() const { return engine::ToJson(Fields()); }
    void Read(const Data& data) { engine::FieldReader().Read(data, type, object); }

    const ClassInfo& type;
    void* object;
};

/// Gives every field but references a value other than its default.
void Fill(const FieldType& type, void* value) {
    auto read = [&](const char* json) {
        engine::Problems problems;
        engine::FieldReader(&problems).ReadValue(*engine::ParseJson(json, "", problems), type, value);
        EXPECT_THAT(problems.Lines(), testing::IsEmpty());
    };
    switch (type.kind) {
        // The old value is flipped rather than set, since a fixed value might be the default.
        case FieldKind::Bool: *static_cast<bool*>(value) ^= true; break;
        case FieldKind::Integer: read("77"); break;
        case FieldKind::Float: *static_cast<float*>(value) += 0.1f; break;
        // Umlaut, quotes and line break have to survive the escaping of both text formats.
        case FieldKind::String: *static_cast<std::string*>(value) += "Ünter \"B\"\n"; break;
        case FieldKind::Enum: ++*static_cast<std::int32_t*>(value); break;     // a number without a name is fine too
        case FieldKind::Vec2: read("[1.1, -2]"); break;
        case FieldKind::Vec3: read("[1.1, -2, 3]"); break;
        case FieldKind::Vec4: read("[1.1, -2, 3, 4]"); break;
        case FieldKind::Rect: read("[1.1, -2, 3, 4]"); break;
        case FieldKind::Color: read("[0.1, 0.2, 0.3, 0.4]"); break;
        case FieldKind::Curve: read("[[0, 1], [2, 5]]"); break;
        case FieldKind::Gradient: read(R"(["#FF8000", "#0000"])"); break;
        case FieldKind::Record:
            type.record().EachField([&](const engine::Field& field, std::ptrdiff_t at) {
                Fill(*field.type, static_cast<char*>(value) + at);
            });
            break;
        // A list is first given two elements and then filled like an array.
        case FieldKind::List: type.resize(value, 2); [[fallthrough]];
        case FieldKind::Array:
            for (std::size_t i = 0; i < type.count(value); ++i) {
                // Some lists keep bare flags without an address, as a vector of bool does; those
                // are set by index.
                if (type.at) Fill(*type.element(), type.at(value, i));
                else type.setFlag(value, i, true);
            }
            break;
        case FieldKind::Map: {
            const std::string key = "a key";
            Fill(*type.element(), type.insert(value, &key));
            break;
        }
        case FieldKind::Optional:
        case FieldKind::Shared: Fill(*type.element(), type.make(value)); break;
        // References stay as they are, which is why the test below lets a field without a value
        // pass.
        case FieldKind::Reference:
        case FieldKind::AssetReference: break;
        // A new kind of field fails here until it has a sample, so it cannot slip through
        // untested.
        default: ADD_FAILURE() << "no sample for a field of kind " << int(type.kind);
    }
}

class RecordsTest : public SceneTest {};

TEST_F(RecordsTest, AllGoThroughTextAndBack) {
    int count = 0;
    for (const ClassInfo* type : ClassInfo::All()) {
        if (!type->construct || !(type->Is(ClassInfo::Of<DatabaseItem>()) || type->Is(ClassInfo::Of<EventData>()) ||
                                  type->Is(ClassInfo::Of<MissionData>()))) continue;
        SCOPED_TRACE(type->name);
        ++count;

        Made filled(*type);
        const std::string defaults = filled.Json();
        type->EachField([&](const engine::Field& field, std::ptrdiff_t at) {
            Fill(*field.type, static_cast<char*>(filled.object) + at);
        });
        const Data fields = filled.Fields();
        // A field still at its default would come back right even if it were lost on the way, so
        // it must differ or be empty.
        for (const auto& [name, value] : fields.Members())
            EXPECT_TRUE(value.IsNone() || value != Made(*type).Fields()[name.Text()]) << name.Text();
        engine::Problems problems;
        Data stored = *engine::ParseJson(filled.Json(), type->name, problems);
        // An unknown field must be skipped without disturbing the others.
        stored.Set("aFieldOfAnotherTime", 1);
        Made again(*type);
        again.Read(stored);
        EXPECT_EQ(again.Json(), filled.Json());

        // Written by a person, with names in place of numbers.
        Data readable = engine::WriteFields(*type, filled.object);
        Made fromYaml(*type);
        fromYaml.Read(*engine::ParseYaml(engine::ToYaml(readable), type->name, problems));
        EXPECT_EQ(fromYaml.Json(), filled.Json());
        EXPECT_THAT(problems.Lines(), testing::IsEmpty());

        // A field that the text leaves out keeps its default. A field that may be null becomes null if the text says so.
        Made fresh(*type);
        fresh.Read(Data::EmptyMap());
        EXPECT_EQ(fresh.Json(), defaults);
        Data none = Data::EmptyMap();
        type->EachField([&](const engine::Field& field, std::ptrdiff_t) {
            if (field.type->kind == FieldKind::Optional || field.type->kind == FieldKind::Shared) none.Set(field.name, {});
        });
        // The object still holds filled values, so a null in the text has to clear a field and not
        // just leave it alone.
        again.Read(none);
        for (const auto& [name, value] : none.Members()) EXPECT_TRUE(again.Fields()[name.Text()].IsNone()) << name.Text();
    }
    // Keeps the test from passing with too few classes, for instance if the filter matched none.
    EXPECT_GE(count, int(eventDataTypes.size() + missionDataTypes.size()) + 16);
}

/// Levels store their events as such text. If a line here changes, stored levels are read differently.
TEST_F(RecordsTest, StoredFormStaysTheSame) {
    std::istringstream stored(
#include "StoredRecords.inc"
    );
    std::string name, text;
    const int events = int(eventDataTypes.size());
    int number = 0;
    // A line is a class name, then blanks, then the text up to the end of the line. The place of
    // the line gives the type number: events come first, and missions count from 0 again after
    // them.
    while (stored >> name && std::getline(stored >> std::ws, text)) {
        SCOPED_TRACE(name);
        std::string again;
        if (number < events) {
            // Empty braces give a record with its defaults, so a changed default shows up as a
            // changed text.
            std::shared_ptr<EventData> record = ContainerSerializer::DeSerializeEventData("{}", number);
            ASSERT_TRUE(record);
            EXPECT_EQ(ClassInfo::Of(typeid(*record)).name, name);
            EXPECT_EQ(TypeIndexOf(*record), number);
            again = ContainerSerializer::SerializeEventData(*record);
        } else {
            std::shared_ptr<MissionData> record = ContainerSerializer::DeSerializeMissionData("{}", number - events);
            ASSERT_TRUE(record);
            EXPECT_EQ(ClassInfo::Of(typeid(*record)).name, name);
            EXPECT_EQ(int(record->missionType), number - events);
            again = ContainerSerializer::SerializeMissionData(*record);
        }
        EXPECT_EQ(again, text);
        ++number;
    }
    EXPECT_EQ(number, events + int(missionDataTypes.size()));
}

TEST_F(RecordsTest, ContainersHoldTextOrRecord) {
    EventDataContainer container;
    container.OnAfterDeserialize();
    EXPECT_FALSE(container.eventData) << "an empty text is no error";
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);

    engine::Problems problems;
    // The record is stored as JSON text within JSON, hence the escaped quotes. Reading the
    // container also turns that text into a record, and a field it leaves out, here currentPhase,
    // keeps its default of 1.
    const char* level = R"({"selectedEventDataType": 25, "eventData_serialized": "{\"bossDataDBItemID\":\"abc\"}"})";
    engine::ReadFields(*engine::ParseJson(level, "", problems), container);
    auto boss = std::dynamic_pointer_cast<EventData_Boss>(container.eventData);
    ASSERT_TRUE(boss);
    EXPECT_EQ(boss->bossDataDBItemID, "abc");
    EXPECT_EQ(boss->currentPhase, 1);

    boss->currentPhase = 3;
    container.OnAfterDeserialize();
    EXPECT_EQ(std::static_pointer_cast<EventData_Boss>(container.eventData)->currentPhase, 1) << "a fresh one for each run";

    container.eventData = std::make_shared<EventData_CamZoom>();
    // The type number follows the record that is held, so 25 becomes 16.
    container.OnBeforeSerialize();
    EXPECT_EQ(container.selectedEventDataType, 16);

    // One past the last type, a negative type and a text cut short. None of them may leave the
    // earlier record in place, and together they log three lines.
    struct { int type; const char* text; } wrong[] = {{int(eventDataTypes.size()), "{}"}, {-1, "{}"}, {3, "{\"campaign\":"}};
    for (const auto& [type, text] : wrong) {
        container.selectedEventDataType = type;
        container.eventData_serialized = text;
        container.OnAfterDeserialize();
        EXPECT_FALSE(container.eventData);
        EXPECT_TRUE(container.AllowLevelExecution()) << "a level goes on without it";
    }
    EXPECT_EQ(log.Lines().size(), 3u);

    EventDataContainer other = container;
    EXPECT_NE(other.GetInstanceID(), container.GetInstanceID());
    EXPECT_EQ(other.GetInstanceID(), other.GetInstanceID());
}

} // namespace
