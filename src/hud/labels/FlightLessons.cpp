#include "hud/labels/FlightLessons.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/buttons/DashButton.h"
#include "hud/buttons/FireTriggerButton.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "hud/labels/LineDisplayLabel.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/PlayerInputManager.h"
#include "motion/motions/PlayerMotion.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"
#include "skills/pilot/PilotSkill.h"
#include "skills/pilot/PilotSystem.h"
#include "story/text/Language.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"

#include <utility>

namespace Vask {

FIELDS(FlightLessons, Component, holdHere)

// Compares the text, because the label may have gone back to the pool by itself, and may show another caller's words now.
bool FlightLessons::Lesson::IsShown() const { return label && label->IsShowing(text); }

bool FlightLessons::IsTeaching() const { return steering.IsShown() || firing.IsShown() || dashing.IsShown(); }

bool FlightLessons::IsOpen(Lesson& lesson, bool isDone) {
    if (!GameplayInfoHandler::IsToBeLearnt(lesson.type)) return false;
    if (isDone) GameplayInfoHandler::RememberAsShown(lesson.type);
    return !isDone;
}

void FlightLessons::Give(Lesson& lesson, bool isNeeded, SceneObject& anchor, LineDrawDirection direction) {
    constexpr float untilDone = 1e6f;
    const InfoDisplaySettings* settings = GameplayInfoHandler::Instance()->GetInfoSettings(lesson.type);
    if (!settings) return;
    // In a pause, players may have changed the language, or the side of the buttons.
    const bool isUpToDate = lesson.direction == direction && lesson.text == Language::Get(settings->infoLabelMakroString);
    if (lesson.IsShown() && !(isNeeded && isUpToDate)) lesson.label->BackToPool();
    if (lesson.IsShown() == isNeeded) return;
    lesson.direction = direction;
    lesson.label = GameplayInfoHandler::ShowLabel(*settings, &anchor, CanvasType::UIFX, direction, untilDone);
    if (lesson.label) lesson.text = lesson.label->Text();
}

bool FlightLessons::IsTimeToDash(float health) {
    constexpr float shown = 8, resting = 20;
    const bool isHit = health < std::exchange(lastHealth, health);
    secondsOfDashing += VaskTime::gameUITimeInfo.deltaTime;
    if (isHit && secondsOfDashing > shown + resting) secondsOfDashing = 0;
    return secondsOfDashing < shown;
}

void FlightLessons::Tick() {
    constexpr float enough = 0.6f;              // seconds of steering
    Ref game = GameController::Instance();
    const auto& player = GlobalController::Instance()->players.front();
    if (VaskTime::isPaused || !game || !player || !player->playerUi || !player->playerMotion || !GameplayInfoHandler::Instance()) return;
    const HUD_PlayerUI_Element& display = *player->playerUi;
    Ref pilots = PilotSystem::Instance();

    const bool isFlying = game->currentGameState() == GameState::GAMEPLAY && game->IsPlayerMotionEnabled();
    const bool hasEnemies = isFlying && game->activeBattleParticipants && game->activeBattleParticipants->GetEnemiesCountOnPlayerAltitude() > 0;
    if (isFlying && game->inputManager->IsSteered()) steeredSeconds += VaskTime::player.deltaTime;
    const bool hasToSteer = IsOpen(steering, steeredSeconds > enough);
    const bool hasToFire = IsOpen(firing, isFlying && player->input->GetFireState());
    const bool canDash = pilots && pilots->IsDashReady(0) && PilotSkill::globalSkillsToggle();
    const bool hasToDash = IsOpen(dashing, player->playerMotion->IsDashing()) && !hasToSteer && !hasToFire && canDash;

    const bool hasRoom = isFlying && GameplayInfoHandler::HasRoomForLabel() && !GameplayInfoHandler::Instance()->IsExplaining();
    // The sign that shows where to put the finger stands on the side of the screen without touch buttons.
    const OptionsValueContainer* options = CurrentOptions();
    const bool isOnRight = options && !options->m_ShootAlignmentRight;
    engine::RectTransform& sign = engine::RectTransform::Of(*holdHere);
    sign.SetAnchoredPosition({std::copysign(sign.AnchoredPosition().x, isOnRight ? 1.0f : -1.0f), sign.AnchoredPosition().y});
    holdHere->SetActive(hasRoom && hasToSteer);
    const LineDrawDirection awayFromButtons = isOnRight ? LineDrawDirection::RIGHT_TOP : LineDrawDirection::LEFT_TOP;
    Give(steering, hasRoom && hasToSteer, *holdHere, awayFromButtons);
    Give(firing, hasRoom && hasToFire && hasEnemies, *display.FireTriggerButton->object, awayFromButtons);
    Give(dashing, hasRoom && hasToDash && hasEnemies && IsTimeToDash(player->aircraft ? player->aircraft->healthHandler->hp : 0), *display.DashButton->object, awayFromButtons);
}

} // namespace Vask
