#pragma once

#include "core/update/UpdateBase.h"
#include "world/effects/EffectsPool.h"

namespace engine {
class CanvasGroup;
class Image;
class Sprite;
class Text;
}

namespace Vask {

class BitmapFontLabel;

/// A few words, a number or a sign that pop up over a place in the battle, rise, fade, and go back to the effects pool.
class DisplayInfoLabel : public UpdateBaseMono, public IEffectPoolDisplay {
public:
    struct Words {
        std::string text;
        Color color{1, 1, 1, 1};
        Color outlineColor{0, 0, 0, 1};
        float showTime = 1;                 // seconds, between growing and fading
        float labelSize = 32;
        float movingDistance = 0;           // upwards, in canvas units
        SceneObject* specialParent = nullptr;       // null: the HUD's canvas for labels
        bool updateColors = true;           // false: ignores both colours, and uses those of the label's own template
        bool useSmallWidth = false;
    };
    struct Icon {
        Ref<engine::Sprite> sprite;
        bool isForbidden = false;           // struck through
        float showTime = 1;                 // seconds; it does not fade
        float movingDistance = 0;
        SceneObject* specialParent = nullptr;
    };

    // The heights, in canvas units, of the room that score, lives and other displays take up at the upper edge of the screen,
    // and that the dialogue box takes up at the lower edge.
    static constexpr float DISPLAYS_HEIGHT = 190, TALK_HEIGHT = 222;

    // A label has one of the three: a text, a bitmap text or an icon.
    Ref<engine::Text> textLabel;
    Ref<BitmapFontLabel> bitmapLabel;
    Ref<engine::Image> iconImage, forbiddenImage;
    bool isPoolItem = true;                 // else it is part of another widget, which places it

    /// Takes a label from the effects pool, which makes a new one if all are in use. Null if the pool lacks this kind. `kind` is
    /// DisplayInfoLabel, FX_Display_InfoLabel_BitmapFont or Display_InfoIcon.
    static DisplayInfoLabel* Take(FXPoolDict kind);
    void SetupLabel(const Words& words, Vec3 objectPosition);
    void SetupLabel(const Icon& icon, Vec3 objectPosition);
    /// Sets the place on the screen, in pixels, from which the label rises.
    void SetPosition(Vec3 myPos);
    /// Whether the label has these colours.
    bool GetColors(Color labelColor, Color outlineColor) const { return labelColor == startColorText && outlineColor == startColorOutline; }
    /// Whether the label still shows this text. The pool may have lent it to somebody else since.
    bool IsShowing(std::string_view text) const;
    /// Lets the label fade now.
    void Leave();
    void BackToPool();

    void SetPoolItem(EffectPoolItem* item) override;
    bool ActivatesItself() const override { return true; }
    void UpdateMe() override;

private:
    void Prepare();
    /// Places the label, and lets it grow. Returns false when there is no canvas for it.
    bool Begin(Vec3 objectPosition, SceneObject* specialParent, float showTime, float movingDistance);
    void Show(const Words& words);
    void StandClear(float height);
    void StayInSight();

    Ref<EffectPoolItem> poolItem;
    Ref<engine::CanvasGroup> group;
    Color startColorText, startColorOutline;
    Color originalStartColor, originalStartOutlineColor;
    Vec3 labelPos{0};                       // where it begins to rise
    float moveUpDistance = 0;
    float showDuration = 0;
    float showTimer = 0;                    // seconds since it appeared
    bool isGrowing = false;
};

} // namespace Vask
