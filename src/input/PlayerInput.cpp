/*
 * Answers what a player asks for from two sources: marks that the screen buttons leave behind, and
 * pads that are queried at the moment of the call. Button questions about bindings go through Ask,
 * which picks the player's own pad or the unused ones. DashCheck and GetSpecial use up the press
 * they report, so a second caller in the same frame gets false.
 */
#include "input/PlayerInput.h"

#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "flow/game/GameController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "input/InputMaster.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/SkipHandler.h"

#include <algorithm>
#include <type_traits>

namespace Vask {

using Pad = GamePadController::Pad;

PlayerInput::PlayerInput(int gamePadIndex) : gamePadIndex(gamePadIndex) {
    GameController::ReleasePlayerMotion->Add(this, &PlayerInput::OnReleasePlayerMotion);
}

// Returns null before there is an InputMaster.
static std::shared_ptr<GamePadController> Pads() {
    Ref master = InputMaster::Instance();
    return master ? master->gamePadController : nullptr;
}

static Pad OwnPad(int gamePadIndex) {
    const auto pads = Pads();
    return pads ? pads->GetGamePad(gamePadIndex) : nullptr;
}

// Returns whether the camera tool is recording. GetPause and AnyWentDown return false then.
static bool IsCameraToolRunning() {
    Ref settings = LevelLoadingHelper::Instance();
    return settings && settings->isPreviewLevelWithCamTool;
}

// ---- buttons on the screen

template<class T>
static void SetForAll(PlayerInput& input, T PlayerInput::* flag, std::type_identity_t<T> value) {
    input.*flag = value;
    for (const Ref<PlayerInput>& other : input.sharingButtons)
        if (other) other.Get()->*flag = value;
}

void PlayerInput::SetFire(bool isFiring) { SetForAll(*this, &PlayerInput::TouchFireTrigger, isFiring); }
void PlayerInput::SetDashFlag() { SetForAll(*this, &PlayerInput::dashPressedAt, engine::Time::frameCount); }
void PlayerInput::SetSpecialFlag() {
    // Two records, because GetSpecial clears the flag, while IsSpecialPressed must still see the
    // press afterwards.
    SpecialSkillTriggered = true;
    specialPressedAt = engine::Time::frameCount;
}

// Whether the press was in this frame or the one before.
static bool IsNew(std::int64_t press) { return press >= 0 && engine::Time::frameCount - press <= 1; }

bool PlayerInput::DashCheck() { return IsNew(std::exchange(dashPressedAt, -1)); }
bool PlayerInput::IsSpecialPressed() const { return IsNew(specialPressedAt); }

bool PlayerInput::GetSpecial(bool forceResult) {
    // Cleared before the conditions are checked, so a press during a cutscene is dropped and does
    // not fire the skill later.
    const bool wasTriggered = std::exchange(SpecialSkillTriggered, false);
    if (!wasTriggered || forceResult) return wasTriggered;
    Ref game = GameController::Instance();
    Ref bars = CinematicBarsController::OfLevel();
    return game && game->IsPlayerMotionEnabled() && game->currentGameState() == GameState::GAMEPLAY &&
           (!bars || bars->currentBarState == CinematicBarState::INACTIVE);
}

// ---- pads

bool PlayerInput::Ask(const GamePadButtonBinding& buttons, Question question) const {
    // A player with a slot of their own never falls back to other pads: if theirs is missing, the
    // answer is false.
    if (gamePadIndex >= 0) {
        const Pad own = OwnPad(gamePadIndex);
        return own && (buttons.*question)(*own);
    }
    const auto pads = Pads();
    return pads && std::ranges::any_of(pads->GetUnusedGamePads(), [&](const Pad& pad) { return (buttons.*question)(*pad); });
}

bool PlayerInput::GetPause() const {
    if (IsCameraToolRunning()) return false;
    if (!WentDown(bindingGamePadPause) && !engine::Input::WentDown(engine::Key::Escape)) return false;
    Ref game = GameController::Instance();
    // While paused, the press counts without the checks below, so a pause can be ended even if
    // bars cover the battle.
    if (!game || game->currentGameState() == GameState::PAUSED) return true;
    Ref bars = CinematicBarsController::OfLevel();
    return !SkipHandler::IsSkippingActive() && !(bars && bars->CurrentlyCovering()) &&
           game->currentGameState() != GameState::LEVEL_START;
}

bool PlayerInput::AnyWentDown(bool skipDeviceCheck) const {
    if (IsCameraToolRunning()) return false;
    if (engine::Input::AnyFingerWentDown()) return true;
    const auto pads = Pads();
    if (skipDeviceCheck || !pads) return false;
    // Unlike Ask, this goes on to the unused pads whenever no own pad is found, whatever the index
    // is.
    if (const Pad own = pads->GetGamePad(gamePadIndex)) return own->AnyWentDown();
    return std::ranges::any_of(pads->GetUnusedGamePads(), [](const Pad& pad) { return pad->AnyWentDown(); });
}

Vec2 PlayerInput::GetMovement() {
    struct Stick {
        PlayerInputType type;
        GamePadAxis x, y;
    };
    static constexpr Stick sticks[] = {     // the first one that is moved counts
        {PlayerInputType::DPAD, GamePadAxis::kAxisDPadX, GamePadAxis::kAxisDPadY},
        {PlayerInputType::JOYSTICK, GamePadAxis::kAxisLeftAnalogX, GamePadAxis::kAxisLeftAnalogY},
    };
    constexpr float deadZone = 0.07f;

    // Every call starts from NONE, so a resting stick or a missing pad also clears a type that
    // touch steering has set.
    currentInputType = PlayerInputType::NONE;
    const Pad pad = OwnPad(gamePadIndex);
    if (!pad) return Vec2(0);
    pad->InUse = true;
    for (const Stick& stick : sticks) {
        if (!pad->IsAxisSupported(stick.x) || !pad->IsAxisSupported(stick.y)) continue;
        const Vec2 direction(pad->GetAxis(stick.x), pad->GetAxis(stick.y));
        // A stick is skipped only if both axes are within the dead zone. (0.06, 0.05) is ignored,
        // while (0.5, 0.05) passes with its small y unchanged.
        if (std::abs(direction.x) <= deadZone && std::abs(direction.y) <= deadZone) continue;
        currentInputType = stick.type;
        // Only directions longer than 1 are shortened: (1, 1) becomes about (0.71, 0.71), but
        // (0.3, 0.4) stays as it is, so a half push still steers gently.
        return direction / std::max(glm::length(direction), 1.0f);
    }
    return Vec2(0);
}

} // namespace Vask
