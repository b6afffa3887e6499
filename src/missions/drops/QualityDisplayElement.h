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

/// Something that a crate has given, as it is announced.
struct QualityDisplayElement {
    std::string elementLabel, elementDescription;       // keys or texts
    Ref<engine::Sprite> elementSprite;
    std::string elementAmountLabel;
    DropQuality elementQuality = DropQuality::COMMON;
    DropType elementDropType = DropType::NONE;
    Vec3 elementScreenPos{0};                           // where medals pop up

    // For a blueprint: names and values of two attributes, name and description of the ability; how much the former have risen.
    std::vector<std::string> attributeStrings;
    std::array<float, 2> attributeGains{};

    /// All but medals are shown as cards, which hold the game up.
    bool IsCard() const { return elementDropType != DropType::MEDAL && elementDropType != DropType::BIG_MEDAL; }
};

} // namespace Vask
