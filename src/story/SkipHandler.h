#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Lets the player skip the story.
class SkipHandler : public Singleton<SkipHandler> {
public:
    bool m_SkippingStarted = false;

    void Initialize() {}
    bool IsSkippingActive() const { return m_SkippingStarted; }
};

} // namespace Vask
