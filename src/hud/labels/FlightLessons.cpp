#include "hud/labels/FlightLessons.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/buttons/DashButton.h"
#include "hud/buttons/FireTriggerButton.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "hud/labels/LineDisplayLabel.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/InputMaster.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/PlayerInputManager.h"
#include "input/menus/MenuKeyboardKeys.h"
#include "input/pads/GamePadDevice.h"
#include "motion/motions/PlayerMotion.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSkill.h"
#include "skills/pilot/PilotSystem.h"
#include "story/text/Language.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace Vask {

FIELDS(FlightLessons, Component, holdHere)

// Compares the text, because the label may have gone back to the pool by itself, and may show another caller's words now.
bool FlightLessons::Lesson::IsShown() const { return label && label->IsShowing(text); }

bool FlightLessons::IsTeaching() const { return steering.IsShown() || firing.IsShown() || dashing.IsShown() || skillOfFriend.IsShown(); }

bool FlightLessons::IsOpen(Lesson& lesson, bool isDone) {
    if (!GameplayInfoHandler::IsToBeLearnt(lesson.type)) return false;
    if (isDone) GameplayInfoHandler::RememberAsShown(lesson.type);
    return !isDone;
}

void FlightLessons::Give(Lesson& lesson, bool isNeeded, SceneObject& anchor, LineDrawDirection direction, float seconds) {
    const InfoDisplaySettings* settings = GameplayInfoHandler::Instance()->GetInfoSettings(lesson.type);
    if (!settings) return;
    // In a pause, players may have changed the language, or the side of the buttons.
    const bool isUpToDate = lesson.direction == direction && lesson.text == Language::Get(settings->infoLabelMakroString);
    if (lesson.IsShown() && !(isNeeded && isUpToDate)) lesson.label->BackToPool();
    if (lesson.IsShown() == isNeeded) return;
    lesson.direction = direction;
    lesson.label = GameplayInfoHandler::ShowLabel(*settings, &anchor, CanvasType::UIFX, direction, seconds);
    if (lesson.label) lesson.text = lesson.label->Text();
}

bool FlightLessons::IsTimeToDash(float health) {
    constexpr float shown = 8, resting = 20;
    const bool isHit = health < std::exchange(lastHealth, health);
    secondsOfDashing += VaskTime::gameUITimeInfo.deltaTime;
    if (isHit && secondsOfDashing > shown + resting) secondsOfDashing = 0;
    return secondsOfDashing < shown;
}

// Returns whether somebody pushes a stick or the like. A worn stick rests somewhat off its middle while nobody touches it.
static bool IsPushed(const GamePadDevice& pad) {
    return std::ranges::any_of(GamePadDevice::allAxes, [&](GamePadAxis axis) { return std::abs(pad.GetAxis(axis)) > 0.5f; });
}

// Sticks and arrow keys steer nobody. Players who try them need the first lesson, even if the profile had it long ago.
static bool IsAnyAxisMoved() {
    Ref keys = MenuKeyboardKeys::Instance();
    Ref input = InputMaster::Instance();
    return (keys && keys->GetAnyAxisMoved()) ||
           (input && std::ranges::any_of(input->gamePadController->GetGamePads(), [](const auto& pad) { return IsPushed(*pad); }));
}

// A pad steers nobody in the air. A friend who tries it sees, once in a flight, which button on the screen is theirs.
void FlightLessons::PointAtSkillOfFriend(bool hasRoom) {
    constexpr float seconds = 5;
    Ref input = InputMaster::Instance();
    if (!input) return;
    for (const auto& player : GlobalController::Instance()->players | std::views::drop(1)) {
        if (!player || !player->playerUi || !player->aircraft || player->aircraft->alreadyDeadOrGone) continue;
        // A pad that was unplugged, or has slept, comes back as another object. So `gamepadDevice` may be out of date.
        const auto pad = input->gamePadController->GetGamePad(player->input->gamePadIndex);
        const bool triesPad = pad && (pad->AnyWentDown() || IsPushed(*pad));
        if (!player->aircraft->pilotClass || player->aircraft->pilotClass->ActiveSkillCount() < 1) {
            canOnlyWatch |= triesPad;
            continue;
        }
        if (triesPad) hasSeenSkill.emplace(player->multiPlayerID, false);
        const auto seen = hasSeenSkill.find(player->multiPlayerID);
        if (!hasRoom || seen == hasSeenSkill.end() || seen->second) continue;
        seen->second = true;
        shownFriend = seen->first;
        hasRoom = false;
        Give(skillOfFriend, true, *player->playerUi->skillButton->object, LineDrawDirection::AUTO, seconds);
    }
}

void FlightLessons::Tick() {
    constexpr float enough = 0.6f;              // seconds of steering
    constexpr float patience = 1;               // seconds without steering, in which the mouse may press a button
    Ref game = GameController::Instance();
    const auto& player = GlobalController::Instance()->players.front();
    if (VaskTime::isPaused || !game || !player || !player->playerUi || !player->playerMotion || !GameplayInfoHandler::Instance()) return;
    const HUD_PlayerUI_Element& display = *player->playerUi;
    Ref pilots = PilotSystem::Instance();

    const bool isFlying = game->currentGameState() == GameState::GAMEPLAY && game->IsPlayerMotionEnabled();
    const bool hasEnemies = isFlying && game->activeBattleParticipants && game->activeBattleParticipants->GetEnemiesCountOnPlayerAltitude() > 0;
    const bool isSteered = game->inputManager->IsSteered();
    if (isFlying && isSteered) steeredSeconds += VaskTime::player.deltaTime;
    const bool triesOtherwise = isFlying && !isSteered && (secondsOfTrying > 0 || IsAnyAxisMoved());
    secondsOfTrying = triesOtherwise ? secondsOfTrying + VaskTime::gameUITimeInfo.deltaTime : 0;
    if (canOnlyWatch && steering.IsShown()) watchedSeconds += VaskTime::gameUITimeInfo.deltaTime;
    const bool hasToSteer = IsOpen(steering, steeredSeconds > enough) || secondsOfTrying > patience || (canOnlyWatch && watchedSeconds < 5);
    const bool hasToFire = IsOpen(firing, isFlying && player->input->GetFireState());
    const bool canDash = pilots && pilots->IsDashReady(0) && PilotSkill::globalSkillsToggle();
    const bool hasToDash = IsOpen(dashing, player->playerMotion->IsDashing()) && !hasToSteer && !hasToFire && canDash;

    const bool canExplain = isFlying && GameplayInfoHandler::HasRoomForLabel();
    const bool hasRoom = canExplain && !GameplayInfoHandler::Instance()->IsExplaining() && !skillOfFriend.IsShown();
    // The sign that shows where to put the finger stands on the side of the screen without touch buttons.
    const OptionsValueContainer* options = CurrentOptions();
    const bool isOnRight = options && !options->m_ShootAlignmentRight;
    engine::RectTransform& sign = engine::RectTransform::Of(*holdHere);
    sign.SetAnchoredPosition({std::copysign(sign.AnchoredPosition().x, isOnRight ? 1.0f : -1.0f), sign.AnchoredPosition().y});
    holdHere->SetActive(hasRoom && hasToSteer);
    const LineDrawDirection awayFromButtons = isOnRight ? LineDrawDirection::RIGHT_TOP : LineDrawDirection::LEFT_TOP;
    // On the left, the third player's display is above the sign. On the right, words below the sign would lie on the squad.
    const bool isBelowDisplay = !isOnRight && GlobalController::Instance()->RegisteredPlayerCount > 2;
    Give(steering, hasRoom && hasToSteer, *holdHere, isBelowDisplay ? LineDrawDirection::LEFT_BOTTOM : awayFromButtons);
    Give(firing, hasRoom && hasToFire && hasEnemies, *display.FireTriggerButton->object, awayFromButtons);
    Give(dashing, hasRoom && hasToDash && hasEnemies && IsTimeToDash(player->aircraft ? player->aircraft->healthHandler->hp : 0), *display.DashButton->object, awayFromButtons);
    if (canExplain) {
        PointAtSkillOfFriend(isSteered && hasRoom && PilotSkill::globalSkillsToggle() && !IsTeaching());
    } else if (skillOfFriend.IsShown()) {       // a card or a scene has come, so the label has to appear again
        skillOfFriend.label->BackToPool();
        hasSeenSkill[shownFriend] = false;
    }
}

} // namespace Vask
