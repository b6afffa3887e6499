#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class FontFace;

/// The glyph of a character, and the face that has it.
struct FontGlyph {
    FontFace* face = nullptr;
    std::uint32_t glyph = 0;
    float advance = 0; // ems
};

/// The font of a text: a family with its bold and slanted faces. Characters that it lacks come from the other fonts of the
/// machine, so that names in any script can be read.
class Font {
public:
    /// Finds a font by its family, with or without a style: "Open Sans", "Open Sans:semibold". A font that is missing is
    /// reported once, and the most similar one takes its place. Fonts live as long as the program.
    static Font& Find(std::string_view name);
    ~Font();

    const std::string name;

    const FontGlyph& Glyph(char32_t character, bool bold = false, bool italic = false);

    // Room of a line above and below its base line, in ems.
    float Ascent();
    float Descent();

private:
    class Faces;

    explicit Font(std::string_view name);
    Faces& Styled(bool bold, bool italic);

    std::unique_ptr<Faces> faces[4]; // plain, bold, italic, both
};

} // namespace engine
