#pragma once

#include "engine/object/Component.h"

namespace Vask {

/// Turns the pages of a storybook.
class StorybookController : public engine::Component {
public:
    bool storyBookIsPaused = false;

    void PauseStoryBook(bool pause);
};

} // namespace Vask
