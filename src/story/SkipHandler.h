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
    bool IsSkippingActive() const { return m_SkippingStarted; }
};

} // namespace Vask
