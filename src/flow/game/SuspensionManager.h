#pragma once

#include "core/Singleton.h"
#include "engine/base/BlockCount.h"

namespace Vask {

/// Pauses the game while its window has no focus, or while the system of a console asks for a pause. If the game cannot be paused
/// at once, this happens as soon as possible. A level stays paused afterwards, until the player closes the pause menu.
class SuspensionManager : public Singleton<SuspensionManager> {
public:
    void SuspendGame();
    void ResumeGame();
    /// Called with true when a console's system asks for a pause, and with false when the game may go on. For the window's focus,
    /// OnFocus calls the two methods above.
    void PauseGame(bool pause);

    void OnCreate() override;
    void OnFocus(bool hasFocus) override;
    void Tick() override;

private:
    bool IsUnseen() const { return m_IsSuspended || m_IsConstrained; }
    void HoldMenu();
    void LetGo();

    engine::Block menuInput;
    bool m_IsSuspended = false;
    bool m_IsConstrained = false;
};

} // namespace Vask
