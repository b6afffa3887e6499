/*
 * Turns a string and its style into textured quads. Set copies the public fields into a TextStyle
 * and hands it to the one TextLayout; measuring and drawing both go through it, so changed fields
 * take effect at the next call without any notice. Build then places the layout's glyphs in the
 * rectangle and adds letters and rims to separate sets of quads.
 */
#include "engine/ui/Text.h"

#include "engine/object/Fields.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/Letters.h"
#include "engine/ui/RectTransform.h"

namespace engine {

FIELDS(Text, Graphic, text, font, fontSize, alignment, horizontalOverflow, verticalOverflow, lineSpacing, richText, bestFit,
       minSize, maxSize)

Text::Text() : layout(new TextLayout) {}
Text::~Text() = default;

TextLayout& Text::Set(float scale) const {
    const RectTransform& rectangle = Rectangle();
    // The font is looked up again only when its name differs from the one last used, because this
    // runs for every measurement and every build.
    if (!face || faceName != font) {
        face = &Font::Find(font);
        faceName = font;
    }
    TextStyle style;
    style.font = face;
    style.size = fontSize;
    style.alignment = alignment;
    style.horizontalOverflow = horizontalOverflow;
    style.verticalOverflow = verticalOverflow;
    style.lineSpacing = lineSpacing;
    style.richText = richText;
    style.bestFit = bestFit;
    style.minSize = minSize;
    style.maxSize = maxSize;
    // Each outline that is on overwrites the width, so the last one in the list decides it.
    for (const Ref<GraphicEffect>& effect : rectangle.widgets.effects)
        if (effect && effect->IsOn())
            if (const auto* outline = dynamic_cast<const Outline*>(effect.Get())) style.rim = outline->Width();
    // This changes the layout although the method is const: the pointer is const here, but not
    // what it points to. A reference from Layout() therefore shows the new state after a later
    // call.
    layout->Set(text, style, rectangle.Size(), scale);
    return *layout;
}

const TextLayout& Text::Layout() const {
    // Without a canvas, one unit counts as one pixel.
    const Canvas* canvas = Rectangle().Canvas();
    return Set(canvas ? canvas->ScaleFactor() : 1);
}

float Text::PreferredWidth() const { return Layout().PreferredWidth(); }
float Text::PreferredHeight() const { return PreferredHeight(Rectangle().Width()); }
float Text::PreferredHeight(float width) const { return Layout().PreferredHeight(width); }
int Text::PixelSize() const { return Layout().PixelSize(); }

float Text::Margin() const {
    // One overflowing direction is enough for the large margin, as letters may then lie far
    // outside the rectangle.
    return horizontalOverflow == HorizontalOverflow::Overflow || verticalOverflow == VerticalOverflow::Overflow ? 2000 : fontSize;
}

void Text::Build(GraphicMesh& mesh, const Canvas& canvas, Color tint) const {
    if (text.empty()) return;
    const std::vector<TextGlyph>& glyphs = Set(canvas.ScaleFactor()).Glyphs(Letters::Atlas());
    const Rect area = Rectangle().Area();
    // The layout measures from the upper left corner, while the rectangle's y is its lower edge,
    // hence the added height.
    const Vec2 corner = canvas.SnapToPixel(*object, {area.x, area.y + area.height});
    const auto add = [&](GraphicQuads& quads, const GlyphQuad& quad, Color color) {
        if (quad.page < 0) return;
        // Heights in the atlas are measured from its upper edge, those in textures from the lower one.
        const Rect uv{quad.uvLower.x, 1 - quad.uvLower.y, quad.uvUpper.x - quad.uvLower.x, quad.uvLower.y - quad.uvUpper.y};
        const Vec2 place = corner + quad.lower, size = quad.upper - quad.lower;
        quads.Add(&Letters::Pages(), {place.x, place.y, size.x, size.y}, uv, color, quad.page);
    };
    for (const TextGlyph& glyph : glyphs) {
        const Color color = glyph.ColorIn(tint);
        add(mesh, glyph.letter, color);
        add(mesh.rim, glyph.rim, color);
    }
}

} // namespace engine
