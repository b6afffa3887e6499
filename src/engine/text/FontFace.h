#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct FT_FaceRec_;
struct FT_Outline_;

namespace engine {

/// How a glyph is wanted on screen.
struct GlyphLook {
    int size = 0;  // pixels an em
    int shift = 0; // to the right, in quarters of a pixel
    int rim = 0;   // how far a rim grows around the letter, in quarters of a pixel
};

/// The picture of a glyph: how much of each pixel it covers, row by row from the top.
struct GlyphImage {
    int left = 0, top = 0; // upper left corner, in pixels from the pen on the base line; up is positive
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
};

/// A face of a font file. All measures are in ems, so that a text is measured once for all sizes.
class FontFace {
public:
    /// `thicken` and `lean` are for faces without a bold or slanted form of their own. `index` is the face's number in the file.
    FontFace(const std::string& file, int index, bool thicken, bool lean);
    ~FontFace();
    FontFace(const FontFace&) = delete;
    FontFace& operator=(const FontFace&) = delete;

    bool IsOpen() const { return face; }
    std::uint32_t GlyphOf(char32_t character) const; // 0 when it has none
    float Advance(std::uint32_t glyph) const;
    float Kerning(std::uint32_t left, std::uint32_t right) const;
    GlyphImage Draw(std::uint32_t glyph, const GlyphLook& look);

    const std::uint16_t number; // tells faces apart
    float ascent = 0.95f;       // height of a line above its base line
    float descent = 0.25f;      // and below it

private:
    void MeasureLine();
    float CapitalHeight() const;
    void Shape(FT_Outline_& outline, const GlyphLook& look) const;

    FT_FaceRec_* face = nullptr;
    float em = 1; // in units of the file
    bool thicken, lean;
};

} // namespace engine
