#pragma once

#include "audio/HeldSound.h"
#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
class Sprite;
}

namespace Vask {

class AnchorUIToGameObject;

/// How far an action of a mission has come: an icon in a ring that fills on both sides, over a unit or a thing on the ground.
/// The ring shows only in play, while the mission is active. The template is Prefabs/Missions/ProgressBar.
class ProgressBarController : public Component {
public:
    Ref<engine::Image> specificIcon;
    Ref<engine::Image> progressBarLeft, progressBarRight;
    Ref<AnchorUIToGameObject> anchorComponent;      // set by Initialize; the caller gives it the object to follow

    /// Sets up an empty, hidden bar. When the mission ends, the MissionManager destroys all bars but the first, which only hides.
    void Initialize(Ref<engine::Sprite> iconSprite, Vec3 iconSpritePos, Ref<engine::Sprite> barColorSprite);
    /// An `offsetPos` of zero leaves the icon where it is.
    void SetIcon(Ref<engine::Sprite> iconSprite, Vec3 offsetPos);
    void SetBarColor(Ref<engine::Sprite> barSprite);
    void SetColor(Color newColor);
    void SetProgress(float progress);

    void Show(bool show, bool withSound);
    /// Hides the bar at once. To show it again, call Show with false first.
    void ResetScale();
    /// Fades the bar, then destroys it.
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
