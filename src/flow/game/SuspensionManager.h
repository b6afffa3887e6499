#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Holds the game while nobody looks at it. A level stays paused afterwards, until its player goes on.
class SuspensionManager : public Singleton<SuspensionManager> {
public:
    void SuspendGame();
    void ResumeGame();
    /// The system allows the game to run only with restrictions, or freely again. While restricted, no level or
    /// storybook gets out of its pause.
    void PauseGame(bool pause);

    void OnFocus(bool hasFocus) override;
    void Tick() override;

private:
    bool m_IsConstrained = false;
};

} // namespace Vask
