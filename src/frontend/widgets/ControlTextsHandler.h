#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/InputTypes.h"

#include <string>
#include <vector>

namespace engine {
class Image;
class RectTransform;
class Text;
}

namespace Vask {

class ButtonSwapper;

/// Shows in the lower corners of a level what the pad's buttons do. Both corners slide in and out together, also in the
/// pause. Labels are texts, not text keys.
class ControlTextsHandler : public Component {
public:
    using Labels = std::vector<std::string>;
    using Types = std::vector<ButtonType>;

    struct ControlsButtonObject {
        Ref<SceneObject> buttonObject;
        Ref<engine::Text> buttonLabel;
        Ref<engine::Image> buttonImage;
        Ref<ButtonSwapper> buttonSwapper;
    };

    /// The prompts of a corner: a row, and one more above it, the `alt` prompt. Without labels the left row says "back" and the
    /// right one "confirm".
    struct ControlsButtonDataObject {
        Labels buttonStrings = {};
        Types buttonTypes = {};
        std::string altButtonString = {};
        ButtonType altButtonType = ButtonType::NONE;

        /// Returns a copy whose last prompt has moved from the lists to `altButtonString` and `altButtonType`.
        ControlsButtonDataObject Split() const;
    };

    static constexpr float MOVEMENT_DURATION = 0.5f;    // seconds

    std::vector<ControlsButtonObject> leftButtons, rightButtons;
    ControlsButtonObject leftButtonB, rightButtonB;     // each shows its corner's `altButtonString`
    Ref<engine::RectTransform> leftButtonsRect, rightButtonsRect;

    /// Hides both corners. Later the left one slides in to its present place, and the right one to the mirrored place.
    void InitializeControlTexts();
    void ShowRightButtons(bool show, const ControlsButtonDataObject& dataObject);
    void ShowLeftButtons(bool show, const ControlsButtonDataObject& dataObject);
    /// Shows the first `amount` prompts with the labels that they already have.
    void ShowRightButtons(bool show, int amount);
    void ShowLeftButtons(bool show, int amount);
    void ShowRightAltButtons(bool show, const std::string& altButtonString, ButtonType altButtonType);
    void ShowLeftAltButtons(bool show, const std::string& altButtonString, ButtonType altButtonType);
    /// Fills the prompts in without showing them.
    void SetupButtons(bool right, const Labels& buttonStrings, const Types& buttonTypes);
    SceneObject* GetSpecificButton(bool rightButton, int buttonIndex) const;
    bool WillBeShown() const { return isSliding ? slidesIn : buttonsVisible; }

    void Tick() override;

private:
    using Row = std::vector<ControlsButtonObject>;

    /// A `shownAmount` of -1 shows a prompt for each label.
    void ShowButtons(bool show, const Row& row, const ControlsButtonDataObject& prompts, int shownAmount);
    void Place(Vec3 left) const;
    void HideRows() const;

    Vec3 buttonsOnScreenPos, buttonsOffScreenPos, buttonsCurrentPos;
    float buttonsVisibilityTimer = 0;
    bool isSliding = false;
    bool slidesIn = false;
    bool buttonsVisible = false;
};

} // namespace Vask
