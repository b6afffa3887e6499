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
static bool FollowsFinger(const Ref<Player>& player) {
    const PlayerAircraft* aircraft = player ? player->aircraft.Get() : nullptr;
    return aircraft && !aircraft->alreadyDeadOrGone && aircraft->motionHandler->GetCurrentBaseMotion() == player->playerMotion;
}

void PlayerInputManager::ChooseLead() {
    for (const Ref<Player>& player : players) {
        if (!FollowsFinger(player)) continue;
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
    const bool usesJoystick = UsesJoystick(inputStyleCurrent);
    if (usesJoystick ? virtualJoystick->IsTouched() : directTouchInput->IsTouched())
        SetInputType(usesJoystick ? PlayerInputType::VIRTUAL_JOYSTICK : PlayerInputType::TOUCH);
    else if (!usesJoystick) return Vec2(0);
    const Vec2 way = WayOfSquad(), beside = steered ? PlaceBesideLead(*steered) - Vec2(steered->object->Position() - playerAircraft->object->Position()) : Vec2(0);
    return (way + beside) / std::max(glm::length(way + beside), 1.0f);
}

// Of its leader, to where the finger is or points.
Vec2 PlayerInputManager::WayOfSquad() const {
    const Vec2 here(playerAircraft->object->Position());
    Vec2 way = UsesJoystick(inputStyleCurrent) ? virtualJoystick->JoystickDeviation() : directTouchInput->Input() - here;
    if (inputStyleCurrent == DIRECT) way.y += PlayerOffset();
    if (std::ranges::count_if(players, FollowsFinger) < 2) return way;

    // At an edge nobody is pushed into another one.
    Vec2 low(std::numeric_limits<float>::lowest()), high(std::numeric_limits<float>::max());
    for (const Ref<Player>& player : players) {
        if (!FollowsFinger(player)) continue;
        const engine::Bounds field = player->playerMotion->Playfield();
        const Vec2 place = here + PlaceBesideLead(*player->aircraft);
        low = glm::max(low, Vec2(field.Min()) - place);
        high = glm::min(high, Vec2(field.Max()) - place);
    }
    return glm::clamp(way, glm::min(low, high), high);
}

// They fly so close together that one finger can take all of them through a gap.
Vec2 PlayerInputManager::PlaceBesideLead(const Aircraft& aircraft) const {
    static constexpr Vec2 places[] = {{-1.7f, -0.7f}, {0, -2.1f}, {1.7f, -0.7f}};         // in the squad, in units at the highest altitude
    const auto placeOf = [this](const Aircraft& other) {
        const auto player = std::ranges::find_if(players, [&](const Ref<Player>& someone) { return someone && someone->aircraft.Get() == &other; });
        const int place = player == players.end() ? -1 : GameConstants::GetWingmanDefaultPosition((*player)->wingmanName);
        return place < 0 ? Vec2(0) : places[place];
    };
    return (placeOf(aircraft) - placeOf(*playerAircraft)) * (aircraft.altitude ? float(aircraft.altitude->scaleFactor) : 1.0f);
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
