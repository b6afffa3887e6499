#include "tools/flight/Trouble.h"

#include "engine/app/Frame.h"
#include "engine/app/Report.h"
#include "engine/base/Application.h"
#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/input/InputFeed.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/popups/BackToMenuPopup.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"
#include "tools/flight/TestPilot.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

#include <charconv>

namespace Vask {

using engine::InputFeed;

FIELDS(Trouble, Component)

enum { Tapping = 4, Resting };                          // numbers of fingers; the test pilot uses 0 to 2, and CampaignRun 3
static constexpr int pad = 0;
static constexpr int tapLength = 3;                     // frames
static constexpr int restsLonger = 6;                   // FINGER and PAD last this many frames times Event::number
static constexpr int pressPause = 25;                   // frames between two tries to end a pause
static constexpr int longestResuming = 60 * 30;         // frames after which a pause that does not end is an error

// ---- the plan as text

template<class Number>
static bool ReadNumber(std::string_view text, Number& number) {
    return std::from_chars(text.data(), text.data() + text.size(), number).ptr == text.data() + text.size() && !text.empty();
}

static std::string_view TakeUpTo(char end, std::string_view& text) {
    const std::size_t length = std::min(text.find(end), text.size());
    const std::string_view part = text.substr(0, length);
    text.remove_prefix(std::min(length + 1, text.size()));
    return part;
}

static std::string Write(const Trouble::Event& event) { return engine::ToText(event.frame, ":", event.kind, ":", event.number); }

bool Trouble::Plan::Read(std::string_view text) {
    if (ReadNumber(text, seed.emplace())) return true;
    seed.reset();
    while (!text.empty()) {
        std::string_view part = TakeUpTo(',', text);
        Event event;
        if (!ReadNumber(TakeUpTo(':', part), event.frame) || !engine::FromName(TakeUpTo(':', part), event.kind)) return false;
        if (!ReadNumber(part, event.number)) return false;
        events.push_back(event);
    }
    return !events.empty();
}

void Trouble::OnCreate() {
    engine::Report::Add("trouble", [self = Ref(this)] {
        std::string list;
        if (self)
            for (const Event& event : self->happened) list += (list.empty() ? "" : ",") + Write(event);
        return list;
    });
}

// Chooses at random whether this flight has much trouble or little.
void Trouble::OnFirstTick() {
    chance.Seed(plan.seed.value_or(0));
    calm = 1 << chance.Int(0, 4);
}

// ---- choosing and starting events

// Trouble begins late in the frame, when units are hit, too. What needs a key, a finger or a pad, such as a pause,
// begins a frame later.
void Trouble::LateTick() {
    LetGo();
    Ref loading = LoadingScreen::Instance();
    if (loading && loading->IsLoadingScreenActive()) {
        if (!loading->IsLoading()) TapOn();
        return;
    }
    Ref game = GameController::Instance();
    if (!game || !game->isInitialized || !game->levelExecutionManager) return;
    watch.Look();
    LookAtDefeat();

    const std::int64_t now = engine::Time::frameCount;
    if (plan.seed) {
        WatchState();
        for (int i = 0; i < 4 && now >= nextFrame; ++i) Begin(Draw());
    } else {
        for (const Event& event : plan.events)
            if (event.frame == now) Begin(event);
    }

    if (now < skipsUntil) TapOn();
    LookAtPause();
}

void Trouble::Expect(int soonest, int latest) { nextFrame = engine::Time::frameCount + chance.Int(soonest, latest + 1); }

// Trouble is likelier just after the game's state has changed.
void Trouble::WatchState() {
    const std::string state = engine::Report::Text("state");
    if (std::exchange(lastState, state) == state) return;
    if (chance.Value() < 0.5f / float(calm)) Expect(0, 100);
}

Trouble::Event Trouble::Draw() {
    // Often the next event follows at once, or nearly so.
    const float haste = chance.Value();
    if (haste < 0.2f) Expect(0, 3);
    else if (haste < 0.5f) Expect(1, 90);
    else Expect(60, 600 * calm);

    using enum TroubleKind;
    const bool isScene = GameController::Instance()->currentGameState() == GameState::CUTSCENE;
    static constexpr TroubleKind inFight[] = {PAUSE, PAUSE, FOCUS, DEATH, DEATH, DEATH, DEATH, DEATH, DEATH, PAUSE, LOSS, RESTART, FINGER, FINGER, PAD, LANGUAGE};
    static constexpr TroubleKind inScene[] = {SKIP, SKIP, SKIP, SKIP, PAUSE, PAUSE, DEATH, DEATH, FOCUS, FINGER, PAD, LANGUAGE};
    Event event{.frame = engine::Time::frameCount};
    event.kind = isScene ? inScene[chance.Int(0, std::size(inScene))] : inFight[chance.Int(0, std::size(inFight))];
    // With only one player a LOSS ends the game, so it has to be rare.
    if (event.kind == LOSS && GlobalController::Instance()->RegisteredPlayerCount < 2 && chance.Value() < 0.9f) event.kind = DEATH;
    event.number = event.kind == DEATH || event.kind == LOSS ? chance.Int(0, 4) : event.kind == LANGUAGE ? chance.Int(0, 6) : chance.Int(1, 100);
    return event;
}

void Trouble::Begin(const Event& event) {
    using enum TroubleKind;
    if (event.kind == RESTART && restarts > 0) return;
    Wingman* victim = event.kind == DEATH || event.kind == LOSS ? FindVictim(event.number) : nullptr;
    if ((event.kind == DEATH || event.kind == LOSS) && !victim) return;
    happened.push_back(event);
    engine::LogInfo("Trouble ", Write(event), " in the state ", engine::Report::Text("state"));
    const std::int64_t end = event.frame + event.number;
    switch (event.kind) {
        case PAUSE:
            resumeFrame = end;
            return PressPause();
        case FOCUS:
            focusUntil = resumeFrame = end;
            InputFeed::ReleaseAll();
            return engine::Frame::Focus(false);
        case DEATH: return Kill(*victim, false);
        case LOSS: return Kill(*victim, true);
        case SKIP: skipsUntil = event.frame + 150; return;
        case RESTART:
            ++restarts;
            isRestarting = true;
            return PressPause();
        case FINGER:
            if (fingerUntil < 0) InputFeed::PutFinger(Resting, Vec2(engine::Screen::width * event.number, engine::Screen::height * (event.number * 7 % 100)) / 100.0f);
            fingerUntil = event.frame + event.number * restsLonger;
            return;
        case PAD:
            if (padUntil < 0) InputFeed::AttachPad(pad, "Pad in trouble");
            InputFeed::SetPad(pad, engine::PadControl(event.number % engine::Pad::controlCount), 1);
            padUntil = event.frame + event.number * restsLonger;
            return;
        case LANGUAGE:
            CurrentOptions()->internalLanguae = Languages(event.number);
            return GlobalController::Instance()->ChangeLanguage(Languages(event.number), false);
    }
}

// ---- deaths

// Returns null if the pilot is not there to be hit, or cannot be hurt.
Wingman* Trouble::FindVictim(int number) {
    Ref wingmen = WingmanManager::Instance();
    const std::vector<Wingman*> squad = wingmen ? wingmen->GetGoodGuys(false, true) : std::vector<Wingman*>();
    if (squad.empty()) return nullptr;
    Wingman* victim = squad[std::size_t(number) % squad.size()];
    const bool isThere = victim->object->IsActive() && !victim->alreadyDeadOrGone && !victim->healthHandler->IsDead();
    return isThere && !victim->healthHandler->isImmortal() ? victim : nullptr;
}

// Kills a pilot of the squad. If it is a player, `isLast` takes away the spare lives first. Otherwise the players get a spare
// life if they have none, so that the dead player is revived.
void Trouble::Kill(Wingman& victim, bool isLast) {
    int& lives = GameController::Instance()->availablePlayerExtraLives;
    if (victim.isPlayer) lives = isLast ? 0 : std::max(lives, 1);
    victim.healthHandler->keepHealthAtOne = false;      // the test pilot sets it with the aim TOUR
    victim.healthHandler->KillIt(nullptr, false);
}

// Logs an error if the game is over although players still fly. One player may still fly if the game was not lost by a death, but
// by the last player's fear of heights (AcrophobiaHindrance) or by an enemy's curse (Wingman::EndCurse).
void Trouble::LookAtDefeat() {
    const GameController& game = *GameController::Instance();
    const GameState state = game.currentGameState();
    const bool isDefeat = state == GameState::GAME_OVER || state == GameState::CONTINUE_SCREEN;
    if (std::exchange(hasLost, isDefeat) || !isDefeat) return;
    const std::size_t alive = WingmanManager::Instance()->GetLivingPlayers().size();
    if (alive > (game.gameLostSpecialFocus ? 1u : 0u)) engine::LogError("The game is over, and players still fly: ", alive);
}

// ---- the pause

void Trouble::PressPause() {
    InputFeed::Press(engine::Key::Escape);
    escapeIsDown = true;
}

void Trouble::LookAtPause() {
    const std::int64_t now = engine::Time::frameCount;
    if (GameController::Instance()->currentGameState() != GameState::PAUSED && !GlobalController::GameIsPaused) {
        pausedSince = now;
        return;
    }
    if (isRestarting) AnswerRestart();
    else if (now >= resumeFrame && (now - resumeFrame) % pressPause == 0) PressPause();
    if (now - std::max(pausedSince, resumeFrame) < longestResuming) return;
    engine::LogError("The pause of frame ", pausedSince, " does not end");
    engine::Application::Quit(1);
}

void Trouble::AnswerRestart() {
    PopupManager& popups = *GameController::Instance()->popupManager;
    if (popups.popup_BackToMenu->GetIsUpdating()) {
        popups.popup_BackToMenu->Confirm();
        pilot->BeginAnew();
        isRestarting = false;
    } else if (popups.popup_PauseMenu->TakesPresses()) {
        popups.popup_PauseMenu->OnRestartClick();
    }
}

// ---- fingers and pads

// Returns true once, when the frame `until` has come, and sets `until` to -1. For -1 it returns false.
static bool HasEnded(std::int64_t& until) {
    if (until < 0 || engine::Time::frameCount < until) return false;
    until = -1;
    return true;
}

void Trouble::LetGo() {
    if (std::exchange(escapeIsDown, false)) InputFeed::Release(engine::Key::Escape);
    if (HasEnded(tapUntil)) InputFeed::LiftFinger(Tapping);
    if (HasEnded(fingerUntil)) InputFeed::LiftFinger(Resting);
    if (HasEnded(padUntil)) InputFeed::DetachPad(pad);
    if (HasEnded(focusUntil)) engine::Frame::Focus(true);
}

void Trouble::TapOn() {
    constexpr int tapsApart = 12;                   // frames
    if (engine::Time::frameCount % tapsApart == 0) Tap(Vec2(engine::Screen::width, engine::Screen::height) / 2.0f);
}

void Trouble::Tap(Vec2 pixel) {
    InputFeed::PutFinger(Tapping, pixel);
    tapUntil = engine::Time::frameCount + tapLength;
}

} // namespace Vask
