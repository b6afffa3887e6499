#include "input/PlayerInputManager.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/touch/DirectTouchInput.h"
#include "input/touch/VirtualJoystick.h"
#include "motion/MotionHandler.h"
#include "motion/motions/PlayerMotion.h"
#include "save/profile/UserProfile.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(PlayerInputManager, InitializableBehaviourBase, virtualJoystick, directTouchInput)

using enum InputStyles;

static bool UsesJoystick(InputStyles style) { return style == JOYSTICK_NORMAL || style == JOYSTICK_BIG; }

void PlayerInputManager::RegisterSinglePlayer(Player& player) {
    players.push_back(&player);
    playerAircraft = player.aircraft;
    playerMotion = player.playerMotion;
    virtualJoystick->Initialize();
    directTouchInput->Initialize(playerAircraft->object);

    OptionsValueContainer& options = UserProfile::Instance()->selectedProfile->optionsValues;
    SetInputStyle(options.m_SelectedInputStyle);
    SetPlayerOffset(options.m_PlayerOffset);
    SetVirtualJoystickSensitivity(options.m_VirtualJoystickSensitivity);
    options.OnJoystickTypeChanged.AddUnique(this, &PlayerInputManager::SetInputStyle);
    options.OnPlayerOffsetChanged.AddUnique(this, &PlayerInputManager::SetPlayerOffset);
    options.OnVirtualJoystickSensitivityChanged.AddUnique(this, &PlayerInputManager::SetVirtualJoystickSensitivity);
}

PlayerAircraft* PlayerInputManager::LeadingAircraft() const { return playerAircraft.Get(); }

// Whoever is down, on the way in or carried off by a hindrance must not keep the others from steering.
void PlayerInputManager::ChooseLead() {
    for (const Ref<Player>& player : players) {
        const PlayerAircraft* aircraft = player ? player->aircraft.Get() : nullptr;
        if (!aircraft || aircraft->alreadyDeadOrGone || aircraft->motionHandler->GetCurrentBaseMotion() != player->playerMotion) continue;
        playerAircraft = player->aircraft;
        playerMotion = player->playerMotion;
    }
    if (playerAircraft) directTouchInput->Follow(playerAircraft->object);
}

void PlayerInputManager::SetInputType(PlayerInputType type) const {
    for (const Ref<Player>& player : players)
        if (player) player->input->currentInputType = type;
}

void PlayerInputManager::SetInputStyle(InputStyles style) {
    if (style == inputStyleCurrent) return;
    inputStyleCurrent = style;
    if (style < NONE || style > RELATIVE) engine::LogError("InputStyle not yet defined");
    if (UsesJoystick(style)) virtualJoystick->ActivateAutoRepositionJoystick(style == JOYSTICK_BIG);
    else virtualJoystick->DeactivateJoystick(style != NONE);
    if (style == DIRECT || style == RELATIVE) directTouchInput->Activate(style == RELATIVE);
    else directTouchInput->Deactivate();
}

bool PlayerInputManager::IsSteered() const {
    return !inputDisabled && (UsesJoystick(inputStyleCurrent) ? virtualJoystick->IsTouched() : directTouchInput->IsTouched());
}

Vec2 PlayerInputManager::GetInput(const Aircraft* steered) {
    if (!playerAircraft || inputDisabled) return Vec2(0);
    if (UsesJoystick(inputStyleCurrent)) {
        if (virtualJoystick->IsTouched()) SetInputType(PlayerInputType::VIRTUAL_JOYSTICK);
        return virtualJoystick->JoystickDeviation();
    }
    if (!directTouchInput->IsTouched()) return Vec2(0);
    SetInputType(PlayerInputType::TOUCH);
    return DirectInput(steered ? *steered : *playerAircraft);
}

// In the squad, from its leader. They fly so close together that one finger can take all of them through a gap.
Vec2 PlayerInputManager::PlaceOf(const Aircraft& aircraft) const {
    static constexpr Vec2 places[] = {{-1.7f, -0.7f}, {0, -2.1f}, {1.7f, -0.7f}};         // units at the highest altitude
    const auto player = std::ranges::find_if(players, [&](const Ref<Player>& other) { return other && other->aircraft.Get() == &aircraft; });
    const int place = player == players.end() ? -1 : GameConstants::GetWingmanDefaultPosition((*player)->wingmanName);
    return place < 0 ? Vec2(0) : places[place];
}

Vec2 PlayerInputManager::DirectInput(const Aircraft& steered) const {
    Vec2 way = directTouchInput->Input() - Vec2(steered.object->Position());
    if (steered.altitude) way += (PlaceOf(steered) - PlaceOf(*playerAircraft)) * float(steered.altitude->scaleFactor);
    if (inputStyleCurrent == DIRECT) way.y += PlayerOffset();
    return way / std::max(glm::length(way), 1.0f);
}

// Near the lower edge the aircraft comes closer to the finger: it has to reach the edge, too.
float PlayerInputManager::OffsetFactor() const {
    constexpr float zeroFingerOffsetScreenFactor = 0.2f;        // of the battle area's height
    Ref area = BattleArea::Instance();
    if (inputStyleCurrent != DIRECT || !directTouchInput->IsTouched() || !area) return 1;
    return VaskMath::Clamp01(area->RelativeHeightinBattleArea(directTouchInput->Input().y) / zeroFingerOffsetScreenFactor);
}

// Something else may fly the aircraft; from outside of the battle area the player may already steer it in.
bool PlayerInputManager::IsInputDisabled() const {
    if (blocked.Blocked() || !playerAircraft || !playerAircraft->motionHandler) return true;
    const auto flying = playerAircraft->motionHandler->GetCurrentBaseMotion();
    if (!flying || VaskTime::isPaused || playerAircraft->timeRef->deltaTime == 0) return true;
    Ref area = BattleArea::Instance();
    return flying != playerMotion && area && area->IsInsideBattleArea(playerAircraft->object->Position());
}

void PlayerInputManager::Tick() {
    ChooseLead();
    playerOffsetScreenFactor = OffsetFactor();
    inputDisabled = IsInputDisabled();
    // What was on its way out when the player stopped steering still has to go.
    const bool mayFade = inputStyleCurrent == NONE || (UsesJoystick(inputStyleCurrent) && !inputDisabled);
    if (mayFade) virtualJoystick->UpdateMe(VaskTime::gameUITimeInfo.deltaTime);
}

} // namespace Vask
