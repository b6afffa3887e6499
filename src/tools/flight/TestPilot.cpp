#include "tools/flight/TestPilot.h"

#include "engine/app/Report.h"
#include "engine/base/Application.h"
#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/input/InputFeed.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/results/IngameScreenManager.h"
#include "hud/buttons/DashButton.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/PlayerInputManager.h"
#include "input/touch/DirectTouchInput.h"
#include "input/touch/VirtualJoystick.h"
#include "motion/MotionHandler.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSystem.h"
#include "tools/flight/ScreenPlaces.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"

#include <chrono>

namespace Vask {

using engine::InputFeed;

FIELDS(TestPilot, Component, aim)

// In frames. A level that has not ended by then counts as failed. Flights that the component `Trouble` disturbs get more time,
// because it pauses the game and kills pilots.
static constexpr int longestRun = 60 * 60 * 10, longestWithTrouble = 60 * 60 * 15;
static constexpr int tapsApart = 12;

static bool AnyPlayer(const std::function<bool(const PlayerInput&)>& does) {
    return std::ranges::any_of(GlobalController::Instance()->players, [&](const auto& player) { return player && does(*player->input); });
}

void TestPilot::OnCreate() {
    engine::Report::Add("outcome", [self = Ref(this)] {
        static constexpr const char* names[] = {"open", "won", "lost"};
        return std::string(names[std::size_t(self ? self->outcome : Outcome::Open)]);
    });
}

void TestPilot::Tick() {
    WatchOutcome();
    Ref game = GameController::Instance();
    if (!game || !game->isInitialized) return;
    if (steering != InputStyles::NONE) CurrentOptions()->SetSelectedInputStyle(steering);
    if (aim == PilotAim::TOUR) KeepAlive();
    // Taps away a tutorial box, or the card that shows what a crate has given.
    if (Ref info = GameplayInfoHandler::Instance(); info && (info->tutorialBoxActive || info->qualityDisplayActive)) return Press(Tapping, Vec2(1), false);
    PlayerAircraft* aircraft = game->inputManager->LeadingAircraft();
    const bool isFlying = aircraft && aircraft->object->IsActive() && !aircraft->alreadyDeadOrGone;
    if (isFlying && game->currentGameState() == GameState::GAMEPLAY && game->IsPlayerMotionEnabled()) return Fly(*aircraft);
    Lift(Steering);
    Lift(Firing);
    Lift(Tapping);
}

void TestPilot::WatchOutcome() {
    Ref game = GameController::Instance();
    const GameState state = game ? game->currentGameState() : GameState::INBETWEEN_LEVEL;
    // Prologues and outros have no results screen. So a level also counts as won when the game leaves it without a defeat.
    hasFlown |= state == GameState::GAMEPLAY;
    const bool hasLeft = hasFlown && state == GameState::INBETWEEN_LEVEL;
    if (state == GameState::LEVEL_SUCCESS || (hasLeft && outcome == Outcome::Open)) outcome = Outcome::Won;
    if (state == GameState::GAME_OVER || state == GameState::CONTINUE_SCREEN) outcome = Outcome::Lost;
    const bool isOver = hasLeft || state == GameState::RESULTS_SCREEN || state == GameState::GAME_OVER_SCREEN || state == GameState::CONTINUE_SCREEN;
    if (!endsRun || !engine::Application::Headless() || (!isOver && engine::Time::frameCount - levelBegan < (takesAnyEnd ? longestWithTrouble : longestRun))) return;
    const bool hasLost = outcome == Outcome::Lost || (outcome == Outcome::Won && engine::Report::Text("mission") == "failed");
    if (!isOver) engine::LogError("The level does not end");
    const bool isAsWanted = takesAnyEnd || (aim == PilotAim::LOSE ? hasLost : outcome == Outcome::Won);
    engine::Application::Quit(isOver && isAsWanted ? 0 : 1);
}

void TestPilot::BeginAnew() {
    levelBegan = engine::Time::frameCount;
    hasFlown = false;
    outcome = Outcome::Open;
}

// Keeps the players alive with at least one point of health. But when a boss's time has run out, the level cannot go on. Then
// this function kills the players, which ends the tour.
void TestPilot::KeepAlive() {
    Ref screens = IngameScreenManager::Instance();
    const bool canGoOn = !screens || screens->offersContinue;
    for (const Ref<PlayerAircraft>& aircraft : GameController::Instance()->activeBattleParticipants->activePlayers) {
        if (!aircraft) continue;
        aircraft->healthHandler->keepHealthAtOne = canGoOn;
        if (!canGoOn && !aircraft->healthHandler->IsDead()) aircraft->healthHandler->KillIt(nullptr, true);
    }
}

// ---- touching the screen

void TestPilot::Fly(PlayerAircraft& aircraft) {
    if (aim == PilotAim::LOSE) return HoldTrigger();
    if (!advice || engine::Time::frameCount % reactionFrames == 0) {
        const auto start = std::chrono::steady_clock::now();
        advice.emplace(Advice::For(aircraft));
        LookAround(aircraft);
        wantedPlace = BestPlace(aircraft);
        engine::Report::LeaveOut(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    if (advice->holdsFire) LetGoOfTrigger();
    else HoldTrigger();
    Steer(aircraft);
    if (!advice->flySlowly && advice->inversion == Vec2(1)) TapButtons(aircraft);
}

void TestPilot::TapButtons(const PlayerAircraft& aircraft) {
    Lift(Tapping);
    const SceneObject* button = engine::Time::frameCount % tapsApart == 0 ? WorthwhileButton(aircraft) : nullptr;
    if (const auto pixel = button ? ScreenPlaces::Of(*button) : std::nullopt) Press(Tapping, *pixel, true);
}

// The skill buttons of the players take turns. Otherwise the pilot would tap the same button again and again while that skill has
// no effect and stays ready, and would never get to the other players' skills. For the dash, all players share one button.
const SceneObject* TestPilot::WorthwhileButton(const PlayerAircraft& aircraft) const {
    constexpr std::size_t crowd = 3;
    constexpr float dashLength = 8, dashRisk = 0.3f, farWay = 2;
    const std::vector<Player*> players = WingmanManager::Instance()->GetActivePlayers();
    const Player& next = *players[std::size_t(engine::Time::frameCount / tapsApart) % players.size()];
    const Ref<Pilot> pilot = next.aircraft->pilotClass;
    if (pilot && !next.aircraft->alreadyDeadOrGone && pilot->ActiveSkillCount() > 0 && pilot->activeSkillCooldownTimer <= 0 && targets.size() >= crowd)
        return next.playerUi->skillButton->object;

    // A dash goes farther than the pilot wants to fly. So it only serves to escape, and only where no danger lies ahead.
    const Vec2 here(aircraft.object->Position());
    if (advice->goal && advice->goal->urgency == Advice::Urgency::Hold) return nullptr;
    const auto dashing = std::ranges::find_if(players, [](const Player* player) { return player->playerUi->HasTouchButtons(); });
    if (dashing == players.end() || !PilotSystem::Instance()->IsDashReady((*dashing)->multiPlayerID - 1)) return nullptr;
    if (glm::distance(here, wantedPlace) < farWay) return nullptr;
    const Vec2 way = glm::normalize(wantedPlace - here) * dashLength * float(aircraft.altitude->scaleFactor);
    const bool isSafe = CameraSystem::Instance()->gameCameraBounds.Contains2D(here + way) &&
                        std::ranges::all_of(std::array{0.5f, 0.75f, 1.0f}, [&](float part) { return Risk(here + way * part, here + way * part, 0) == 0; });
    return isSafe && Risk(here, here, 0) > dashRisk ? (*dashing)->aircraft->dashButton->object : nullptr;
}

// If the game does not react to a press, the finger lifts and presses again, as a person would do.
void TestPilot::Press(Finger finger, Vec2 pixel, bool isTaken) {
    constexpr int patience = 20;                    // frames
    int& frames = pressed[finger];
    if (frames == 0) InputFeed::PutFinger(finger, pixel);
    else if (frames <= patience || isTaken) InputFeed::MoveFinger(finger, pixel);
    else return Lift(finger);
    ++frames;
}

void TestPilot::Lift(Finger finger) {
    if (std::exchange(pressed[finger], 0) > 0) InputFeed::LiftFinger(finger);
}

void TestPilot::Steer(const PlayerAircraft& aircraft) {
    constexpr float slowly = 0.8f;                  // units a second
    const Vec2 here(aircraft.motionHandler->realPosition);
    const bool creeps = advice->flySlowly && glm::distance(steeredPlace, here) < 1;
    steeredPlace = creeps ? engine::MoveTowards(steeredPlace, wantedPlace, slowly * engine::Time::deltaTime) : advice->flySlowly ? here : wantedPlace;
    const Vec2 place = advice->inversion == Vec2(1) ? steeredPlace : here + (steeredPlace - here) * advice->inversion;
    const auto isTouching = [](const PlayerInput& input) {
        return input.currentInputType == PlayerInputType::TOUCH || input.currentInputType == PlayerInputType::VIRTUAL_JOYSTICK;
    };
    steeringFinger = FingerToFlyTo(place, here);
    const bool isOnScreen = steeringFinger == glm::clamp(steeringFinger, Vec2(0), Vec2(engine::Screen::width, engine::Screen::height));
    if (isOnScreen || GameController::Instance()->inputManager->InputStyle() == InputStyles::DIRECT) Press(Steering, steeringFinger, AnyPlayer(isTouching));
    else Lift(Steering);        // the finger has reached the screen's edge, so it comes down again in the middle
}

Vec2 TestPilot::FingerToFlyTo(Vec2 place, Vec2 here) const {
    const PlayerInputManager& manager = *GameController::Instance()->inputManager;
    const VirtualJoystick& stick = *manager.virtualJoystick;
    const DirectTouchInput& area = *manager.directTouchInput;
    if (manager.InputStyle() == InputStyles::DIRECT && pressed[Steering]) return ScreenPlaces::ToSteerTo(place);
    if (stick.IsTouched()) return ScreenPlaces::OnStick(stick, place - here);
    if (area.IsTouched() && pressed[Steering]) return steeringFinger + ScreenPlaces::ToSteerTo(place) - ScreenPlaces::ToSteerTo(area.Input());
    // The finger comes down in the open sky, and not on a button.
    return ScreenPlaces::ToSteerTo(Vec2(CameraSystem::Instance()->gameCameraBounds.center));
}

void TestPilot::HoldTrigger() {
    if (const auto pixel = ScreenPlaces::OfTrigger()) Press(Firing, *pixel, AnyPlayer(&PlayerInput::GetFireState));
}

// A short press on the trigger makes the guns fire by themselves, and the next one ends that. So if they still fire although no
// finger is on the trigger, this presses it once more.
void TestPilot::LetGoOfTrigger() {
    const bool isTimeToLook = pressed[Firing] == 0 && engine::Time::frameCount % tapsApart == 0;
    if (isTimeToLook && AnyPlayer(&PlayerInput::GetFireState)) HoldTrigger();
    else Lift(Firing);
}

// ---- what the pilot sees

void TestPilot::LookAround(const PlayerAircraft& aircraft) {
    constexpr float shotTime = 0.3f;                    // seconds until the pilot's own shots reach a target
    const float sinceLastLook = reactionFrames * engine::Time::deltaTime;
    const auto& own = aircraft.colliderHandler->Colliders;
    const float ownRadius = own.empty() ? 0 : own.front()->currentMainColliderRadius;
    fromFirst = advice->fromOthers.empty() ? Vec2(0) : advice->fromOthers.front();
    decltype(seen) now;
    dangers = advice->dangers;
    targets.clear();
    for (const ColliderHandler* handler : engine::FindAllAnywhere<ColliderHandler>(engine::ActiveOnly)) {
        const Ref<IHasColliderHandler>& unit = handler->colliderObject;
        if (!unit || unit->faction == aircraft.faction || (unit->altitude && unit->altitude != aircraft.altitude)) continue;
        if (std::ranges::count(advice->ignored, unit.Get())) continue;
        for (std::size_t number = 0; number < handler->Colliders.size(); ++number) {
            const auto& collider = handler->Colliders[number];
            if (!collider->registeredAtColissionSystem || collider->colliderType == ColliderType::SENSOR_PLAYER) continue;
            const Vec2 place = collider->currentMainCollider;
            const auto before = seen.find({handler, number});
            const Vec2 speed = before == seen.end() || sinceLastLook <= 0 ? Vec2(0) : (place - before->second) / sinceLastLook;
            now[{handler, number}] = place;
            if (collider->colliderType != ColliderType::PROJECTILE && unit->faction != FACTION::ATTACK_ALL) targets.push_back(place + speed * shotTime);
            if (collider->colliderType == ColliderType::GROUND) continue;
            dangers.push_back({place, speed, collider->currentMainColliderRadius + ownRadius});
            for (Vec2 beside : advice->fromOthers) dangers.push_back({place + beside, speed, collider->currentMainColliderRadius + ownRadius});
        }
    }
    seen = std::move(now);
}

// ---- decisions

// Adds up the dangers that come near the aircraft on its way to `to` and while it stays there. The sooner, the worse. Even inside
// a danger's radius the risk grows towards the middle, so that the pilot can tell which way leads out.
float TestPilot::Risk(Vec2 from, Vec2 to, float speed) const {
    constexpr float foresight = 0.9f, step = 0.1f;      // seconds
    constexpr float respect = 0.45f;                    // units around a danger in which it is still a risk
    float risk = 0;
    for (const Advice::Danger& danger : dangers) {
        float worst = 0;
        for (float time = step; time <= foresight; time += step) {
            const Vec2 place = engine::MoveTowards(from, to, speed * time);
            const float gap = glm::distance(place, danger.place + danger.speed * time) - danger.radius;
            const float closeness = 1 - std::clamp(gap / respect, 0.0f, 1.0f);
            worst = std::max(worst, closeness * closeness * (gap < 0 ? 3 - gap : 1) * (1.5f - time));
        }
        risk += worst;
    }
    return risk;
}

float TestPilot::AimError(Vec2 place) const {
    // In units. Enemies farther than `reach` to the left or right do not count. If advisers have named targets, only those count,
    // and the pilot stays at least `range` below them.
    constexpr float reach = 3, range = 2;
    float nearest = advice->targets.empty() ? reach : std::numeric_limits<float>::max();
    for (Vec2 target : advice->targets) nearest = std::min(nearest, 2 * std::abs(target.x - place.x) + std::max(place.y + range - target.y, 0.0f));
    if (!advice->targets.empty()) return nearest;
    for (Vec2 target : targets)
        if (target.y > place.y) nearest = std::min(nearest, std::abs(target.x - place.x));
    return nearest;
}

float TestPilot::Dislike(Vec2 place, Vec2 home) const {
    const Vec2 first = place - fromFirst;
    const float habit = AimError(first) * 0.5f + std::abs(first.y - home.y) * 0.3f + std::abs(first.x - home.x) * 0.1f;
    if (!advice->goal) return habit;
    const float distance = glm::distance(place, advice->goal->place);
    switch (advice->goal->urgency) {
        case Advice::Urgency::Treat: return advice->targets.empty() ? distance + habit / 2 : distance / 2 + habit;
        case Advice::Urgency::Duty: return distance * 2;
        case Advice::Urgency::Hold: return distance * 30;
    }
    return habit;
}

Vec2 TestPilot::BestPlace(const PlayerAircraft& aircraft) const {
    const engine::Bounds view = CameraSystem::Instance()->gameCameraBounds;
    const Vec2 low = Vec2(view.Min()), size = Vec2(view.Max()) - low;
    const Vec2 home = low + size * Vec2(0.5f, 0.25f);
    const Vec2 here(aircraft.object->Position());
    const float speed = aircraft.motionHandler->GetSpeed() * 2;
    Vec2 best = here;
    float lowest = std::numeric_limits<float>::max();
    const auto consider = [&](Vec2 place) {
        place = glm::clamp(place, low + size * Vec2(0.06f, 0.1f), low + size * Vec2(0.94f, advice->goal ? 0.92f : 0.6f));
        const float cost = Risk(here, place, speed) * 10 + Dislike(place, home);
        if (cost >= lowest) return;
        lowest = cost;
        best = place;
    };
    for (int ring = 0; ring <= 4; ++ring) {
        for (int spoke = 0; spoke < (ring ? 12 : 1); ++spoke) {
            const float angle = float(spoke) * glm::two_pi<float>() / 12;
            consider(here + Vec2(std::cos(angle), std::sin(angle)) * (float(ring * ring) * 0.25f));
        }
    }
    if (advice->goal) consider(advice->goal->place);
    return best;
}

} // namespace Vask
