#pragma once

#include "content/platform/NorviVideoPlayer.h"
#include "core/types/ComponentTypes.h"
#include "core/types/InputTypes.h"
#include "database/DlcPromoMetaData.h"
#include "engine/ui/PointerEvent.h"
#include "frontend/widgets/CanvasManager.h"

namespace engine {
class CanvasGroup;
class Image;
class RawImage;
}

namespace Vask {

class ClickButton;
class NorviLocalize;

/// An arrow to click, hidden while disabled. If `arrow` is null, uses the image on its object.
class ClickArrow : public Component {
public:
    using Action = engine::Callback<void()>;

    Ref<engine::Image> arrow;
    Ref<ButtonSwapper> buttonSwapper;

    void Initialize(Color newHighlightColor);
    void RegisterClickEvent(const Action& action) { clickEvent = action; }
    bool Enabled() const { return enabled; }
    void Enable(bool enable);
    void ShowGamepadButton(bool show);
    void SimulateClick() const { clickEvent(); }

private:
    void OnPointer(const engine::PointerEvent& event);

    Action clickEvent;
    Color defaultColor, highlightColor;
    bool enabled = true;
};

/// Shows what the other campaign has to offer, to those who do not have it: a few lines, pictures and a film.
class DlcPromoScreenManager : public CanvasManager {
public:
    struct FeatureElement {
        Ref<NorviLocalize> label;
        Ref<engine::Image> background;
    };
    struct SmallImageCanvas {
        Ref<engine::Image> Content, Frame;
        Ref<SceneObject> VideoHint;
    };
    struct LargeImageCanvas {
        Ref<engine::RawImage> Content;
        Ref<SceneObject> VideoHint;
        Ref<engine::Image> FrameLeft, FrameRight, FrameTop, FrameBottom;
    };
    struct FullImageCanvas {
        Ref<engine::CanvasGroup> Parent;
        Ref<engine::RawImage> Content;
        Ref<SceneObject> VideoHint;
    };

    Ref<engine::Image> backgroundImage;
    Ref<SceneObject> logoAnchor;
    std::vector<FeatureElement> featureElements;
    std::vector<SmallImageCanvas> smallImages;
    LargeImageCanvas largeImage;
    FullImageCanvas fullImage;
    Ref<NorviVideoPlayer> videoPlayer;
    Color frameColorSelected, frameColorDeselected, highlightColor;
    Ref<ClickArrow> leftClickArrow, rightClickArrow, fullScreenLeftClickArrow, fullScreenRightClickArrow;
    Ref<ClickButton> backClickButton, playClickButton, maximizeClickButton, storeClickButton;
    Ref<ClickButton> minimizeClickButton;       // closes the full view, for players without a pad
    Ref<MenuElement> storeNotice;               // says that this build has no store

    /// Throws std::invalid_argument if there is no record with pictures. The screen is not usable then.
    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    bool IsUsable() const { return !meta.MediaAssets.empty(); }
    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;
    void Tick() override;

    void SelectNextMedia();
    void SelectPreviousMedia();
    void ToggleFullScreen();
    void PlayPauseIfVideo();
    void OpenStore();

    int CurrentMedia() const { return currentMedia; }
    int CurrentMediaOffset() const { return currentMediaOffset; }
    bool IsInFullScreen() const { return fullScreen.IsOpen(); }

protected:
    virtual DLC PromotedContent() const { return DLC::AXIS_DLC; }
    virtual void Leave();
    /// A shoulder button does what its arrow does.
    virtual void OnShoulder(const Ref<ClickArrow>& arrow) { arrow->SimulateClick(); }
    void PauseVideo();

private:
    void InitializeScreen(DLC dlc);
    void ConnectControls();
    std::vector<Ref<ClickButton>> Buttons() const { return {backClickButton, playClickButton, maximizeClickButton, storeClickButton}; }
    bool IsVideo(int index) const { return meta.MediaAssets[std::size_t(index)].MediaType == MediaType::VIDEO; }
    void UpdateSmallImages(int offset);
    void SelectMediaAsset(int index);
    void ShowArrows();
    void ShowStill();
    void ShowPicture(engine::Texture* texture, Rect part);
    void SetVideoIsPlaying(bool isPlaying);
    void StopVideo();
    void OnVideoStateChanged(VideoState from, VideoState to);
    void OnLastInputChanged(InputType newInput);
    void OnPictureClick(const engine::PointerEvent&) { PlayPauseIfVideo(); }
    void OnBackButtonClick();
    Routine ShowStoreNotice();

    DlcPromoMetaData meta;
    int currentMedia = 0;
    int currentMediaOffset = 0;                 // index of the media that the first small picture shows
    MenuStack::Layer fullScreen{this};
    bool videoIsPlaying = false;
    RoutineHandle notice;
};

} // namespace Vask
