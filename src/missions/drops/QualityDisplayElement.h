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
    Vec3 elementScreenPos{0};                           // of medals

    // Of a blueprint: two attributes and the ability, each a name and what it comes to, and by how much the two have risen.
    std::vector<std::string> attributeStrings;
    std::array<float, 2> attributeGains{};

    /// All but medals hold the game up.
    bool IsCard() const { return elementDropType != DropType::MEDAL && elementDropType != DropType::BIG_MEDAL; }
};

} // namespace Vask
