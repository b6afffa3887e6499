#pragma once

#include "core/types/ComponentTypes.h"

#include <string>
#include <vector>

namespace engine {
class Sprite;
}

namespace Vask {

/// Pictures of the ten digits and of some more characters, for labels that are read at a glance.
class NumberFontObject : public Component {
public:
    static constexpr int NUMBERS_IN_FONT = 10;

    std::vector<Ref<engine::Sprite>> numberFontSprites;             // 0 to 9, then the special characters
    std::vector<Ref<engine::Sprite>> numberFontOutlineSprites;      // the outline behind each of them
    std::string specialCharacters = "/+-x:%";

    /// The character's place among the pictures, or -1 if it has none.
    int IndexOf(char character) const;
};

} // namespace Vask
