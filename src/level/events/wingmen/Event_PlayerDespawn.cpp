#include "level/events/wingmen/Event_PlayerDespawn.h"

#include "audio/Sounds.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/AutopilotMotion.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanBaseMotion.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"

#include <algorithm>

namespace Vask {

FIELDS(Event_PlayerDespawn, LevelEvent)

void Event_PlayerDespawn::Begin() {
    Ref game = GameController::Instance();
    Ref wingmen = WingmanManager::Instance();
    Ref camera = CameraSystem::Instance();
    Ref leader = wingmen->leader;
    game->onGameplay.Add(this, &Event_PlayerDespawn::Return);
    for (Freedom freedom : {Freedom::STEER, Freedom::FIRE, Freedom::DODGE}) taken.push_back(game->Hold(Side::SQUAD, freedom));
    taken.push_back(game->Hold(Side::REST, Freedom::FIRE));
    for (Wingman* wingman : wingmen->GetGoodGuys(false, false)) {
        goodGuys.push_back(wingman);
        taken.push_back(wingman->Hold(Freedom::BE_HURT));
    }
    camera->FocusWithAnchor(leader->object, 0.5f, -1, 1, false);

    // The target lies beyond the area that the squad has to leave, so that nobody slows down in sight. Both are measured from
    // the camera's view, or while the camera is zoomed in, from the larger view that it has without the zoom.
    const engine::Bounds view(camera->gameCameraBounds.center, camera->gameCameraBounds.Size() / std::min(camera->currentZoomFactor, 1.0f));
    areaToLeave = engine::Bounds(view.center, view.Size() * 1.5f);
    target = Vec2(view.center) + record->flyOutDirection * Vec2(view.Size());
    game->EnslaveMultiPlayer();
    FlyOut(*leader);
    Sounds::PlayEngine(leader->engineType, EngineSound::END, {.source = leader->object, .alwaysHearable = true});

    toMoveOut = game->moveOutOnPlayerDespawn;
    for (const Ref<IHasMotion>& unit : toMoveOut)
        if (unit) FlyOut(*unit);
    const auto toKill = game->killOnPlayerDespawn;
    for (const Ref<IHasHealthHandler>& unit : toKill)
        // Inactive units, such as a skill's ghost, are out of sight anyway.
        if (unit && unit->transform()->IsActive()) unit->healthHandler->KillIt(nullptr, true);
}

void Event_PlayerDespawn::Return() {
    if (eventActive) return;            // called after a pause, too, while the squad is still flying out
    Ref game = GameController::Instance();
    game->onGameplay.Remove(this, &Event_PlayerDespawn::Return);
    taken.clear();
    game->FreeEnslavedPlayers(0);
    CameraSystem::Instance()->FocusBattleArea(0);
}

void Event_PlayerDespawn::FlyOut(IHasMotion& unit) const {
    unit.motionHandler->UnregisterAllBaseMotionOfType(typeid(AutopilotMotion));     // otherwise a unit that still flies in would come back
    unit.motionHandler->ImmediateBehaviourChange(std::make_shared<AutopilotMotion>(&unit, AutopilotMotion::Flight{.target = target}));
}

void Event_PlayerDespawn::UpdateMe() {
    LevelEvent::UpdateMe();
    if (!eventActive) return;
    for (const Ref<Wingman>& wingman : goodGuys)
        if (IsInside(wingman) && !IsLeaving(*wingman)) FlyOut(*wingman);
    // A unit needs to get outside only once: a drone that has arrived takes up its own motion again. Inactive units do not
    // count, because they cannot move.
    std::erase_if(toMoveOut, [this](const Ref<IHasMotion>& unit) {
        return !unit || !unit->transform()->IsActive() || !areaToLeave.Contains2D(unit->transform()->Position());
    });
    if (IsAnybodyInside()) return;
    GameController::Instance()->SwitchGameState(GameState::LEVEL_SUCCESS);
    OnEventFinished(0);
}

// Returns whether the wingman is already on the way out, behind the leader or alone. UpdateMe sends out all others, such as a
// wingman without a place in the formation.
bool Event_PlayerDespawn::IsLeaving(const Wingman& wingman) {
    const auto motion = wingman.motionHandler->GetCurrentBaseMotion();
    return std::dynamic_pointer_cast<WingmanBaseMotion>(motion) || std::dynamic_pointer_cast<AutopilotMotion>(motion);
}

bool Event_PlayerDespawn::IsInside(const Ref<Wingman>& wingman) const {
    return wingman && areaToLeave.Contains2D(wingman->object->Position());
}

bool Event_PlayerDespawn::IsAnybodyInside() const {
    return !toMoveOut.empty() || std::ranges::any_of(goodGuys, [this](const Ref<Wingman>& wingman) { return IsInside(wingman); });
}

} // namespace Vask
