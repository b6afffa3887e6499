#pragma once

#include "engine/object/Routine.h"

#include <vector>

namespace engine {

/// All routines that were started, in that order.
class Routines {
public:
    static RoutineHandle Start(Component& host, Routine routine);
    /// `endsThoseThatWait`: it was stopped or has failed, so whoever waits for it would wait for nothing.
    static void End(RunningRoutine& routine, bool endsThoseThatWait);
    static void EndAllOf(Component& host);

    /// Once a frame.
    static void Resume();
    static void ResumeAtEndOfFrame();

    static std::size_t Count() { return running.size(); }

private:
    static void Run(RunningRoutine& routine);
    static bool IsDue(RunningRoutine& routine);

    static std::vector<RunningRoutine*> running;
    static bool hasEnded;               // some of them, and wait to be freed
    static bool awaitedHasEnded;
};

} // namespace engine
