#pragma once

#include "core/types/ComponentTypes.h"

#include <string>
#include <vector>

namespace engine { class Text; }

namespace Vask {

/// Short messages in the middle of the battle, one after the other.
class CountdownMessage : public Component {
public:
    Ref<engine::Text> countdownText;

    /// Seconds for each, and between two. They take the place of those that are shown.
    void StartCountdown(std::vector<std::string> stringsToShow, float displayDuration, float pauseDuration);
    void HideCountdown();

    void OnCreate() override;

private:
    Routine ShowAll(std::vector<std::string> messages, float displayDuration, float pauseDuration);
};

} // namespace Vask
