#pragma once

#include "engine/object/Routine.h"

#include <vector>

namespace engine {

/// All routines that were started, in that order.
class Routines {
public:
    static RoutineHandle Start(Component& host, Routine routine);
    /// Ends a routine. Set `endsThoseThatWait` if it was stopped or has failed: then the routines that await it end, too.
    static void End(RunningRoutine& routine, bool endsThoseThatWait);
    static void EndAllOf(Component& host);

    /// Continues the routines whose wait is over. Called once a frame.
    static void Resume();
    static void ResumeAtEndOfFrame();

    static std::size_t Count() { return running.size(); }

private:
    static void Run(RunningRoutine& routine);
    static bool IsDue(RunningRoutine& routine);

    static std::vector<RunningRoutine*> running;
    static bool hasEnded;               // some have ended and must be freed
    static bool awaitedHasEnded;        // one has ended that another waits for
};

} // namespace engine
