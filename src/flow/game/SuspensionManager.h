#pragma once

#include "core/Singleton.h"
#include "engine/base/BlockCount.h"

namespace Vask {

/// Holds the game for as long as nobody looks at it: at once where that is possible, else as soon as it is. A level stays
/// paused afterwards, until its player goes on.
class SuspensionManager : public Singleton<SuspensionManager> {
public:
    void SuspendGame();
    void ResumeGame();
    /// The system allows the game to run only with restrictions, or freely again.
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
