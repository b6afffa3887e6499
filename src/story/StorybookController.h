#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

/// Turns the pages of a storybook.
class StorybookController : public Component {
public:
    bool storyBookIsPaused = false;

    void PauseStoryBook(bool pause);
};

} // namespace Vask
