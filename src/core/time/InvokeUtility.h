#pragma once

#include "core/Singleton.h"
#include "engine/object/Callback.h"

namespace Vask {

/// Calls functions after a delay.
class InvokeUtility : public Singleton<InvokeUtility> {
public:
    using Action = engine::Callback<void()>;

    void Invoke(float seconds, Action action, bool timeScaleIndependent);
    /// Calls the action in the next frame.
    void InvokeOneFrame(Action action);

private:
    Routine CallAfter(engine::Wait wait, Action action);
};

} // namespace Vask
