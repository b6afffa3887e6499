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
/// and the like ask of it comes as Advice. On a tour it cannot die, and loses only where a boss's time runs out; to lose it
/// never steers. It ends a run without a window when the level is won or lost, and then the exit code is 0 if that was its
/// aim; to lose, a failed mission will do.
class TestPilot : public Component {
public:
    PilotAim aim = PilotAim::WIN;
    int reactionFrames = 4;                         // from one look around to the next: people take 12 to 24
    InputStyles steering = InputStyles::NONE;       // or as the options say
    bool endsRun = true;                            // or somebody else does, and it flies level after level
    bool takesAnyEnd = false;                       // all that counts is that the level comes to one

    void OnCreate() override;
    void Tick() override;
    /// The level is restarted.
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
    /// Null while neither is of use.
    const SceneObject* WorthwhileButton(const PlayerAircraft& aircraft) const;
    void Press(Finger finger, Vec2 pixel, bool isTaken);
    void Lift(Finger finger);

    void LookAround(const PlayerAircraft& aircraft);
    float Risk(Vec2 from, Vec2 to, float speed) const;
    /// How far shots from there would miss the next target by.
    float AimError(Vec2 place) const;
    /// How little it likes to be there, dangers aside.
    float Dislike(Vec2 place, Vec2 home) const;
    Vec2 BestPlace(const PlayerAircraft& aircraft) const;

    bool hasFlown = false;
    std::int64_t levelBegan = 0;                            // the frame
    Outcome outcome = Outcome::Open;
    int pressed[3] = {};                                    // frames for which each finger has been down
    Vec2 steeringFinger{0};                                 // pixels
    Vec2 fromFirst{0};                                      // player, whose guns it aims, to the one that is steered
    Vec2 wantedPlace{0};
    Vec2 steeredPlace{0};                                   // on the way there
    std::optional<Advice> advice;                           // of the last look; its aircraft may have gone since
    std::vector<Advice::Danger> dangers;
    std::vector<Vec2> targets;                              // where shots of now would meet them
    // Where each unit's colliders were at the last look, by their number: a new one may have an old one's address.
    std::map<std::pair<const ColliderHandler*, std::size_t>, Vec2> seen;
};

} // namespace Vask
