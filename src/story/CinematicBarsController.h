#pragma once

#include "core/ComponentTypes.h"
#include "story/StoryTypes.h"

namespace Vask {

/// The black bars above and below a scene of the story.
class CinematicBarsController : public Component {
public:
    CinematicBarState currentBarState = CinematicBarState::INACTIVE;

    void InitializeController() { currentBarState = CinematicBarState::INACTIVE; }
    void ShowBars(bool /*skippingAllowed*/) { currentBarState = CinematicBarState::SHOWN; }
    /// Whether they move, or hide all of the battle.
    bool CurrentlyCovering() const;
};

} // namespace Vask
