/*
 * Maps a character to the index of its picture: '7' gives 7 and, with the default special
 * characters, '-' gives 10 + 2 = 12.
 */
#include "hud/labels/NumberFontObject.h"

#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(NumberFontObject, Component, numberFontSprites, numberFontOutlineSprites, specialCharacters)

int NumberFontObject::IndexOf(char character) const {
    const bool isDigit = character >= '0' && character <= '9';
    const std::size_t special = isDigit ? 0 : specialCharacters.find(character);
    if (special == std::string::npos) return -1;
    const int index = isDigit ? character - '0' : NUMBERS_IN_FONT + int(special);
    // The picture list can be shorter than the characters or have empty entries.
    return index < int(numberFontSprites.size()) && numberFontSprites[std::size_t(index)] ? index : -1;
}

} // namespace Vask
