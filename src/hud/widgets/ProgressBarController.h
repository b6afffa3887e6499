#pragma once

#include "audio/HeldSound.h"
#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
class Sprite;
}

namespace Vask {

class AnchorUIToGameObject;

/// How far an action of a mission has come: a sign in a ring that fills on both sides, over whoever does it. It is seen
/// only while the mission is played. The template is Prefabs/Missions/ProgressBar.
class ProgressBarController : public Component {
public:
    Ref<engine::Image> specificIcon;
    Ref<engine::Image> progressBarLeft, progressBarRight;
    Ref<AnchorUIToGameObject> anchorComponent;      // from Initialize on; its user says what it follows

    /// Empty and hidden. The mission manager removes it when the mission ends.
    void Initialize(Ref<engine::Sprite> iconSprite, Vec3 iconSpritePos, Ref<engine::Sprite> barColorSprite);
    /// A place of zero leaves the sign where it is.
    void SetIcon(Ref<engine::Sprite> iconSprite, Vec3 offsetPos);
    void SetBarColor(Ref<engine::Sprite> barSprite);
    void SetColor(Color newColor);
    void SetProgress(float progress);

    void Show(bool show, bool withSound);
    /// Gone at once; it still remembers whether it was asked to show.
    void ResetScale();
    /// It fades first.
    void DestroyMe(int /*byDeathType*/ = 0);

    void Tick() override;

private:
    void Rescale();

    HeldSound sfx;
    bool targetShow = false;
    bool isVisible = false;
    bool makeVisibleAgain = false;      // after the cutscene
    bool rescale = false;
    float rescaleTimer = 0;             // seconds
    bool toDestroy = false;
};

} // namespace Vask
