#pragma once

#include "core/Singleton.h"
#include "core/types/EngineTypes.h"

namespace engine { class CanvasGroup; }

namespace Vask {

/// Asks whether to return to the splash after another user has signed in on a console. Nothing opens it on this
/// platform, but other screens still check whether it is open.
class ReengagementScreen : public Singleton<ReengagementScreen> {
public:
    enum class State : std::int32_t { CLOSED, OPEN };
    State OpenState = State::CLOSED;

    static bool IsOpen();
    static bool UserChanged();
    static void ResetUserChange();

    /// Would open the screen on a console; does nothing here.
    void ShowAndCheck() {}
    void Close();

    void OnCreate() override;
    void Tick() override;

private:
    Ref<engine::CanvasGroup> m_CanvasGroup;     // on the same object
    bool m_AskForSplash = false;
    bool m_UserChanged = false;
};

} // namespace Vask
