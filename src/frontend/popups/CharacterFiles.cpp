/*
 * Builds the list of people whom the player may read about and shows one file at a time. Each file
 * is a fresh copy of the template, filled from the person's data, and it reports back through two
 * events: one to turn to a neighbour, one to be removed. The index of the last file is kept so
 * that turning knows where to go on.
 */
#include "frontend/popups/CharacterFiles.h"

#include "audio/MainMenuSoundHandler.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/pilots/CharacterData.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/skins/CampaignSwappers.h"
#include "save/profile/UserProfile.h"
#include "story/dialogue/Popup_CharacterIntroduction.h"
#include "story/text/Language.h"

namespace Vask {

using Acquaintance = CharacterFiles::Acquaintance;
FIELDS(Acquaintance, void, person, level)
FIELDS(CharacterFiles, PopupManager, m_Acquaintances, m_File)

std::vector<Ref<CharacterData>> CharacterFiles::Known() const {
    Ref records = DatabaseLoadingHelper::Instance();
    std::vector<Ref<CharacterData>> people;
    for (const WINGMAN_NAME pilot : MainMenuController::ChosenCampaignWingman())
        people.push_back(records->GetCharacterData(PortraitChanger::GetCharacterIdentity(pilot)));
    // Only the statistics of the side now chosen in the menus count, so the same person can be
    // known on one side and not on the other.
    const auto& played = UserProfile::Instance()->GetStatisticsData(MainMenuController::Side()).LevelsPlayedCount;
    for (const Acquaintance& one : m_Acquaintances)
        if (played.Contains(one.level)) people.push_back(records->GetCharacterData(one.person));
    return people;
}

// Returns the birthday as the player's language writes it, or "?" if nobody knows it.
static std::string BirthdayOf(const CharacterData& person) {
    // A year of 0 marks an unknown birthday, whatever day and month say.
    if (person.characterBirthdayYear == 0) return "?";
    return Language::GetStringWithParams("T_CHARACTER_BIRTHDAY", {{"DAY", std::to_string(person.characterBirthdayDay)},
                                                                  {"MONTH", std::to_string(person.characterBirthdayMonth)},
                                                                  {"YEAR", std::to_string(person.characterBirthdayYear)}});
}

void CharacterFiles::OpenFile(int index) {
    // The list is made anew for each file, so an index refers to the people known at this moment.
    const std::vector<Ref<CharacterData>> people = Known();
    // Adding the size first keeps the remainder from being negative: with 5 people, -1 becomes 4
    // and 5 becomes 0. The list must not be empty, because a remainder by 0 is undefined.
    openIndex = (index + int(people.size())) % int(people.size());
    const CharacterData& person = *people[std::size_t(openIndex)];
    open = engine::Instantiate(m_File->Root(), object)->Get<Popup_CharacterIntroduction>();
    open->Initalize();
    open->InitializeCharacterPopup({.portrait = person.portraitImageDialogue,
                                    .title = Language::Get("T_CHARACTER_FILE"),
                                    .charName = Language::Get(person.characterNameMakroString),
                                    .charNickname = Language::Get(person.characterNicknameMakroString),
                                    .birthday = BirthdayOf(person),
                                    .rank = Language::Get(person.characterPilotclassMakroString),
                                    .report = Language::Get(person.characterBattlereportMakroString),
                                    .story = Language::Get(person.characterStoryMakroString)});
    // The handlers are added to a new copy each time, so they do not pile up.
    open->OnPopupFinished.Add(this, &CharacterFiles::Remove);
    open->OnLeaf.Add(this, &CharacterFiles::Leaf);
    OpenPopup(open.Get(), Popup::ShowType::ROTATE, 0.2f);
}

void CharacterFiles::Leaf(int side) {
    // Comes first because OpenFile overwrites the pointer to the open file. The index survives, so
    // the neighbour can still be found.
    Dismiss();
    OpenFile(openIndex + side);
}

// Destroys the file only after 0.3 s, because it is still visible while it closes.
void CharacterFiles::Remove() { engine::Destroy(std::exchange(open, nullptr)->object, 0.3f); }

void CharacterFiles::Dismiss() {
    if (open) open->EndPopup(true);
}

} // namespace Vask
