/*
 * Checks what the store built for a level's events holds once the level is loaded: a text object
 * per dialogue line, the aircraft that are called for support, and the characters and skills found
 * in the database. The tests put level blocks together from the fixture's small elements, pass
 * them to Load and then read EventDataPreloader::Instance(). What the store needs while it is
 * being filled, such as the HUD's line template or the database records, has to be set in the
 * prepare callback, because after Load it would be too late.
 */
#include "level/timeline/EventDataPreloader.h"

#include "core/types/SkillLabel.h"
#include "database/events/EventData_Missions.h"
#include "database/events/EventData_Story.h"
#include "engine/content/Template.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "hud/HUDManager.h"
#include "level/LevelScene.h"
#include "save/profile/UserProfile.h"
#include "story/text/Language.h"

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
    static LevelBlockElement CallForSupport(const std::string& aircraft) {
        EventData_CallForSupport call;
        call.spawningAircraftID = aircraft;
        return Event(call);
    }

    // T has to be named by the caller, as it cannot be deduced from a braced list. It also decides
    // the class under which the list is registered.
    template<class T>
    static void AddRecords(const std::vector<T*>& records) {
        auto list = std::make_shared<RecordList>();
        for (T* record : records) list->Add(record);
        Database::Add(engine::ClassOfType(typeid(T)), list);
    }
    static Ref<EventDataPreloader> Store() { return EventDataPreloader::Instance(); }
};

} // namespace

TEST_F(EventDataPreloaderTest, EveryLineHasATextOfItsOwn) {
    engine::Template line;
    line.Root()->Add<engine::Text>();
    // T_HELLO is said in both blocks, so the three lines have only two different keys. A store
    // that shared texts by key would end up with two entries.
    Load({Block({Say("T_HELLO"), Say("T_LOOK_OUT")}), Block({Say("T_HELLO")})}, {.prepare = [&] {
        Ref hud = Game()->hudManager;
        hud->dialogueBox = Make<DialogueBox>();
        hud->dialogueTextTemplate = &line;
    }});
    Ref hud = game->hudManager;
    ASSERT_EQ(Store()->dialogueObjects.size(), 3u);
    EXPECT_EQ(hud->dialogueBox->object->ChildCount(), 3);
    // Entries follow the order of the blocks and of the elements in them, so index 2 is the line
    // of the second block.
    EXPECT_EQ(Store()->dialogueObjects[1].makroID, "T_LOOK_OUT");
    EXPECT_EQ(Store()->dialogueObjects[2].dialogueTextField->text, "T_HELLO");
    EXPECT_NE(Store()->dialogueObjects[0].dialogueTextField, Store()->dialogueObjects[2].dialogueTextField);
}

TEST_F(EventDataPreloaderTest, SupportWaitsOutOfHarmsWay) {
    const std::string plane = FindByEndOfPath("Dart", typeid(AircraftData))->guid;
    // The unknown ID stands between two good ones, so it must be reported without keeping the call
    // after it from being prepared.
    Load({Block({CallForSupport(plane), CallForSupport("Nobody"), CallForSupport(plane)})});
    ExpectError("Nobody");
    const auto support = Store()->GetPreloadedEventObject(typeid(Aircraft), plane);
    ASSERT_TRUE(support);
    // Until its event comes, the aircraft is inactive, cannot be killed and is not counted as an
    // enemy.
    EXPECT_FALSE(support->dataPrefab->IsActive());
    EXPECT_TRUE(support->dataObject->healthHandler->isImmortal());
    EXPECT_EQ(EnemyCount(), 0u);
    EXPECT_FALSE(Store()->GetPreloadedEventObject(typeid(Aircraft), "Nobody"));
    Store()->RemovePreloadedEventObject(support);
    EXPECT_FALSE(Store()->GetPreloadedEventObject(typeid(Aircraft), plane)) << "both calls share one aircraft";
}

TEST_F(EventDataPreloaderTest, RecordsAreFoundDuringALevel) {
    CharacterData first, second;
    second.DBItemID = "second";
    second.characterIdentity = CharacterIdentity::ALLIES_DORRAN_QUILL;
    // The first record differs from the second in its identity too, so a lookup that just took the
    // first entry would be noticed.
    first.characterIdentity = CharacterIdentity(int(second.characterIdentity) + 1);
    AircraftSkillData skills;
    skills.skills.resize(2);
    skills.skills[0].skillLabel = SkillLabel::AIRCRAFT_POISON;
    skills.skills[1].skillLabel = SkillLabel::AIRCRAFT_LUCK;
    Load({}, {.prepare = [&] {
        // Drops the real records, so that the counts and the null results below depend on these
        // three records alone.
        Database::UnloadDatabase();
        AddRecords<CharacterData>({&first, &second});
        AddRecords<AircraftSkillData>({&skills});
        EXPECT_EQ(Store()->GetAllAircraftSkills().size(), 2u) << "the players ask before the level is prepared";
    }});
    EXPECT_EQ(Store()->GetCharacterData("second"), &second);
    EXPECT_EQ(Store()->GetCharacterData(second.characterIdentity), &second);
    EXPECT_EQ(Store()->GetCharacterData("third"), nullptr);
    EXPECT_EQ(Store()->GetAircraftSkill(SkillLabel::AIRCRAFT_LUCK), &skills.skills[1]);
    EXPECT_EQ(Store()->GetAircraftSkill(SkillLabel::AIRCRAFT_CRIT), nullptr);
    UserProfile::Instance()->selectedProfile->optionsValues.internalLanguae = Languages::JAPANESE;
    EXPECT_EQ(EventDataPreloader::GetLanguageString(), Language::Get("T_LANGUAGE_JAPANESE"));
}
