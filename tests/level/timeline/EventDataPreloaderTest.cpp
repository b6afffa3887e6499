#include "level/timeline/EventDataPreloader.h"

#include "database/events/EventData_Missions.h"
#include "database/events/EventData_Story.h"
#include "engine/content/Template.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "hud/HUDManager.h"
#include "level/LevelScene.h"

using namespace Vask;

namespace {

class EventDataPreloaderTest : public LevelScene {
protected:
    static LevelBlockElement Say(const char* key, const char* parameter = "") {
        EventData_Dialogue line;
        line.textMakroString = key;
        line.textParameter = parameter;
        return Event(line);
    }
    static LevelBlockElement CallForSupport(const char* aircraft) {
        EventData_CallForSupport call;
        call.spawningAircraftID = aircraft;
        return Event(call);
    }

    EventDataPreloader* store = Make<EventDataPreloader>();
};

} // namespace

TEST_F(EventDataPreloaderTest, EveryLineHasATextOfItsOwn) {
    auto* hud = Make<HUDManager>();
    game->hudManager = hud;
    hud->dialogueBox = Make<DialogueBox>();
    engine::Template line;
    line.Root()->Add<engine::Text>();
    hud->dialogueTextTemplate = &line;
    level.blocks = {Block({Say("T_HELLO"), Say("T_LOOK_OUT")}), Block({Say("T_HELLO")})};
    store->Initialize(&level);
    ASSERT_EQ(store->dialogueObjects.size(), 3u);
    EXPECT_EQ(hud->dialogueBox->object->ChildCount(), 3);
    EXPECT_EQ(store->dialogueObjects[1].makroID, "T_LOOK_OUT");
    EXPECT_EQ(store->dialogueObjects[2].dialogueTextField->text, "T_HELLO");
    EXPECT_NE(store->dialogueObjects[0].dialogueTextField, store->dialogueObjects[2].dialogueTextField);
}

TEST_F(EventDataPreloaderTest, SupportWaitsOutOfHarmsWay) {
    level.blocks = {Block({CallForSupport("Plane"), CallForSupport("Nobody"), CallForSupport("Plane")})};
    aircraftPool->Start(aircraftPool->InitializeAsync(&level));
    Step();
    store->Initialize(&level);
    const auto support = store->GetPreloadedEventObject(typeid(Aircraft), "Plane");
    ASSERT_TRUE(support);
    EXPECT_FALSE(support->dataPrefab->IsActive());
    EXPECT_TRUE(support->dataObject->healthHandler->isImmortal());
    EXPECT_EQ(EnemyCount(), 0u);
    EXPECT_FALSE(store->GetPreloadedEventObject(typeid(Aircraft), "Nobody"));
    store->RemovePreloadedEventObject(support);
    EXPECT_FALSE(store->GetPreloadedEventObject(typeid(Aircraft), "Plane")) << "one for both calls";
}

TEST_F(EventDataPreloaderTest, RecordsAreFoundDuringALevel) {
    CharacterData first, second;
    second.DBItemID = "second";
    second.characterIdentity = CharacterIdentity::ALLIES_DORRAN_QUILL;
    first.characterIdentity = CharacterIdentity(int(second.characterIdentity) + 1);
    auto characters = std::make_shared<RecordList>();
    characters->Add(&first);
    characters->Add(&second);
    Database::Add(engine::ClassOfType(typeid(CharacterData)), characters);
    AircraftSkillData skills;
    skills.skills.resize(2);
    skills.skills[1].skillLabel = SkillLabel::AIRCRAFT_LUCK;
    AddRecord(skills);
    EXPECT_EQ(store->GetAllAircraftSkills().size(), 2u) << "the players ask before the level is prepared";
    store->Initialize(&level);
    EXPECT_EQ(store->GetCharacterData("second"), &second);
    EXPECT_EQ(store->GetCharacterData(second.characterIdentity), &second);
    EXPECT_EQ(store->GetCharacterData("third"), nullptr);
    EXPECT_EQ(store->GetAircraftSkill(SkillLabel::AIRCRAFT_LUCK), &skills.skills[1]);
    EXPECT_EQ(store->GetAircraftSkill(SkillLabel::AIRCRAFT_CRIT), nullptr);
    user->selectedProfile->optionsValues.internalLanguae = Languages::JAPANESE;
    EXPECT_EQ(EventDataPreloader::GetLanguageString(), "T_LANGUAGE_JAPANESE");
}
