#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/HudTypes.h"
#include "world/effects/EffectsPool.h"

#include <string>
#include <vector>

namespace engine {
class Image;
}

namespace Vask {

class DisplayInfoLabel;

/// Points at something on the screen or in the battle: a dashed line is drawn from there, sideways and then up or down, and
/// words pop up at its end. It goes back to the effects pool when its time is over, or its anchor gone.
class LineDisplayLabel : public Component, public IEffectPoolDisplay {
public:
    struct Pointer {
        std::string text;
        SceneObject* anchor = nullptr;              // null: the label stays where it is
        // Where the anchor is: GAMECAM in the battle, OVERLAY in the displays at the top, UIFX elsewhere in the HUD.
        CanvasType canvas = CanvasType::OVERLAY;
        // Canvas units from the anchor's middle to the beginning of the line. The sign of x does not matter: the line begins on
        // the side to which it goes.
        Vec3 offset{0};
        LineDrawDirection direction = LineDrawDirection::AUTO;
        Color lineColor{1, 0, 0, 1}, outlineColor{0, 0, 0, 1};
        float lineTime = 1, effectTime = 2;         // seconds for drawing the line, and then for the words
        EffectPoolItemRef additionalFxItem = nullptr;       // plays at the anchor, and goes back with the label
        float delayTime = 0;                        // seconds for which the effect plays before the line begins
    };

    Ref<engine::Image> lineImageTemplate;           // a dash
    Ref<DisplayInfoLabel> infoLabel;                // the words; the only child of an object that is put at the end of the line
    int lineImagesHorizontal = 6, lineImagesVertical = 4;       // dashes; tablets have one vertical dash less

    void ShowLabel(const Pointer& pointer);
    const std::string& Text() const { return shown.text; }
    /// Whether the label still shows this text. The pool may have lent it to somebody else since.
    bool IsShowing(const std::string& text) const { return isShown && shown.text == text; }
    /// Returns where on the screen the line begins, in pixels.
    Vec3 GetLabelPosition() const;
    /// AUTO draws the line towards the middle of the screen. A line that would leave the screen at the left, the right or the top
    /// goes the other way.
    void SetLinePositions(LineDrawDirection drawDirection);
    void BackToPool();

    void SetPoolItem(EffectPoolItem* item) override { poolItem = item; }
    bool ActivatesItself() const override { return false; }
    void LateTick() override;

private:
    void MakeDashes();
    /// Returns the length of the horizontal part, in the label's own units.
    float LineLength() const;
    void PlaceDashes(float length) const;
    void PlaceEffect() const;
    void ReturnEffect();
    void WriteWords();
    void PlaceWords();
    bool CoversPlayer() const;
    /// Returns the label's place, measured from the middle of its canvas.
    Vec2 PlaceOnCanvas() const;
    Vec2 CanvasExtents() const;

    EffectPoolItemRef poolItem;
    std::vector<Ref<engine::Image>> lineImageClones;
    Pointer shown;
    Ref<SceneObject> anchorTransform;
    bool useAnchor = false;
    bool isShown = false;
    bool hasWords = false;
    Vec2 wordsSize{0};
    float paleness = 0;                             // 0 to 1; rises while an aircraft of a player is behind the words
    float effectTimer = 0;                          // seconds since the drawing began
    Vec2 heading{1};                                // where the line goes: x is 1 (right) or -1 (left), y is 1 (up) or -1 (down)
    Vec2 drawnHeading{1};                           // changes gradually to `heading` when the line turns to another side
};

} // namespace Vask
