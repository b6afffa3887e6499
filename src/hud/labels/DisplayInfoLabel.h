#pragma once

#include "core/update/UpdateBase.h"
#include "world/effects/EffectsPool.h"

namespace engine {
class CanvasGroup;
class Text;
}

namespace Vask {

class BitmapFontLabel;

/// A few words or a number that pop up over a place in the battle, rise, fade, and go back to the effects pool.
class DisplayInfoLabel : public UpdateBaseMono, public IEffectPoolDisplay {
public:
    struct Words {
        std::string text;
        Color color{1, 1, 1, 1};
        Color outlineColor{0, 0, 0, 1};
        float showTime = 1;                 // seconds, between growing and fading
        float labelSize = 32;
        float movingDistance = 0;           // upwards, in canvas units
    };

    // One of the two is there.
    Ref<engine::Text> textLabel;
    Ref<BitmapFontLabel> bitmapLabel;

    void SetupLabel(const Words& words, Vec3 objectPosition);

    void SetPoolItem(EffectPoolItem* item) override;
    bool ActivatesItself() const override { return true; }
    void UpdateMe() override;

private:
    void Show(const Words& words);
    void BackToPool();

    Ref<EffectPoolItem> poolItem;
    Ref<engine::CanvasGroup> group;
    Vec3 labelPos;                          // where it begins to rise
    float moveUpDistance = 0;
    float showDuration = 0;
    float showTimer = 0;                    // seconds since it appeared
    bool isGrowing = false;
};

} // namespace Vask
