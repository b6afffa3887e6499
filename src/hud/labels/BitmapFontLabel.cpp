/*
 * Draws a text as a row of pictures, with one image for each character and one for its outline,
 * taken from the font object of a prefab. SetLabel initializes the label if needed, adds missing
 * pairs, and lets LayOut place them and FitAndAlign scale and shift the whole row. The same index
 * in both picture lists belongs to the same character of the text. Pairs beyond the end of the
 * text are hidden and kept for longer texts.
 */
#include "hud/labels/BitmapFontLabel.h"

#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "hud/labels/NumberFontObject.h"

namespace Vask {

using engine::Image;
using engine::RectTransform;

FIELDS(BitmapFontLabel, Component, numberFontPrefab, label, labelAlignment, labelSize, maxWidth, useOutline, labelColor, outlineColor)

namespace {

void Hide(Image& image) {
    // A null sprite marks a picture as unused, and the colour methods test for it.
    image.sprite = nullptr;
    image.color.a = 0;
}

Image* AddImage(const char* name, SceneObject& parent) {
    SceneObject* made = SceneObject::Make(name, &parent);
    made->SetLayer(parent.Layer());
    RectTransform::Of(*made).SetSizeDelta({0, 0});
    auto* image = made->Add<Image>();
    image->isRayTarget = false;
    Hide(*image);
    return image;
}

void Colour(const std::vector<Ref<Image>>& images, Color color) {
    for (const Ref<Image>& image : images)
        if (image && image->sprite) image->color = color;
}

} // namespace

void BitmapFontLabel::Initialize() {
    if (initialized) return;
    // Set before the work is done, because SetLabel at the end calls Initialize again and would
    // otherwise recurse without end.
    initialized = true;
    // Kept for RestoreLabelColors, before a colour change can overwrite the label's own values.
    originalBackgroundColor = labelColor;
    originalOutlineColor = outlineColor;
    if (!numberFontPrefab) return;
    nfo = numberFontPrefab->Root()->Get<NumberFontObject>();
    if (!nfo) return engine::LogError("FONT PREFAB NEEDS NUMBERFONTOBJECT COMPONENT!");

    bitmapFontObject = object->Find("NumberFont");
    if (bitmapFontObject) {
        TakeOverGlyphs();
    } else {
        bitmapFontObject = SceneObject::Make("NumberFont", object);
        bitmapFontObject->SetLayer(object->Layer());
        RectTransform::Of(*bitmapFontObject).SetSizeDelta({0, 0});
    }
    // Passes a copy, because SetLabel assigns to label and a view of that same string would point
    // into what is being overwritten.
    SetLabel(std::string(label));
}

// Called for a label that is a copy of another one. Finds the pictures of characters that were copied with it.
void BitmapFontLabel::TakeOverGlyphs() {
    for (Image* image : bitmapFontObject->GetAllInChildren<Image>(engine::WithInactive)) {
        if (image->object->name == "NumberChar") rendererList.push_back(image);
        else if (image->object->name == "NumberCharOutline") rendererOutlineList.push_back(image);
    }
    // Cuts both lists to the same length, as the other methods use one index for both. With 5
    // characters and 4 outlines, 4 pairs remain.
    const std::size_t pairs = std::min(rendererList.size(), rendererOutlineList.size());
    rendererList.resize(pairs);
    rendererOutlineList.resize(pairs);
}

void BitmapFontLabel::SetLabel(std::string_view labelString, bool updateOnly) {
    Initialize();
    // The text is stored even without a font, so label can be longer than the picture lists.
    label = labelString;
    if (!bitmapFontObject || !nfo) return;
    while (rendererList.size() < label.size()) AddGlyph();
    LayOut(updateOnly);
}

void BitmapFontLabel::UpdateUI() {
    if (bitmapFontObject && nfo) LayOut(false);
}

// Adds the pictures for one more character. All outlines are drawn first, so that none covers a neighbouring character.
void BitmapFontLabel::AddGlyph() {
    Image* outline = AddImage("NumberCharOutline", *bitmapFontObject);
    // The number of outlines so far is the place right behind the last of them and before the
    // first character. With two pairs, the third outline goes to index 2. The list must therefore
    // grow only afterwards.
    outline->object->SetSiblingIndex(int(rendererOutlineList.size()));
    rendererOutlineList.push_back(outline);
    rendererList.push_back(AddImage("NumberChar", *bitmapFontObject));
}

void BitmapFontLabel::LayOut(bool updateOnly) {
    labelWidth = 0;
    for (std::size_t i = 0; i < rendererList.size(); ++i) {
        const float half = ShowGlyph(i, updateOnly);
        // Half the width is added before and half after placing, so each picture sits at the
        // middle of its share. Widths of 10 and 20 give the positions 5 and 20, and a labelWidth
        // of 30.
        labelWidth += half;
        for (const Ref<Image>& image : {rendererList[i], rendererOutlineList[i]}) image->object->SetLocalPosition({labelWidth, 0, 0});
        labelWidth += half;
    }
    // With updateOnly, the row keeps its former scale and shift even if its width has changed.
    if (!updateOnly) FitAndAlign();
}

// Shows a character of the text, and returns half its width.
float BitmapFontLabel::ShowGlyph(std::size_t index, bool keepsSize) {
    Image &glyph = *rendererList[index], &outline = *rendererOutlineList[index];
    const char character = index < label.size() ? label[index] : '\0';
    const int picture = character ? nfo->IndexOf(character) : -1;
    if (picture < 0) {
        Hide(glyph);
        Hide(outline);
        // This is half the width too, so a space takes up twice SPACE_WIDTH * labelSize.
        // Characters that the font lacks, and pairs beyond the text, take up nothing.
        return character == ' ' ? SPACE_WIDTH * labelSize : 0;
    }

    const auto& outlines = nfo->numberFontOutlineSprites;
    glyph.sprite = nfo->numberFontSprites[std::size_t(picture)];
    glyph.color = labelColor;
    // The font may have fewer outlines than characters, so the index is checked first.
    outline.sprite = useOutline && std::size_t(picture) < outlines.size() ? outlines[std::size_t(picture)] : nullptr;
    outline.color = outlineColor;
    if (!outline.sprite) Hide(outline);
    // With keepsSize, a picture keeps the size of the character it showed before. A new pair has a
    // width of 0 and is sized in either case.
    if (!keepsSize || glyph.Rectangle().Width() == 0)
        for (Image* image : {&glyph, &outline}) {
            image->object->SetLocalScale({labelSize, labelSize, 1});
            image->SetNativeSize();
        }
    return labelSize * glyph.Rectangle().Width() * 0.5f;
}

void BitmapFontLabel::FitAndAlign() {
    // A width of 300 with a maxWidth of 200 gives a scale of 2/3. Rows that fit are not enlarged.
    const float scale = labelWidth > maxWidth ? maxWidth / labelWidth : 1;
    bitmapFontObject->SetLocalScale({scale, scale, 1});
    const float before = labelAlignment == StringAlignment::LEFT ? 0 : labelAlignment == StringAlignment::CENTER ? 0.5f : 1;
    // Shifts the row left by its scaled width times 0, 0.5 or 1. At a scaled width of 200, a
    // centred row moves by -100, and one that is neither left nor centred by -200.
    bitmapFontObject->SetLocalPosition({-before * labelWidth * scale, 0, 0});
}

// ---- colours

void BitmapFontLabel::ChangeLabelColors(Color newBackgroundColor, Color newOutlineColor, bool updateLabelColors) {
    ChangeLabelBackgroundColors(newBackgroundColor, updateLabelColors);
    // If the colours are not stored, they last only until the next layout, which paints with
    // labelColor and outlineColor.
    if (updateLabelColors) outlineColor = newOutlineColor;
    Colour(rendererOutlineList, newOutlineColor);
}

void BitmapFontLabel::ChangeLabelBackgroundColors(Color newBackgroundColor, bool updateLabelColor) {
    if (updateLabelColor) labelColor = newBackgroundColor;
    Colour(rendererList, newBackgroundColor);
}

void BitmapFontLabel::ChangeCharColors(Color newBackgroundColor, Color newOutlineColor, char charToChange, bool onlyFirstChars,
                                       bool updateLabelColors) {
    if (updateLabelColors) {
        labelColor = newBackgroundColor;
        outlineColor = newOutlineColor;
    }
    for (std::size_t i = 0; i < std::min(label.size(), rendererList.size()); ++i) {
        Image &glyph = *rendererList[i], &outline = *rendererOutlineList[i];
        // Characters without a picture are passed over and do not end the run of first characters.
        if (!glyph.sprite) continue;
        if (label[i] == charToChange) {
            glyph.color = newBackgroundColor;
            if (outline.sprite) outline.color = newOutlineColor;
        } else if (onlyFirstChars) {
            // With onlyFirstChars, the first other character ends the search. In "00120" only the
            // two zeros in front change.
            return;
        }
    }
}

void BitmapFontLabel::RestoreLabelColors(bool updateLabelColors) {
    ChangeLabelColors(originalBackgroundColor, originalOutlineColor, updateLabelColors);
}

} // namespace Vask
