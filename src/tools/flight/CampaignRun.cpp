/*
 * Works through the game's screens by looking at them again and again. In each frame Tick lifts a
 * finished tap and lets WatchLevel book wins and defeats; at intervals of lookPause frames,
 * LookAround hands control to the function for the screen that is up. No function waits for what
 * its tap brings about: the next look judges the screen afresh, so a tap without effect is made
 * again. Only a few fields carry plans from look to look: nextOnMap leads from WatchLevel to
 * TakeOff, and pilotsServed tells Learn and its callers when the skills are done.
 */
#include "tools/flight/CampaignRun.h"

#include "database/DatabaseLoadingHelper.h"
#include "database/levels/LevelData.h"
#include "engine/app/Report.h"
#include "engine/base/Application.h"
#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/input/InputFeed.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "engine/ui/Pointer.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/hub/ConsistentCanvasManager.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/popups/PauseManager.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/results/IngameScreen.h"
#include "frontend/results/IngameScreenManager.h"
#include "frontend/screens/PilotTabs.h"
#include "frontend/screens/aircraft/AircraftScreenManager.h"
#include "frontend/screens/aircraft/MenuAircraftButton.h"
#include "frontend/screens/campaign/CampaignSelectionManager.h"
#include "frontend/screens/campaign/DifficultyScreenManager.h"
#include "frontend/screens/coop/MultiplayerScreenManager.h"
#include "frontend/screens/levels/LevelScreenManager.h"
#include "frontend/screens/levels/MenuLevelButton.h"
#include "frontend/screens/levels/MenuSelectableChapter.h"
#include "frontend/screens/skills/MenuSkillButton.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuButtonPanel.h"
#include "frontend/widgets/MenuClickButton.h"
#include "frontend/widgets/MenuTag.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"
#include "save/statistics/Achievement.h"
#include "story/cutscenes/StorybookController.h"
#include "story/dialogue/ScrollingText.h"
#include "tools/flight/ScreenPlaces.h"

namespace Vask {

using engine::InputFeed;

FIELDS(CampaignRun, Component, side, difficulty, aircraft, players)

static constexpr int finger = 3;                        // the test pilot uses 0 to 2
static constexpr int firstPad = 100;                    // device number; those of real pads count from 0
// A tap has to be shorter than the pause between looks, so that the finger is up again before the
// next tap.
static constexpr int lookPause = 20, tapLength = 3;     // frames
static constexpr int levelsOfChapter = 5;
static constexpr int mostTries = 8;                     // of one level; if all are lost, a run without a window gives up
static constexpr int longestStay = 60 * 60 * 15;        // frames in a level, or from one to the next; then it gives up, too

// Text without a number at its start, such as an empty one, counts as 0.
static double Reported(std::string_view value) { return std::atof(engine::Report::Text(value).c_str()); }

// ---- what the profile has won

static std::string EarnedAchievements() {
    const SaveProfile* profile = MainMenuController::Profile();
    std::string names;
    // Keeps what follows the last dot. Without a dot, rfind returns npos, and npos + 1 wraps
    // around to 0, so the whole identifier is kept.
    if (profile)
        for (const Achievement& achievement : profile->achievements)
            if (achievement.IsDone()) names += achievement.Identifier.substr(achievement.Identifier.rfind('.') + 1) + ' ';
    return names;
}

static std::int64_t OwnedAircraft() {
    const SaveProfile* profile = MainMenuController::Profile();
    return profile ? std::ranges::count_if(profile->aircraftSaveData, [](const auto& record) { return record.unlocked; }) : 0;
}

void CampaignRun::OnCreate() {
    engine::Report::Add("achievements", &EarnedAchievements);
    engine::Report::Add("aircraft", &OwnedAircraft);
    engine::Report::Add("levelsWon", [self = Ref(this)] { return std::int64_t(self ? self->levelsWon : 0); });
    engine::Report::Add("defeats", [self = Ref(this)] { return std::int64_t(self ? self->defeats : 0); });
}

// Connects a pad for each player. The leader plays with the finger, but the first pad is always the leader's.
void CampaignRun::OnFirstTick() {
    if (players < 2) return;
    // Three players get the devices 100, 101 and 102, which stay clear of the low numbers of real
    // pads.
    for (int pad = 0; pad < players; ++pad) InputFeed::AttachPad(firstPad + pad, "Pad");
}

// Code 1 means that the run gave up, after too many tries or too long a stay. With a window this
// does nothing, so callers must expect to go on.
void CampaignRun::End(bool hasSeenCredits) {
    if (engine::Application::Headless()) engine::Application::Quit(hasSeenCredits ? 0 : 1);
}

void CampaignRun::Tick() {
    // Put sets framesDown to 1. The next two ticks make it 2 and 3, and the third makes it 4,
    // which is above tapLength and lifts the finger. At 0 no tap is under way.
    if (framesDown > 0 && ++framesDown > tapLength) {
        framesDown = 0;
        InputFeed::LiftFinger(finger);
    }
    // Runs in each frame and before the look, so that a change of state between two looks is
    // noticed, and the look already knows the new nextOnMap.
    WatchLevel();
    if (engine::Time::frameCount < nextLook) return;
    nextLook = engine::Time::frameCount + lookPause;
    LookAround();
    // levelBegan starts at 0, so the way from the program's start to the first level has the same
    // limit. At 60 frames a second, the limit is 15 minutes.
    if (engine::Time::frameCount - levelBegan < longestStay) return;
    engine::LogError("The campaign does not go on after ", level, ", in the state ", engine::Report::Text("state"));
    End(false);
}

// Finds the begin and the end of a level from the game's state. isInLevel makes each count once,
// however many frames the state lasts.
void CampaignRun::WatchLevel() {
    Ref game = GameController::Instance();
    // Without an initialized game the state is INBETWEEN_LEVEL, which counts as won below. That
    // matters only while isInLevel is set; in the menus it changes nothing.
    const GameState state = game && game->isInitialized ? game->currentGameState() : GameState::INBETWEEN_LEVEL;
    const bool isFlown = state == GameState::GAMEPLAY || state == GameState::CUTSCENE || state == GameState::LEVEL_START;
    if (isFlown && !isInLevel) {
        const std::string& name = game->currentLevelData->DBItemName;
        // Has to come before `level` takes the new name. The same name again raises the count, so
        // the start after two defeats is try 3; another name starts at 1.
        triesOfLevel = name == level ? triesOfLevel + 1 : 1;
        level = name;
        // Level 3 of chapter 2 becomes (2 - 1) * 5 + 3 - 1 = 7. TakeOff splits this number again.
        levelOnMap = (game->currentLevelData->chapterNumber - 1) * levelsOfChapter + game->currentLevelData->levelNumber - 1;
        levelBegan = engine::Time::frameCount;
        // These values grow through the whole run, so the log line at the level's end needs them
        // as they are now, to subtract them.
        healthLostBefore = Reported("healthLost");
        bossSecondsBefore = Reported("bossSeconds");
        fullSecondsBefore = Reported("fullSeconds");
        isInLevel = true;
    }
    // The credits count only in a level marked as the outro. ServeMenu asks for them later, when
    // the text may no longer be active, so a true value is never taken back here.
    if (isInLevel && game && game->currentLevelData->outroSceneLevel)
        if (const auto* text = engine::FindAnywhere<ScrollingText>()) hasSeenCredits |= text->isActive;

    const bool isWon = state == GameState::LEVEL_SUCCESS || state == GameState::RESULTS_SCREEN || state == GameState::INBETWEEN_LEVEL;
    const bool isLost = state == GameState::GAME_OVER || state == GameState::GAME_OVER_SCREEN;
    if (!isInLevel || !(isWon || isLost)) return;
    isInLevel = false;
    ++(isWon ? levelsWon : defeats);
    // A defeat leaves nextOnMap as it is, so the map does not move on to a later level.
    if (isWon) nextOnMap = levelOnMap + 1;
    const int bossSeconds = int(Reported("bossSeconds") - bossSecondsBefore), fullSeconds = int(Reported("fullSeconds") - fullSecondsBefore);
    engine::LogInfo(level, isWon ? " won" : " lost", ", try ", triesOfLevel, ", ", (engine::Time::frameCount - levelBegan) / 60, " s, ",
                    bossSeconds > 0 ? engine::Format("boss {0} s: {1}, ", bossSeconds, engine::Report::Text("bossPhases")) : "",
                    fullSeconds > 0 ? engine::Format("full bar {0} s, ", fullSeconds) : "", "mission ", engine::Report::Text("mission"), ", health lost ",
                    engine::Format("{0:F2}", Reported("healthLost") - healthLostBefore), ", ", engine::Report::Text("medals"), " medals, ",
                    engine::Report::CountObjects(), " objects, ", int(engine::Report::MemoryMB()), " MB");
    // From here on the limit in Tick applies to the way to the next level.
    levelBegan = engine::Time::frameCount;
    // The first try counts as 1, so the eighth defeat in a row in the same level ends the run.
    if (isLost && triesOfLevel >= mostTries) End(false);
}

// The order of the tests decides which screen is served when several objects exist at once. The
// loading screen comes first, and while it is active nothing else is looked at.
void CampaignRun::LookAround() {
    Ref loading = LoadingScreen::Instance();
    if (loading && loading->IsLoadingScreenActive()) {
        if (!loading->IsLoading()) TapMiddle();
        return;
    }
    // Without a profile the hub is not served, and the look goes on to the cases below.
    if (Ref hub = MainMenuController::Instance(); hub && MainMenuController::Profile()) return ServeMenu(*hub);
    if (const auto* book = engine::FindAnywhere<StorybookController>()) {
        // Until the book has ended there is no tap, so its pages are not cut short.
        if (book->storybookEnded) TapMiddle();
        return;
    }
    Ref game = GameController::Instance();
    if (!game) return TapMiddle();              // hints, logos and the title
    Ref screens = IngameScreenManager::Instance();
    if (screens && screens->screenMpResults && screens->screenMpResults->ScreenIsFullyVisible()) return TapMiddle();
    Ref menu = game->popupManager ? game->popupManager->popup_PauseMenu : nullptr;
    // During the flight none of these cases applies, so this finger stays off the screen and does
    // not disturb the steering.
    if (menu && menu->m_ShowEndScreen && menu->TakesPresses()) ServeEndOfLevel(*menu);
}

// ---- the main menu

static const SceneObject* TagFor(const MainMenuController& hub, std::string_view screenOrLabel) {
    // A tag is found by its label, as with "T_TAG_PLAY", or by the object name of the screen it
    // opens, as with "Hangar".
    for (const Ref<MenuTag>& tag : hub.m_MenuStates)
        if (tag->m_TagTextMacro == screenOrLabel || (tag->m_AssociatedCanvasManager && tag->m_AssociatedCanvasManager->object->name.Text() == screenOrLabel))
            return tag->object;
    return nullptr;
}

void CampaignRun::ServeMenu(MainMenuController& hub) {
    // Stands before the test for rest, so this screen is tapped even while the hub is not at rest.
    if (hub.m_PreSplash) return TapMiddle();
    if (!hub.IsAtRest()) return;
    // Reached only in the menu, so the outro level has been left before the run ends.
    if (hasSeenCredits) return End(true);
    if (hub.IsInCampaignSelection()) {
        for (const CampaignElement* poster : hub.m_CampaignCanvas->object->GetAllInChildren<CampaignElement>(engine::ActiveOnly))
            if (poster->m_Faction == side) Tap(*poster->object);
    } else if (hub.IsInDifficultyScreen()) {
        ChooseDifficulty(hub);
    } else if (hub.m_CurrentMenuType == MenuType::SPLASH) {
        if (const SceneObject* tag = TagFor(hub, "T_TAG_PLAY")) Tap(*tag);
    } else {
        ServeGameMenu(hub);
    }
}

void CampaignRun::ChooseDifficulty(const MainMenuController& hub) {
    const DifficultyScreenManager& screen = *hub.m_DifficultyCanvas;
    // Any value other than EASY and HARD chooses the middle element.
    Tap(*(difficulty == GameDifficulty::EASY ? screen.m_EasyElement : difficulty == GameDifficulty::HARD ? screen.m_HardElement : screen.m_MediumElement)->object);
}

/// Returns null if the aircraft has not been won yet.
static MenuAircraftButton* ButtonOfAircraft(const AircraftScreenManager& hangar, std::string_view name) {
    // The save data know an aircraft only by its identity, so the database has to supply the name
    // for the comparison. The button is asked for only once an unlocked match is found.
    for (const AircraftSaveData* record : MainMenuController::Instance()->GetAircraftSaveData()) {
        const auto* entry = DatabaseLoadingHelper::Instance()->GetAbstractAircraftData(record->aircraftIdentity);
        if (record->unlocked && entry && entry->AircraftName == name) return &hangar.GetAircraftButtonByAircraftID(record->aircraftIdentity);
    }
    return nullptr;
}

/// Returns how many players have a pilot.
static int CountPlayers(const MainMenuController& hub) {
    return int(std::ranges::count_if(MainMenuController::ChosenCampaignWingman(), [&](WINGMAN_NAME pilot) { return hub.GetPlayerInfoForWingman(pilot); }));
}

// Picks the first errand that is still open, goes to its screen and does one step there. Once an
// errand is done its condition turns false, and a later look picks the next one, down to the level
// map.
void CampaignRun::ServeGameMenu(MainMenuController& hub) {
    const auto screenOf = [&](const char* name) {
        const SceneObject* tag = TagFor(hub, name);
        return tag ? tag->Get<MenuTag>()->m_AssociatedCanvasManager.Get() : nullptr;
    };
    const auto* hangar = dynamic_cast<const AircraftScreenManager*>(screenOf("Hangar"));
    // Stays null while the wanted aircraft is not won, so the hangar becomes an errand only when
    // there is a button to tap.
    const MenuAircraftButton* wish = aircraft.empty() || !hangar ? nullptr : ButtonOfAircraft(*hangar, aircraft);
    const bool wantsAircraft = wish && hub.GetAircraftIDByWingman(hub.GetWingmanNameByIndex(0)) != wish->m_AircraftID;
    const CanvasManager* skills = screenOf("Skills");
    // The tag of the skills has a sign while something can be bought.
    const char* errand = MainMenuController::Profile()->mSelectedGameDifficulty() != difficulty ? "Difficulty"
                         : CountPlayers(hub) < players                                          ? "CoOp"
                         : wantsAircraft                                                        ? "Hangar"
                         : skills && skills->ShowMarkOnTag()                                    ? "Skills"
                                                                                                : "LevelMap";
    CanvasManager* screen = screenOf(errand);
    if (!screen->IsUp()) {
        // Learn begins a new round of pilots whenever the skill screen is opened from here.
        pilotsServed = 0;
        const MenuTag* open = hub.GetOpenMenuTag();
        // Changing from one screen to another takes two looks: the first taps the back button, and
        // the next, with no tag open, taps the tag of the errand.
        return Tap(open ? *hub.m_ConsistentCanvas->m_ButtonPanel->m_BackButton->object : *TagFor(hub, errand));
    }
    if (dynamic_cast<const MultiplayerScreenManager*>(screen)) {
        Tap(*hub.m_ConsistentCanvas->m_ButtonPanel->m_BackButton->object);      // pads join by themselves, and have a pilot once this screen closes
    } else if (auto* tree = dynamic_cast<SkillScreenManager*>(screen)) {
        if (!Learn(*tree)) Tap(*hub.m_ConsistentCanvas->m_ButtonPanel->m_BackButton->object);
    } else if (auto* map = dynamic_cast<LevelScreenManager*>(screen)) {
        if (map->TakesInput()) TakeOff(*map);
    } else if (screen == hangar) {
        if (hangar->TakesInput()) Tap(*wish->object);
        else TapMiddle();       // closes a hint
    } else {
        ChooseDifficulty(hub);
    }
}

// Chooses the next level first, because the map opens at the level that was played last.
void CampaignRun::TakeOff(LevelScreenManager& map) {
    // The number 7 gives chapter 7 / 5 = 1 and episode 7 % 5 = 2, both counted from 0. A prologue,
    // below 0, is raised to 0 and leads to the first level. Each look does one step: the chapter,
    // then the episode, then the start.
    const int nextChapter = std::max(nextOnMap, 0) / levelsOfChapter;
    int nextEpisode = std::max(nextOnMap, 0) % levelsOfChapter;
    if (map.CurSelectedChapter() != nextChapter) {
        for (const auto* tab : map.object->GetAllInChildren<MenuSelectableChapter>(engine::ActiveOnly))
            if (tab->m_ChapterIdx == nextChapter) Tap(*tab->object);
    } else if (map.CurSelectedEpisodeIdx() != nextEpisode) {
        Tap(*map.GetMenuButtonByIdx(nextEpisode)->object);
    } else {
        Tap(*map.m_StartLevelButton->object);
    }
}

// True means that the screen is still needed, even if nothing was tapped because it is moving or
// takes no input.
bool CampaignRun::Learn(SkillScreenManager& screen) {
    if (!screen.TakesInput() || screen.IsInTransition()) return true;
    const int coins = UserProfileController::Instance()->GetUpgradeCoinCount();
    for (const MenuSkillButton* node : screen.m_SkillContent->GetAllInChildren<MenuSkillButton>(engine::ActiveOnly)) {
        // A skill that costs exactly the coins at hand is bought. One purchase is made in a look,
        // and the coins are counted anew in the next.
        if (node->ButtonSkillState() != SkillState::UNLOCKED || node->SkillInfo->skillCosts > coins) continue;
        Tap(*node->object);
        return true;
    }
    // Counts a pilot once nothing is left to buy for him. With two tabs, the first count is 1 and
    // turns to the next pilot; the second is 2 and ends the round.
    if (++pilotsServed >= screen.m_Tabs->Count()) return false;
    Tap(*screen.m_Tabs->m_Next->object);
    return true;
}

// ---- a level's end

void CampaignRun::ServeEndOfLevel(Popup_PauseMenu& menu) {
    PauseManager& column = *menu.m_PauseManager;
    const auto tagOf = [&](PauseTagType type) -> const MenuTag* {
        for (const Ref<MenuTag>& tag : column.m_PauseStates)
            if (tag->m_PauseTagType == type) return tag.Get();
        return nullptr;
    };
    const MenuTag* skills = tagOf(PauseTagType::SKILL_SCREEN);
    // A column in motion gets no tap; a later look serves it.
    if (column.IsScreenInTransition()) return;
    if (menu.m_PauseManager->m_SkillManager->IsUp()) {
        // The tag that opened the skills is tapped again when the round is over.
        if (!Learn(*column.m_SkillManager)) Tap(*skills->object);
        return;
    }
    // After a round of Learn, pilotsServed is above 0. That keeps the skills from being opened
    // again at once if the tag still shows its mark.
    const bool wantsSkills = skills && pilotsServed == 0 && column.m_SkillManager->ShowMarkOnTag();
    if (wantsSkills) return Tap(*skills->object);
    pilotsServed = 0;
    const MenuTag* next = tagOf(PauseTagType::NEXT_LEVEL);
    // Where the column has no tag for the next level, the same level is flown again.
    Tap(*(next ? next : tagOf(PauseTagType::RESTART))->object);
}

// ---- the finger

void CampaignRun::Put(Vec2 pixel) {
    // Putting the finger down again before it is lifted moves it to the new place and starts the
    // count of frames anew.
    InputFeed::PutFinger(finger, pixel);
    framesDown = 1;
}

void CampaignRun::TapMiddle() { Put(Vec2(engine::Screen::width, engine::Screen::height) / 2.0f); }

// Does nothing while something else lies over the widget.
void CampaignRun::Tap(const SceneObject& widget) {
    const auto place = ScreenPlaces::Of(widget);
    // What lies on top is often a part of the widget, so descendants count as a hit. Without a
    // place, or with a foreign object on top, no tap is made, and a later look tries again.
    const SceneObject* hit = place ? engine::Pointer::ObjectAt(*place) : nullptr;
    if (hit && hit->IsChildOf(widget)) Put(*place);
}

} // namespace Vask
