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
    Ref<SceneObject> prompt;            // says how to go on

    /// The texts are keys.
    void SetupTutorialBox(std::string_view headerText, std::string_view coreText, Ref<engine::Sprite> sprite);
    void ShowPrompt() { prompt->SetActive(true); }
};

} // namespace Vask
