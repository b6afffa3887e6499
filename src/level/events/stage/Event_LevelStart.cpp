/*
 * Runs the opening of a level as one timed routine: black picture, first title, second title,
 * fade, and then the controls go back to the squad. Play takes things away through Hold and notes
 * it in two flags; GiveBack returns whatever the flags still report as taken. That lets GiveBack
 * serve both the regular end and an end in the middle of the routine. With `initialStart` the
 * event also begins the run itself, with its statistics, stopwatches and game state.
 */
#include "level/events/stage/Event_LevelStart.h"

#include "core/time/VaskStopwatchManager.h"
#include "database/levels/LevelData.h"
#include "engine/base/Text.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/labels/LabelOverlay.h"
#include "input/Player.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "story/text/Language.h"
#include "units/contacts/CollisionSystem.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(Event_LevelStart, LevelEvent)

static constexpr std::string_view chapterKey = "T_MENU_CAMPAIGN_CHAPTER", episodeKey = "T_MENU_CAMPAIGN_EPISODE";
static void Fade(Color from, Color to, float duration) {
    if (Ref effects = ScreenEffects::Instance(); effects && effects->fadeOverlay) effects->fadeOverlay->Fade(from, to, duration);
}

static void ShowTitle(int slot, std::string text, float height) {
    Ref effects = ScreenEffects::Instance();
    // An empty text shows no label, so a record without titles gives a plain black opening.
    if (text.empty() || !effects || !effects->labelOverlay) return;
    effects->labelOverlay->ShowLabel(slot, {.text = std::move(text), .place = {0.5f, height}, .labelStyleIndex = 1, .transitionOut = 1, .colorize = true});
}

// Hides both slots, whether or not a title was shown in them.
static void HideTitles() {
    Ref effects = ScreenEffects::Instance();
    if (!effects || !effects->labelOverlay) return;
    for (int slot : {0, 1}) effects->labelOverlay->HideLabel(slot, LabelShowType::FADE);
}

void Event_LevelStart::Begin() {
    if (record->initialStart) {
        GameController::Instance()->SwitchGameState(GameState::LEVEL_START);
        if (Ref camera = CameraSystem::Instance()) camera->FocusBattleArea(0);
    }
    Start(Play());
}

Routine Event_LevelStart::Play() {
    constexpr float initialWait = 0.25f, fadeOut = 1, lastWait = 1, usualDuration = 4;
    if (record->initialStart) StartRun();
    Hold();
    // A fade from black to black in no time covers the picture at once.
    Fade(FadeOverlay::BLACK, FadeOverlay::BLACK, 0);
    coversPicture = true;

    co_await Wait(initialWait);
    const std::string first = FirstTitle();
    // Without a first title the second one does not wait for it.
    const float secondWait = first.empty() ? 0 : record->secondLabelWaitingTime;
    ShowTitle(0, first, 0.55f);
    co_await Wait(secondWait);
    ShowTitle(1, SecondTitle(), 0.45f);

    const float duration = record->eventDuration > 0 ? record->eventDuration : usualDuration;
    // The titles stay for what the other steps leave of the whole duration. With the usual 4
    // seconds and a second label after 1 second, that is 4 - (1 + 0.25 + 1 + 1) = 0.75 seconds. A
    // new wait in this routine must be added to the sum, or the event grows longer than its record
    // says.
    co_await Wait(duration - (secondWait + initialWait + fadeOut + lastWait));
    HideTitles();
    co_await Wait(lastWait);
    if (record->fadeOut) Fade(FadeOverlay::BLACK, FadeOverlay::CLEAR, fadeOut);
    // Cleared even without `fadeOut`. The picture then stays black on purpose, and GiveBack must
    // not uncover it.
    coversPicture = false;
    co_await Wait(fadeOut);
    // Comes after the fade, so the squad cannot steer or fire before the battle is fully visible.
    GiveBack();
    OnEventFinished(0);
}

// Counts a multiplayer session from two players on, and one flight for the aircraft of each player
// present. Empty player slots are skipped. The playtime and the mission timer both get new
// stopwatches.
void Event_LevelStart::StartRun() const {
    if (Ref statistics = GlobalStatisticsManager::Instance()) {
        Ref global = GlobalController::Instance();
        if (global->RegisteredPlayerCount > 1) statistics->RegisterMultiplayerSession();
        for (const auto& player : global->players)
            if (player) statistics->RegisterAircraftFlight(player->aircraftGUID);
    }
    if (Ref stopwatches = VaskStopwatchManager::Instance()) {
        GlobalController::Instance()->PlaytimeStopwatch = stopwatches->GetNewStopwatch(true);
        GameController::Instance()->MissionTimerStopwatch = stopwatches->GetNewStopwatch(true);
    }
}

void Event_LevelStart::Hold() {
    holdsPlay = true;
    Ref collisions = CollisionSystem::Instance();
    // GiveBack tests the same `initialStart` before it turns collisions on again. The two
    // conditions must stay alike, or collisions remain off.
    if (record->initialStart && collisions) collisions->ToggleCollisionSystem(false);
    for (Freedom freedom : {Freedom::STEER, Freedom::FIRE}) held.push_back(GameController::Instance()->Hold(Side::SQUAD, freedom));
}

// Both flags are cleared as they are read, so a second call changes nothing. After a full run
// `coversPicture` is already false and just the controls and collisions return. If the routine is
// cut short while the picture is black, the titles and the cover go as well.
void Event_LevelStart::GiveBack() {
    if (std::exchange(coversPicture, false)) {
        HideTitles();
        Fade(FadeOverlay::BLACK, FadeOverlay::CLEAR, 1);
    }
    if (!std::exchange(holdsPlay, false)) return;
    Ref collisions = CollisionSystem::Instance();
    if (record->initialStart && collisions) collisions->ToggleCollisionSystem(true);
    held.clear();
}

// ---- the titles

std::string Event_LevelStart::FirstTitle() const {
    // The keys are compared, not the translated texts, so this works in any language. For chapter
    // 3, level 2, the chapter key gives its text and "3", the episode key its text and "3-2".
    // `showOnlyLabels` leaves the numbers out.
    const Ref level = GameController::Instance()->currentLevelData;
    const std::string text = Language::Get(record->headerTitle);
    if (record->showOnlyLabels) return text;
    if (record->headerTitle == chapterKey) return level->testLevel ? "TEST LEVEL" : engine::Format("{0} {1}", text, level->chapterNumber);
    if (record->headerTitle == episodeKey) return engine::Format("{0} {1}-{2}", text, level->chapterNumber, level->levelNumber);
    return text;
}

std::string Event_LevelStart::SecondTitle() const {
    const Ref level = GameController::Instance()->currentLevelData;
    // The episode key stands for the level's own title. Its text key is built from side, chapter
    // and level, with two digits for each number: chapter 3, level 2 ends in "_03_02_TITLE". Test
    // levels show their folder and name instead.
    if (record->showOnlyLabels || record->subHeaderTitle != episodeKey) return Language::Get(record->subHeaderTitle);
    if (level->testLevel) return level->DBItemSubFolder + level->DBItemName;
    return Language::Get(engine::Format("T_CAMPAIGN_{0}_{1:D2}_{2:D2}_TITLE", engine::NameOf(level->campaignSide), level->chapterNumber, level->levelNumber));
}

} // namespace Vask
