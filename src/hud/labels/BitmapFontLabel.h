#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Image;
class Template;
}

namespace Vask {

class NumberFontObject;

ENUM(StringAlignment, LEFT, CENTER, RIGHT)

/// A short text of pictures, one for each character: scores, counters, times. `labelAlignment` says which part of the text
/// is at the label's own place. A text that would be too wide shrinks. Characters that the font lacks take no room.
class BitmapFontLabel : public Component {
public:
    static constexpr float SPACE_WIDTH = 5;             // half the width of a space, at size 1

    Ref<engine::Template> numberFontPrefab;
    std::string label;                                  // what it shows; change it with SetLabel
    StringAlignment labelAlignment = StringAlignment::LEFT;
    float labelSize = 1;
    float maxWidth = 5;                                 // canvas units
    bool useOutline = true;
    Color labelColor, outlineColor;

    /// Shows `label`. Only the first call does anything.
    void Initialize();
    void OnCreate() override { Initialize(); }

    /// Changes the text. With `updateOnly` its size and place stay the same, so that a number that counts up does not jitter.
    void SetLabel(std::string_view labelString, bool updateOnly = false);
    /// Shows changes of alignment, size, width, outline and colours.
    void UpdateUI();

    // ---- colours of what is shown. With `updateLabelColors` later texts have them too.
    void ChangeLabelColors(Color newBackgroundColor, Color newOutlineColor, bool updateLabelColors);
    void ChangeLabelBackgroundColors(Color newBackgroundColor, bool updateLabelColor);
    /// Colours only this character; with `onlyFirstChars` only where the text begins with it, like the zeros of 00042.
    void ChangeCharColors(Color newBackgroundColor, Color newOutlineColor, char charToChange, bool onlyFirstChars, bool updateLabelColors);
    /// Restores the colours that the label was made with.
    void RestoreLabelColors(bool updateLabelColors);

    /// One picture for each character. Those left over from a longer text follow, hidden.
    const std::vector<Ref<engine::Image>>& GetRendererList() const { return rendererList; }
    const std::vector<Ref<engine::Image>>& GetOutlineRendererList() const { return rendererOutlineList; }

private:
    void TakeOverGlyphs();
    void AddGlyph();
    float ShowGlyph(std::size_t index, bool keepsSize);
    void LayOut(bool updateOnly);
    void FitAndAlign();

    Ref<NumberFontObject> nfo;
    Ref<SceneObject> bitmapFontObject;                  // holds the pictures
    std::vector<Ref<engine::Image>> rendererList, rendererOutlineList;
    Color originalBackgroundColor, originalOutlineColor;
    float labelWidth = 0;                               // before it shrinks to maxWidth
    bool initialized = false;
};

} // namespace Vask
