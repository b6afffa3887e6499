#pragma once

#include "engine/draw/Camera.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GameController.h"
#include "missions/MissionProof.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

/// A MissionProof of missions with targets on the map of a real level. The map stands still, and there are no enemy aircraft.
class MapMissionProof : public MissionProof {
protected:
    static constexpr char wakeAll[] = "- EventData_BackgroundSpawn: {spawnType: MISSION_OBJECT, usedState: SELECTED, activationCount: 9, inRandomCount: 9}\n";
    static constexpr engine::Vec2 aside{-5, -2.5f};         // a place from where the player touches nothing

    /// `record` adds fields to the level's record, one a line.
    static BattlePlan Over(std::string level, std::string timeline = wakeAll, std::string record = {}) {
        return {.level = level, .timeline = timeline, .record = "scrollSpeed: 0\ninitialPlayerAltitudeEnum: LOW\n" + record};
    }
    /// Scrolls the map, a unit a frame, until this object is at the height of the middle of the picture.
    void ScrollTo(const SceneObject& onMap) {
        const SceneObject& camera = *LevelBackgroundLooper::Instance()->backgroundCamera->object;
        for (float left; std::abs(left = onMap.Position().y - camera.Position().y) > 0.01f; Step())
            CameraSystem::Instance()->currentBackgroundPosition.y += std::clamp(left, -1.0f, 1.0f);
        Step(2);
    }
    void FlyAside() {
        Steer(aside);
        StepSeconds(1.5f);
    }
    void SteerOver(const SceneObject& onMap) { Steer(Vec2(LevelBackgroundLooper::PlaceInBattle(onMap.Position()))); }
    void Visit(const SceneObject& onMap) {
        FlyAside();
        ScrollTo(onMap);
        SteerOver(onMap);
    }
    /// Takes the player's last life, and steps up to the screen that follows.
    void LoseTheRun() {
        Game()->availablePlayerExtraLives = 0;
        Kill(PlayerPlane());
        StepUntil([&] { return State() == GameState::CONTINUE_SCREEN || State() == GameState::GAME_OVER_SCREEN; });
        StepSeconds(2);
    }
    static bool IsHeard(std::string_view group) {
        return std::ranges::any_of(engine::Sound::Playing(), [&](const auto& sound) { return sound.Group() && sound.Group()->Name() == group; });
    }
};

} // namespace Vask
