#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Lets the player skip the story.
class SkipHandler : public Singleton<SkipHandler> {
public:
    bool m_SkippingStarted = false;

    void Initialize() {}
    /// Perhaps only when the player does not see what is skipped.
    bool IsSkippingActive(bool andScreenCovered = false) const;
};

} // namespace Vask
