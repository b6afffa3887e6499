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
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(PlayerInputManager, InitializableBehaviourBase, virtualJoystick, directTouchInput)

using enum InputStyles;

static bool UsesJoystick(InputStyles style) { return style == JOYSTICK_NORMAL || style == JOYSTICK_BIG; }

void PlayerInputManager::RegisterSinglePlayer(Player& player) {
    players.push_back(&player);
    lead = &player;
    virtualJoystick->Initialize();
    directTouchInput->Initialize(player.aircraft->object);

    OptionsValueContainer& options = *CurrentOptions();
    SetInputStyle(options.m_SelectedInputStyle);
    SetPlayerOffset(options.m_PlayerOffset);
    SetVirtualJoystickSensitivity(options.m_VirtualJoystickSensitivity);
    options.OnJoystickTypeChanged.AddUnique(this, &PlayerInputManager::SetInputStyle);
    options.OnPlayerOffsetChanged.AddUnique(this, &PlayerInputManager::SetPlayerOffset);
    options.OnVirtualJoystickSensitivityChanged.AddUnique(this, &PlayerInputManager::SetVirtualJoystickSensitivity);
}

PlayerAircraft* PlayerInputManager::LeadingAircraft() const { return lead ? lead->aircraft.Get() : nullptr; }

// Returns whether the player's aircraft can be steered: not if it has crashed, is flying in or is carried off by a hindrance.
static bool FollowsFinger(const Ref<Player>& player) {
    const PlayerAircraft* aircraft = player ? player->aircraft.Get() : nullptr;
    return aircraft && !aircraft->alreadyDeadOrGone && aircraft->motionHandler->GetCurrentBaseMotion() == player->playerMotion;
}

// Returns whether the player has a place in the squad. Players with inverted steering do not, and only lead if nobody else can.
static bool KeepsPlace(const Ref<Player>& player) { return FollowsFinger(player) && !player->playerMotion->IsInverted(); }

void PlayerInputManager::ChooseLead() {
    // With DIRECT the squad flies to the finger, no matter who leads. In the other styles it gathers around the leader. If a
    // player who has just come back at the lower edge of the screen became the leader, the squad would rush there. So in those
    // styles the leader stays the same as long as possible.
    if (inputStyleCurrent != DIRECT && KeepsPlace(lead)) return;
    Ref<Player> chosen;
    for (const Ref<Player>& player : players)
        if (FollowsFinger(player) && (!chosen || KeepsPlace(player))) chosen = player;
    if (chosen) lead = chosen;
    if (LeadingAircraft()) directTouchInput->Follow(LeadingAircraft()->object);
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

bool PlayerInputManager::IsTouched() const { return UsesJoystick(inputStyleCurrent) ? virtualJoystick->IsTouched() : directTouchInput->IsTouched(); }

// A push on an aircraft, such as by a boss's force field, also moves the place to which the finger steers this aircraft.
// Otherwise the finger would hold the aircraft against the push.
Vec2 PlayerInputManager::GetInput(const Aircraft* steered) {
    constexpr float fingerGives = 3;            // how far a push of length 1 moves that place at the highest altitude
    if (!LeadingAircraft() || inputDisabled) return Vec2(0);
    const bool usesJoystick = UsesJoystick(inputStyleCurrent);
    if (IsSteered()) SetInputType(usesJoystick ? PlayerInputType::VIRTUAL_JOYSTICK : PlayerInputType::TOUCH);
    else if (!usesJoystick) return Vec2(0);
    Vec2 way = WayOfSquad();
    for (const Ref<Player>& player : players) {
        if (!KeepsPlace(player) || player->aircraft.Get() != steered) continue;
        way += PlaceBesideLead(*player) - Vec2(steered->object->Position() - lead->aircraft->object->Position());
        if (!usesJoystick) way += player->playerMotion->Push() * (fingerGives * Scale());
    }
    return way / std::max(glm::length(way), 1.0f);
}

// Returns the player's place in the squad, measured from the place of the campaign's leader pilot. This is for the highest
// altitude: lower down, multiply it by Scale. The places are so close together that one finger can take all aircraft through a
// gap.
static Vec2 PlaceInSquad(const Player& player) {
    static constexpr Vec2 places[] = {{-1.7f, -0.7f}, {0, -2.1f}, {1.7f, -0.7f}};
    const int place = GameConstants::GetWingmanDefaultPosition(player.wingmanName);
    if (place < 0) return Vec2(0);
    Ref wingmen = WingmanManager::Instance();
    return places[place] + (wingmen ? wingmen->SpreadAt(std::size_t(place)) : Vec2(0));
}

float PlayerInputManager::Scale() const {
    Ref wingmen = WingmanManager::Instance();
    const float atTheEnd = lead->aircraft->altitude ? float(lead->aircraft->altitude->scaleFactor) : 1;
    return atTheEnd * (wingmen ? wingmen->SizeOnTheWay() : 1);
}

// Updates the point of the squad that follows the finger (heldPlace), and the distances that the squad keeps from the screen's
// edges (the margins). They change when a player crashes or comes back. While a finger steers, they change slowly, so that the
// squad does not jump.
void PlayerInputManager::HoldSquad() {
    constexpr float speed = 0.4f;
    Ref camera = CameraSystem::Instance();
    if (!LeadingAircraft() || !camera) return;
    const engine::Bounds& view = camera->gameCameraBounds;
    Vec2 low(std::numeric_limits<float>::lowest()), high = low;
    for (const Ref<Player>& player : players) {
        if (player != lead && !KeepsPlace(player)) continue;
        const engine::Bounds field = player->playerMotion->Playfield();
        low = glm::max(low, Vec2(field.Min() - view.Min()) / Scale() - PlaceInSquad(*player));
        high = glm::max(high, Vec2(view.Max() - field.Max()) / Scale() + PlaceInSquad(*player));
    }
    const float step = IsTouched() ? speed * VaskTime::player.deltaTime : std::numeric_limits<float>::max();
    heldPlace = engine::MoveTowards(heldPlace, PlaceInSquad(*lead), step);
    lowMargin = engine::MoveTowards(lowMargin, low, step);
    highMargin = engine::MoveTowards(highMargin, high, step);
}

// Returns the way from the leading aircraft to the finger or, with a joystick, in its direction.
Vec2 PlayerInputManager::WayOfSquad() const {
    const Vec2 here(lead->aircraft->object->Position()), place = PlaceInSquad(*lead);
    Vec2 way = UsesJoystick(inputStyleCurrent) ? virtualJoystick->JoystickDeviation() : directTouchInput->Input() - here;
    if (inputStyleCurrent == DIRECT) way.y += PlayerOffset();
    Ref camera = CameraSystem::Instance();
    if (players.size() < 2 || !camera) return way;
    if (!UsesJoystick(inputStyleCurrent)) way += (place - heldPlace) * Scale();

    // At the screen's edges the squad stops as a whole, so that nobody is pushed into another aircraft.
    const engine::Bounds& view = camera->gameCameraBounds;
    const Vec2 low = Vec2(view.Min()) + (place + lowMargin) * Scale() - here;
    const Vec2 high = Vec2(view.Max()) + (place - highMargin) * Scale() - here;
    return glm::clamp(way, glm::min(low, high), high);
}

Vec2 PlayerInputManager::PlaceBesideLead(const Player& player) const {
    return (PlaceInSquad(player) - PlaceInSquad(*lead)) * Scale();
}

// The aircraft flies above the finger, so that the finger does not hide it. Returns the factor for this distance: 0 when the
// finger is at the lower edge of the battle area, because the aircraft has to reach that edge, too, and 1 higher up.
float PlayerInputManager::OffsetFactor() const {
    constexpr float zeroFingerOffsetScreenFactor = 0.2f;        // the factor reaches 1 at this part of the battle area's height
    Ref area = BattleArea::Instance();
    if (inputStyleCurrent != DIRECT || !directTouchInput->IsTouched() || !area) return 1;
    return VaskMath::Clamp01(area->RelativeHeightinBattleArea(directTouchInput->Input().y) / zeroFingerOffsetScreenFactor);
}

// Returns whether a finger counts for nothing: in a pause, while steering is blocked, and while something else flies the leading
// aircraft within the battle area. Outside, a finger counts, but steers the aircraft only once PlayerMotion flies it again.
bool PlayerInputManager::IsInputDisabled() const {
    const PlayerAircraft* aircraft = LeadingAircraft();
    if (blocked.Blocked() || !aircraft || !aircraft->motionHandler) return true;
    const auto flying = aircraft->motionHandler->GetCurrentBaseMotion();
    if (!flying || VaskTime::isPaused || aircraft->timeRef->deltaTime == 0) return true;
    Ref area = BattleArea::Instance();
    return flying != lead->playerMotion && area && area->IsInsideBattleArea(aircraft->object->Position());
}

void PlayerInputManager::Tick() {
    ChooseLead();
    HoldSquad();
    // A finger that comes down before the leader has flown in must not pull the leader back below the picture.
    if (FollowsFinger(lead)) directTouchInput->TakeHold();
    playerOffsetScreenFactor = OffsetFactor();
    inputDisabled = IsInputDisabled();
    // The joystick is updated during cutscenes, too, so that it fades when the finger has gone.
    virtualJoystick->UpdateMe(VaskTime::gameUITimeInfo.deltaTime);
}

} // namespace Vask
