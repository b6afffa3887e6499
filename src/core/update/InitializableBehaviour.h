#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Base of the managers whose set-up takes several frames and happens once, in the order that the level controller gives.
/// A class says how with InitializeInternalAsync; its FIELDS name this as the base.
class InitializableBehaviourBase : public Component {
public:
    bool IsInitialized() const { return isInitialized; }
    void SetInitialized() { isInitialized = true; }

protected:
    /// At once, whatever it would wait for.
    static void RunSync(Routine routine);
    /// One step a frame, whatever it would wait for.
    static Routine RunAsync(Routine routine);

private:
    bool isInitialized = false;
};

/// `InitializableBehaviour<>`, or with what the set-up needs to know: `InitializableBehaviour<LevelData*>`.
template<class... Param>
class InitializableBehaviour : public InitializableBehaviourBase {
public:
    /// Returns when all is done.
    void Initialize(Param... param) {
        if (!IsInitialized()) RunSync(InitializeOnce(param...));
    }
    /// For those who wait for it. Whether it is needed shows when it runs.
    Routine InitializeAsync(Param... param) {
        if (!IsInitialized()) co_await InitializeOnce(param...);
    }
    /// Beside everything else; none when it is done already.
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
