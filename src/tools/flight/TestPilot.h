#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/InputTypes.h"
#include "engine/object/Enum.h"
#include "tools/flight/Advice.h"

#include <map>
#include <vector>

namespace Vask {

class ColliderHandler;
class PlayerAircraft;

ENUM(PilotAim, WIN, TOUR, LOSE)

/// Plays as a person does, with fingers on the screen and nothing else: one steers to where no shot and no enemy will be,
/// and into the line of fire to the next target, another holds the trigger, a third taps skill and dash. What missions, bosses
/// and the like ask of it comes as Advice. With the aim TOUR it cannot die, and loses only where a boss's time runs out; with LOSE
/// it never steers. Without a window it quits the program when the level is won or lost. The exit code is 0 if the pilot has
/// reached its aim; for LOSE a failed mission is enough.
class TestPilot : public Component {
public:
    PilotAim aim = PilotAim::WIN;
    int reactionFrames = 4;                         // from one look around to the next: people take 12 to 24
    InputStyles steering = InputStyles::NONE;       // NONE: as the options say
    bool endsRun = true;                            // false: the pilot flies level after level, and never quits the program
    bool takesAnyEnd = false;                       // the exit code is 0 however the level ends

    void OnCreate() override;
    void Tick() override;
    /// Call it when the level is restarted.
    void BeginAnew();

private:
    enum class Outcome : std::uint8_t { Open, Won, Lost };
    enum Finger { Steering, Firing, Tapping };

    void WatchOutcome();
    static void KeepAlive();
    void Fly(PlayerAircraft& aircraft);
    void HoldTrigger();
    void LetGoOfTrigger();
    void Steer(const PlayerAircraft& aircraft);
    Vec2 FingerToFlyTo(Vec2 place, Vec2 here) const;
    void TapButtons(const PlayerAircraft& aircraft);
    /// Returns the button of a skill or of the dash. Null while neither is of use.
    const SceneObject* WorthwhileButton(const PlayerAircraft& aircraft) const;
    void Press(Finger finger, Vec2 pixel, bool isTaken);
    void Lift(Finger finger);

    void LookAround(const PlayerAircraft& aircraft);
    float Risk(Vec2 from, Vec2 to, float speed) const;
    /// Returns how unfit a place is for shooting at the nearest target; 0 where shots would hit.
    float AimError(Vec2 place) const;
    /// Returns how badly a place serves the goals of the pilot, dangers aside.
    float Dislike(Vec2 place, Vec2 home) const;
    Vec2 BestPlace(const PlayerAircraft& aircraft) const;

    bool hasFlown = false;
    std::int64_t levelBegan = 0;                            // the frame
    Outcome outcome = Outcome::Open;
    int pressed[3] = {};                                    // frames for which each finger has been down
    Vec2 steeringFinger{0};                                 // pixels
    // From the first of the other players, whose guns the pilot aims, to the steered one. 0 if there are no others.
    Vec2 fromFirst{0};
    Vec2 wantedPlace{0};
    Vec2 steeredPlace{0};                                   // where it steers now, on the way to wantedPlace
    std::optional<Advice> advice;                           // of the last look; its aircraft may have gone since
    std::vector<Advice::Danger> dangers;
    std::vector<Vec2> targets;                              // where shots that are fired now would meet them
    // Where each unit's colliders were at the last look, by their index, because a new collider may have an old one's address.
    std::map<std::pair<const ColliderHandler*, std::size_t>, Vec2> seen;
};

} // namespace Vask
