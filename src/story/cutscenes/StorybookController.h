#pragma once

#include "core/types/ComponentTypes.h"

#include <string>

namespace Vask {

/// Turns the pages of a storybook.
class StorybookController : public Component {
public:
    bool storyBookIsPaused = false;

    void PauseStoryBook(bool pause);
    /// Opens the book of this resource.
    void InitializeStorybook(const std::string& storybookPath) { storybook = storybookPath; }

private:
    std::string storybook;
};

} // namespace Vask
