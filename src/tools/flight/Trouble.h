#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Random.h"
#include "engine/object/Enum.h"
#include "tools/flight/FreedomWatch.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Vask {

class TestPilot;
class Wingman;

/// Kinds of trouble. In FOCUS, the program's window loses the input for a while. LOSS is a death when the players have no life
/// left. FINGER rests a finger on the screen. PAD connects a pad with a button held down, and disconnects it before the button is
/// released.
ENUM(TroubleKind, PAUSE, FOCUS, DEATH, LOSS, SKIP, RESTART, FINGER, PAD, LANGUAGE)

/// Bad luck for the test pilot: pauses, deaths and the like at any frame, and most of all when something else is happening.
/// The same seed brings the same trouble. Each one is logged, and the report lists them all as `--trouble` takes them,
/// so that a flight can be made to happen again, or with fewer of them.
///
/// It is an error when a pause does not end, when a unit never regains the ability to fire, steer or be hurt (see FreedomWatch),
/// or when the game is over although players still fly.
class Trouble : public Component {
public:
    struct Event {
        std::int64_t frame = 0;
        TroubleKind kind = TroubleKind::PAUSE;
        /// PAUSE, FOCUS: how many frames the trouble lasts. FINGER, PAD: a sixth of that. DEATH, LOSS: the number of the pilot.
        /// LANGUAGE: the number of the language. SKIP and RESTART ignore it.
        int number = 0;
    };

    struct Plan {
        std::optional<std::uint64_t> seed;
        std::vector<Event> events;

        /// Reads a seed, or a list like 1200:PAUSE:35,1350:DEATH:2. Returns false if the text is neither.
        bool Read(std::string_view text);
    };

    Ref<TestPilot> pilot;
    Plan plan;

    void OnCreate() override;
    void OnFirstTick() override;
    void LateTick() override;

private:
    // ---- choosing and starting events
    void Expect(int soonest, int latest);
    void WatchState();
    Event Draw();
    void Begin(const Event& event);

    // ---- carrying events out
    static Wingman* FindVictim(int number);
    static void Kill(Wingman& victim, bool isLast);
    void LookAtDefeat();
    void LookAtPause();
    void AnswerRestart();
    void TapOn();
    void LetGo();
    void Tap(Vec2 pixel);
    void PressPause();

    engine::Random chance{1};
    int calm = 1;                               // 1 to 8: at 8 trouble is rarest
    std::vector<Event> happened;

    std::int64_t nextFrame = 0;                 // in which the next event is chosen
    std::int64_t resumeFrame = 0;               // in which the pause shall end
    std::int64_t pausedSince = 0;
    std::int64_t skipsUntil = -1;               // the frame until which the screen is tapped, to skip a cutscene
    // The frames in which a tap, a resting finger, a pad and a lost focus end; -1 while there is none.
    std::int64_t tapUntil = -1, fingerUntil = -1, padUntil = -1, focusUntil = -1;
    bool hasLost = false;
    bool isRestarting = false;
    int restarts = 0;
    bool escapeIsDown = false;
    std::string lastState;
    FreedomWatch watch;
};

} // namespace Vask
