#pragma once

#include "core/Singleton.h"
#include "core/types/StoryTypes.h"
#include "engine/object/Event.h"

namespace Vask {

/// Lets the player skip the story. So far nobody can: whoever asks is told that no skip is running.
class SkipHandler : public Singleton<SkipHandler> {
public:
    SkippingState currentSkippingState = SkippingState::OFF;
    bool m_SkippingStarted = false;         // the timeline and the dialogues do not wait
    bool m_skippingAllowed = false;         // now
    bool m_ShowSkippingText = false;        // the player is asked
    engine::Event<> OnResetSkipping;        // a skip has ended; what it held begins anew

    void Initialize() {}

    /// With `andScreenCovered` only while the player does not see what is skipped.
    bool IsSkippingActive(bool andScreenCovered = false) const;

    void StartSkipping(bool /*useCinematicBars*/) {}
    void EndSkipping() {}
};

} // namespace Vask
