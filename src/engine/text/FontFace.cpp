#include "engine/text/FontFace.h"

#include <algorithm>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H

namespace engine {

namespace {

constexpr int ManyGlyphs = 10000;     // only fonts with Han signs have so many
constexpr float Thickening = 0.03f;   // ems
constexpr FT_Fixed Leaning = 0x3800; // the tangent of 12 degrees, in 1/65536

struct Library {
    FT_Library library = nullptr;
    FT_Stroker stroker = nullptr;

    Library() {
        if (FT_Init_FreeType(&library) == 0) FT_Stroker_New(library, &stroker);
    }
};

// Returns the font library. It is never closed, because faces may outlive every other static object.
Library& TheLibrary() {
    static Library& library = *new Library;
    return library;
}

std::uint16_t NextNumber() {
    static std::uint16_t last = 0;
    return ++last;
}

/// Returns an image without pixels yet, just large enough for an outline.
GlyphImage FrameOf(const FT_Outline& outline) {
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    GlyphImage image;
    image.left = static_cast<int>(box.xMin >> 6);
    image.top = static_cast<int>((box.yMax + 63) >> 6);
    image.width = static_cast<int>((box.xMax + 63) >> 6) - image.left;
    image.height = image.top - static_cast<int>(box.yMin >> 6);
    return image;
}

/// Draws the outline into the image, and keeps what the image shows already.
void Fill(GlyphImage& image, FT_Outline& outline) {
    std::vector<std::uint8_t> pixels(image.width * image.height);
    FT_Bitmap bitmap = {};
    bitmap.width = image.width;
    bitmap.rows = image.height;
    bitmap.pitch = image.width;
    bitmap.buffer = pixels.data();
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    bitmap.num_grays = 256;
    FT_Outline_Translate(&outline, -image.left * 64, (image.height - image.top) * 64);
    FT_Outline_Get_Bitmap(TheLibrary().library, &outline, &bitmap);
    FT_Outline_Translate(&outline, image.left * 64, (image.top - image.height) * 64);
    if (image.pixels.empty()) image.pixels = std::move(pixels);
    else std::transform(pixels.begin(), pixels.end(), image.pixels.begin(), image.pixels.begin(),
                        [](std::uint8_t a, std::uint8_t b) { return std::max(a, b); });
}

GlyphImage DrawWithRim(FT_Outline& outline, int rim) {
    FT_Stroker stroker = TheLibrary().stroker;
    FT_Stroker_Set(stroker, rim * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_UInt points = 0, contours = 0;
    if (FT_Stroker_ParseOutline(stroker, &outline, false)) return {};
    if (FT_Stroker_GetCounts(stroker, &points, &contours)) return {};
    FT_Outline stroke;
    if (FT_Outline_New(TheLibrary().library, points, contours, &stroke)) return {};
    stroke.n_points = 0;
    stroke.n_contours = 0;
    FT_Stroker_Export(stroker, &stroke);
    GlyphImage image = FrameOf(stroke);
    Fill(image, stroke);
    Fill(image, outline);
    FT_Outline_Done(TheLibrary().library, &stroke);
    return image;
}

} // namespace

FontFace::FontFace(const std::string& file, int index, bool thickenIt, bool leanIt)
    : number(NextNumber()), thicken(thickenIt), lean(leanIt) {
    if (FT_New_Face(TheLibrary().library, file.c_str(), index, &face)) face = nullptr;
    if (!face) return;
    em = static_cast<float>(std::max<int>(face->units_per_EM, 1));
    MeasureLine();
}

FontFace::~FontFace() {
    if (face) FT_Done_Face(face);
}

/// Sets `ascent` and `descent` so that capitals stand in the middle of a line, and captions in the middle of their buttons. Fonts
/// differ wildly in the height that they ask for, so lines are kept between 1 and 1.25 ems.
void FontFace::MeasureLine() {
    const float height = std::clamp((face->ascender - face->descender) / em, 1.0f, 1.25f);
    ascent = (height + CapitalHeight()) / 2;
    descent = height - ascent;
}

float FontFace::CapitalHeight() const {
    const auto* table = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
    const float height = table && table->version != 0xFFFF && table->version >= 2 ? table->sCapHeight / em : 0;
    return height > 0.3f && height < 1 ? height : 0.7f;
}

std::uint32_t FontFace::GlyphOf(char32_t character) const { return face ? FT_Get_Char_Index(face, character) : 0; }

float FontFace::Advance(std::uint32_t glyph) const {
    FT_Fixed advance = 0;
    if (!face || FT_Get_Advance(face, glyph, FT_LOAD_NO_SCALE, &advance)) return 0;
    return advance / em + (thicken && advance ? Thickening : 0);
}

float FontFace::Kerning(std::uint32_t left, std::uint32_t right) const {
    FT_Vector kerning = {};
    if (!face || !FT_HAS_KERNING(face) || FT_Get_Kerning(face, left, right, FT_KERNING_UNSCALED, &kerning)) return 0;
    return kerning.x / em;
}

void FontFace::Shape(FT_Outline& outline, const GlyphLook& look) const {
    if (thicken) FT_Outline_Embolden(&outline, static_cast<FT_Pos>(Thickening * look.size * 64));
    if (lean) {
        const FT_Matrix matrix = {0x10000, Leaning, 0, 0x10000};
        FT_Outline_Transform(&outline, &matrix);
    }
    FT_Outline_Translate(&outline, look.shift * 16, 0);
}

GlyphImage FontFace::Draw(std::uint32_t glyph, const GlyphLook& look) {
    if (!face || look.size <= 0) return {};
    FT_Set_Pixel_Sizes(face, 0, look.size);
    // Light hinting sharpens the horizontal edges and leaves all widths as they were measured. The automatic kind does
    // it best for Latin letters; Han signs gain nothing and would take five times as long.
    const int hinting = face->num_glyphs < ManyGlyphs ? FT_LOAD_FORCE_AUTOHINT : FT_LOAD_DEFAULT;
    if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP | hinting)) return {};
    FT_Outline& outline = face->glyph->outline;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || outline.n_points == 0) return {};
    Shape(outline, look);
    if (look.rim > 0) return DrawWithRim(outline, look.rim);
    GlyphImage image = FrameOf(outline);
    Fill(image, outline);
    return image;
}

} // namespace engine
