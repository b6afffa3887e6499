#pragma once

#include "engine/text/TextStyle.h"
#include "engine/ui/Graphic.h"

#include <memory>
#include <string>

namespace engine {

class Font;
class TextLayout;

/// Words on a canvas. Lengths are in its units.
class Text : public Graphic {
public:
    Text();
    ~Text() override;

    std::string text;
    std::string font = "Open Sans:semibold";        // a family with or without a style
    float fontSize = 32;
    TextAlignment alignment = TextAlignment::UpperLeft;
    HorizontalOverflow horizontalOverflow = HorizontalOverflow::Wrap;
    VerticalOverflow verticalOverflow = VerticalOverflow::Overflow;
    float lineSpacing = 1;
    bool richText = true;           // <b>, <i>, <size=30>, <color=#RRGGBBAA>
    bool bestFit = false;           // takes a size from minSize to maxSize at which the whole text fits: see TextStyle
    float minSize = 10;
    float maxSize = 40;

    /// The width of the longest line if the text is not wrapped. Like the heights below, it is for `fontSize`, even with bestFit.
    float PreferredWidth() const;
    /// The height of the text, wrapped at the width of its rectangle or at `width`.
    float PreferredHeight() const;
    float PreferredHeight(float width) const;
    Vec2 PreferredSize() const override { return {PreferredWidth(), PreferredHeight()}; }

    /// The font size in pixels of the screen: that of `fontSize`, or the one chosen by bestFit. Divide it by the canvas's
    /// ScaleFactor to get canvas units.
    int PixelSize() const;
    /// Where its lines and letters are now, in canvas units from the upper left corner of its rectangle.
    const TextLayout& Layout() const;

protected:
    void Build(GraphicMesh& mesh, const Canvas& canvas, Color tint) const override;
    float Margin() const override;

private:
    // Brings `layout` up to date. `scale` is in pixels per canvas unit.
    TextLayout& Set(float scale) const;

    std::unique_ptr<TextLayout> layout;
    mutable Font* face = nullptr;
    mutable std::string faceName;
};

} // namespace engine
