#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// The part of InitializableBehaviour that does not depend on `Param`. Managers derive from InitializableBehaviour, but the
/// macro FIELDS in their source file names this class as the base.
class InitializableBehaviourBase : public Component {
public:
    bool IsInitialized() const { return isInitialized; }
    void SetInitialized() { isInitialized = true; }

protected:
    /// Runs the whole routine at once, without waiting.
    static void RunSync(Routine routine);
    /// Runs one step of the routine in each frame, whatever it waits for.
    static Routine RunAsync(Routine routine);

private:
    bool isInitialized = false;
};

/// Base of the managers that are set up once while a level loads, over several frames. Derived classes do the set-up in
/// InitializeInternalAsync. `Param` is what they need for it, such as the level: `InitializableBehaviour<Ref<LevelData>>`.
template<class... Param>
class InitializableBehaviour : public InitializableBehaviourBase {
public:
    /// Does the whole set-up at once.
    void Initialize(Param... param) {
        if (!IsInitialized()) RunSync(InitializeOnce(param...));
    }
    /// For `co_await`: does the set-up over several frames, unless it is done when this routine begins.
    Routine InitializeAsync(Param... param) {
        if (!IsInitialized()) co_await InitializeOnce(param...);
    }
    /// Starts the set-up in the background. Returns null if it is done already.
    RoutineHandle InitializeCoroutine(Param... param) {
        return IsInitialized() ? nullptr : Start(RunAsync(InitializeOnce(param...)));
    }

protected:
    virtual Routine InitializeInternalAsync(Param... param) = 0;

private:
    Routine InitializeOnce(Param... param) {
        co_await InitializeInternalAsync(param...);
        SetInitialized();
    }
};

} // namespace Vask
