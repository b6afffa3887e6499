#pragma once

#include "core/types/EngineTypes.h"
#include "core/types/MissionTypes.h"

#include <array>
#include <string>
#include <vector>

namespace engine {
class Sprite;
}

namespace Vask {

/// What players are shown about one thing that they got from a crate.
struct QualityDisplayElement {
    std::string elementLabel, elementDescription;       // keys of translated texts, or the texts themselves
    Ref<engine::Sprite> elementSprite;
    std::string elementAmountLabel;
    DropQuality elementQuality = DropQuality::COMMON;
    DropType elementDropType = DropType::NONE;
    Vec3 elementScreenPos{0};                           // where medals pop up

    // For an aircraft's blueprint. The strings are name and value of one attribute, name and value of another, and then name and
    // description of the aircraft's ability. The gains tell how much the two attributes have risen.
    std::vector<std::string> attributeStrings;
    std::array<float, 2> attributeGains{};

    /// Whether the thing is shown on a card, which stops the game meanwhile. Medals only pop up.
    bool IsCard() const { return elementDropType != DropType::MEDAL && elementDropType != DropType::BIG_MEDAL; }
};

} // namespace Vask
