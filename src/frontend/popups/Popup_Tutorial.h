#pragma once

#include "frontend/popups/Popup.h"

#include <string_view>

namespace engine {
class Image;
class Sprite;
class Text;
}

namespace Vask {

/// Explains one thing with a picture. It stands outside the stack of popups: GameplayInfoHandler opens and closes it.
class Popup_Tutorial : public Popup {
public:
    Ref<engine::Text> headerLabel, coreLabel;
    Ref<engine::Image> tutorialImage;
    Ref<engine::Image> fadeBgImage;     // darkens the level: fades in over a second, and out with the box
    Ref<SceneObject> prompt;            // says how to go on

    /// Both texts are text keys.
    void SetupTutorialBox(std::string_view headerText, std::string_view coreText, Ref<engine::Sprite> sprite);
    void ShowPrompt() { prompt->SetActive(true); }

    void Tick() override;

protected:
    void InitializeSpecificPopup() override;
    void OnBeginOpen() override { FadeBackground(true); }
    void OnFullyOpened() override { ShowLabels(true); }
    void OnBeginClose() override { FadeBackground(false); }
    void OnFullyClosed() override;

private:
    void FadeBackground(bool show);
    void ShowLabels(bool show) const;

    float visibleAlpha = 1;
    bool backgroundComes = false;
    std::optional<float> colorTimer;    // seconds since fadeBgImage began to fade; none if it does not fade
};

} // namespace Vask
