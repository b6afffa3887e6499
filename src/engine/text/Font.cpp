/*
 * Finds the glyph for a character in a named font through fontconfig, and turns to other fonts on
 * the machine when the first lacks it. Font::Find keeps one Font for each name, a Font makes a
 * Faces object for each style when it is first asked for, and Faces looks through its sorted list
 * and remembers the answers. Opened faces are shared by all fonts through OpenFace, so pointers to
 * them stay valid while the program runs.
 */
#include "engine/text/Font.h"

#include "engine/base/Log.h"
#include "engine/text/FontFace.h"

#include <algorithm>
#include <array>
#include <map>
#include <tuple>
#include <unordered_map>

#include <fontconfig/fontconfig.h>

namespace engine {

namespace {

// The first font to search for characters that a text's own font lacks, because most fonts have no Japanese.
constexpr const char* SecondFamily = "Noto Sans CJK JP";

// The text belongs to the pattern, so it must be used or copied before the pattern is destroyed.
// Null for an index past the last value ends the loop in HasFamily.
const char* TextOf(FcPattern* pattern, const char* field, int at = 0) {
    FcChar8* text = nullptr;
    if (FcPatternGetString(pattern, field, at, &text) != FcResultMatch) return nullptr;
    return reinterpret_cast<const char*>(text);
}

int NumberOf(FcPattern* pattern, const char* field, int otherwise) {
    int number = otherwise;
    FcPatternGetInteger(pattern, field, 0, &number);
    return number;
}

bool HasFamily(FcPattern* pattern, std::string_view family) {
    const std::string wanted(family);
    for (int i = 0; const char* name = TextOf(pattern, FC_FAMILY, i); i++)
        if (FcStrCmpIgnoreCase(reinterpret_cast<const FcChar8*>(name),
                               reinterpret_cast<const FcChar8*>(wanted.c_str())) == 0) return true;
    return false;
}

FcPattern* PatternOf(const std::string& name, bool bold, bool italic) {
    FcPattern* pattern = FcNameParse(reinterpret_cast<const FcChar8*>(name.c_str()));
    if (!pattern) pattern = FcPatternCreate();
    if (bold) {
        // A name that already asks for more than bold keeps its weight. The old value is deleted
        // first, because adding would only append a second one, which NumberOf does not read.
        const int weight = std::max(NumberOf(pattern, FC_WEIGHT, 0), FC_WEIGHT_BOLD);
        FcPatternDel(pattern, FC_WEIGHT);
        FcPatternAddInteger(pattern, FC_WEIGHT, weight);
    }
    if (italic) {
        FcPatternDel(pattern, FC_SLANT);
        FcPatternAddInteger(pattern, FC_SLANT, FC_SLANT_ITALIC);
    }
    // Added behind the families from the name, so that it ranks after them.
    FcPatternAddString(pattern, FC_FAMILY, reinterpret_cast<const FcChar8*>(SecondFamily));
    FcPatternAddBool(pattern, FC_SCALABLE, FcTrue);
    FcConfigSubstitute(nullptr, pattern, FcMatchPattern);
    FcDefaultSubstitute(pattern);
    return pattern;
}

/// Returns a face, and opens it at the first call. Faces stay open, because fonts share them and texts keep pointers to them.
FontFace& OpenFace(FcPattern* pattern, bool thicken, bool lean) {
    static auto& faces = *new std::map<std::tuple<std::string, int, bool, bool>, FontFace>;
    const char* file = TextOf(pattern, FC_FILE);
    const std::tuple key(std::string(file ? file : ""), NumberOf(pattern, FC_INDEX, 0), thicken, lean);
    // Makes the FontFace only if the key is new. Adding to a map does not move its elements, so
    // earlier references stay good.
    return faces.try_emplace(key, std::get<0>(key), std::get<1>(key), thicken, lean).first->second;
}

} // namespace

/// One style of a font: the faces on the machine, the most similar first, without those that add no characters. Only those that
/// are needed get opened.
class Font::Faces {
public:
    Faces(const std::string& name, bool bold, bool italic) {
        FcPattern* pattern = PatternOf(name, bold, italic);
        weight = NumberOf(pattern, FC_WEIGHT, FC_WEIGHT_REGULAR);
        slant = NumberOf(pattern, FC_SLANT, FC_SLANT_ROMAN);
        FcResult result;
        found = FcFontSort(nullptr, pattern, FcTrue, nullptr, &result);
        FcPatternDestroy(pattern);
        if (Count() > 0) first = &Open(0);
    }
    ~Faces() {
        if (found) FcFontSetDestroy(found);
    }

    int Count() const { return found ? found->nfont : 0; }
    bool StartsWith(std::string_view family) const { return Count() > 0 && HasFamily(found->fonts[0], family); }

    const FontGlyph& Glyph(char32_t character) {
        FontGlyph* glyph = character < common.size() ? &common[character] : &others[character];
        if (!glyph->face) *glyph = Search(character);
        return *glyph;
    }

    const FontFace* First() const { return first; }

private:
    /// Opens a face, and thickens or slants it if the style is bold or slanted and the face is not.
    FontFace& Open(int at) {
        FcPattern* pattern = found->fonts[at];
        // Demibold counts as bold enough: for a bold style, a medium face is thickened and a
        // demibold one is not.
        const bool isThin = NumberOf(pattern, FC_WEIGHT, FC_WEIGHT_REGULAR) < FC_WEIGHT_DEMIBOLD;
        const bool isUpright = NumberOf(pattern, FC_SLANT, FC_SLANT_ROMAN) == FC_SLANT_ROMAN;
        return OpenFace(pattern, weight >= FC_WEIGHT_BOLD && isThin, slant != FC_SLANT_ROMAN && isUpright);
    }

    FontGlyph Search(char32_t character) {
        // The character set is asked first, so that a face is opened only if it claims to have the
        // character; if it then has no glyph for it, the search goes on. When no face has one, the
        // first face gives its glyph 0, which fonts keep for missing characters.
        for (int i = 0; i < Count(); i++) {
            FcCharSet* characters = nullptr;
            FcPatternGetCharSet(found->fonts[i], FC_CHARSET, 0, &characters);
            if (!characters || !FcCharSetHasChar(characters, character)) continue;
            FontFace& face = Open(i);
            if (const std::uint32_t glyph = face.GlyphOf(character)) return {&face, glyph, face.Advance(glyph)};
        }
        return first ? FontGlyph{first, 0, first->Advance(0)} : FontGlyph();
    }

    FcFontSet* found = nullptr;
    int weight, slant;
    FontFace* first = nullptr;
    std::array<FontGlyph, 0x180> common; // the Latin letters
    std::unordered_map<char32_t, FontGlyph> others;
};

Font& Font::Find(std::string_view name) {
    static auto& fonts = *new std::map<std::string, std::unique_ptr<Font>, std::less<>>;
    auto place = fonts.find(name);
    if (place == fonts.end()) place = fonts.emplace(name, std::unique_ptr<Font>(new Font(name))).first;
    return *place->second;
}

Font::Font(std::string_view fontName) : name(fontName) {
    // A name may carry properties after a colon: of "Serif:bold" only "Serif" is compared.
    const std::string_view family = fontName.substr(0, fontName.find(':'));
    // Made right away, so that a missing font is reported once for each name, when Find first
    // meets it.
    const Faces& plain = Styled(false, false);
    if (plain.Count() == 0) LogError("This machine has no fonts: texts stay invisible");
    else if (!plain.StartsWith(family)) LogWarning("Font is missing, a similar one is used: " + name);
}

// Stands here because deleting a Faces needs its full definition.
Font::~Font() = default;

Font::Faces& Font::Styled(bool bold, bool italic) {
    // Plain is 0, bold 1, italic 2 and both 3.
    std::unique_ptr<Faces>& style = faces[bold + 2 * italic];
    if (!style) style = std::make_unique<Faces>(name, bold, italic);
    return *style;
}

const FontGlyph& Font::Glyph(char32_t character, bool bold, bool italic) {
    return Styled(bold, italic).Glyph(character);
}

float Font::Ascent() {
    const FontFace* face = Styled(false, false).First();
    return face ? face->ascent : 0.95f;
}

float Font::Descent() {
    const FontFace* face = Styled(false, false).First();
    return face ? face->descent : 0.25f;
}

} // namespace engine
