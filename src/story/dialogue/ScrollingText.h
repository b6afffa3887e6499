#pragma once

#include "core/types/ComponentTypes.h"
#include "database/GlobalData.h"
#include "story/text/Language.h"

namespace engine {
class Canvas;
class RectTransform;
class Text;
}

namespace Vask {

/// Three columns that rise over the screen like the credits of a film. Their rows come from GlobalData.
class ScrollingText : public Component, public ILocalized {
public:
    Ref<engine::Text> scrollTextComponentCenter, scrollTextComponentLeft, scrollTextComponentRight;
    Ref<engine::RectTransform> scrollBox;       // begins out of sight, with its top below the lower edge of this object
    Ref<SceneObject> title;                     // a picture of the game's title, over the row that leaves room for it
    std::string rollFont;                       // for texts of several rows; a single row keeps its own font
    Ref<engine::Canvas> myCanvasScaler;
    bool isActive = false;

    /// A filter leaves out the first row with INTRO, or OUTRO, in its key.
    void SetupScrollingText(std::string_view scrollTextID, float duration, bool autostart, bool filterIntro, bool filterOutro);
    void UpdateTexts(bool filterIntro, bool filterOutro);
    void StartScrolling() { isActive = true; }
    void ResetScrolling(bool stopScrolling);
    /// Moves the text on by `offset` seconds.
    void OffsetPosition(float offset) { scrollTimer += offset; }

    void Tick() override;
    void ShowInCurrentLanguage() override { UpdateTexts(false, true); }

private:
    void SetRollFont(engine::Text& column, float size) const;

    std::vector<GlobalData::ScrollTextInfo> rows;
    float scrollDuration = 1, scrollTimer = 0;  // seconds
    Vec2 initialPosition, targetPosition;
};

} // namespace Vask
