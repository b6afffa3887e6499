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

/// Plays as a person does, with three fingers on the screen and nothing else. The first steers to where no shot and no enemy
/// will be, and from where shots hit the next target. The second holds the trigger, and the third taps skills and dashes. Advice
/// tells the pilot what missions, bosses and the like ask of it.
///
/// With the aim TOUR the pilot cannot die, and loses only where a boss's time runs out; with LOSE it never steers. Without a
/// window it quits the program when the level is won or lost. The exit code is 0 if the pilot has reached its aim. LOSE is also
/// reached if the mission fails in a level that is won.
class TestPilot : public Component {
public:
    PilotAim aim = PilotAim::WIN;
    int reactionFrames = 4;                         // from one look around to the next: people take 12 to 24
    InputStyles steering = InputStyles::NONE;       // NONE: as the player has chosen in the game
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
    /// Returns the skill button or dash button that is worth a tap now, or null.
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
    // The offset from the first of the other players to the one whom the finger steers, or 0 if there are no others. The finger
    // mostly steers the last player, who flies behind. So the pilot aims with the guns of the first of the others, usually
    // player 1 at the head of the squad.
    Vec2 fromFirst{0};
    Vec2 wantedPlace{0};
    Vec2 steeredPlace{0};                                   // where it steers now, on the way to wantedPlace
    std::optional<Advice> advice;                           // from the last look; its aircraft may be gone by now
    std::vector<Advice::Danger> dangers;
    std::vector<Vec2> targets;                              // where shots that are fired now would meet them
    // Where each collider was at the last look. The key is its handler and its index there, and not its address, because a new
    // collider may get the address of an old one.
    std::map<std::pair<const ColliderHandler*, std::size_t>, Vec2> seen;
};

} // namespace Vask
