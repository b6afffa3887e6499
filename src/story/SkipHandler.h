#pragma once

#include "core/Singleton.h"
#include "engine/object/Event.h"

namespace Vask {

/// Lets the player skip the story.
class SkipHandler : public Singleton<SkipHandler> {
public:
    bool m_SkippingStarted = false;
    engine::Event<> OnResetSkipping;        // a skip has ended; what it held begins anew

    void Initialize() {}
    /// Perhaps only when the player does not see what is skipped.
    bool IsSkippingActive(bool andScreenCovered = false) const;
};

} // namespace Vask
