/*
 * Fills in the button prompts of both lower corners and slides them on and off the screen.
 * InitializeControlTexts has to run first, as it measures the two end positions. The Show methods
 * set the labels and start a slide, which Tick carries out. There is one slide for both corners:
 * it follows the left rectangle, and the right one mirrors it, so the latest call decides the
 * direction for both.
 */
#include "frontend/widgets/ControlTextsHandler.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "input/ButtonSwapper.h"
#include "story/text/Language.h"

namespace Vask {

using ControlsButtonObject = ControlTextsHandler::ControlsButtonObject;

FIELDS(ControlsButtonObject, void, buttonObject, buttonLabel, buttonImage, buttonSwapper)
FIELDS(ControlTextsHandler, Component, leftButtons, rightButtons, leftButtonB, rightButtonB, leftButtonsRect, rightButtonsRect)

static void ShowAltButton(const ControlsButtonObject& prompt, bool show, const std::string& label, ButtonType type) {
    if (!prompt.buttonObject) return;
    // A prompt without a button type or a label is hidden, even if the caller wants it shown.
    show = show && type != ButtonType::NONE && !label.empty();
    prompt.buttonObject->SetActive(show);
    if (!show) return;
    prompt.buttonLabel->text = label;
    prompt.buttonSwapper->UpdateButton(type);
}

// Labels {"Fire", "Back"} with two types give a row with "Fire" and the alt prompt "Back".
// Splitting a single prompt leaves the row's labels empty, so the Show methods then put in their
// default label.
ControlTextsHandler::ControlsButtonDataObject ControlTextsHandler::ControlsButtonDataObject::Split() const {
    ControlsButtonDataObject split = *this;
    if (buttonStrings.empty() || buttonTypes.empty()) return split;
    split.altButtonString = buttonStrings.back();
    split.altButtonType = buttonTypes.back();
    split.buttonStrings.pop_back();
    split.buttonTypes.pop_back();
    return split;
}

// Call it while the left rectangle is at its place in the layout, because that becomes the
// on-screen position. The rectangle is moved away at the end.
void ControlTextsHandler::InitializeControlTexts() {
    HideRows();
    ShowLeftAltButtons(false, {}, ButtonType::NONE);
    ShowRightAltButtons(false, {}, ButtonType::NONE);
    buttonsOnScreenPos = leftButtonsRect->AnchoredPosition3D();
    // The 100 is added to width and height alike, so the slide is diagonal. A rectangle of 300 by
    // 80 at (20, 30) waits at (-380, -150).
    buttonsOffScreenPos = buttonsOnScreenPos - Vec3(leftButtonsRect->SizeDelta() + 100.0f, 0);
    Place(buttonsOffScreenPos);
}

void ControlTextsHandler::ShowButtons(bool show, const Row& row, const ControlsButtonDataObject& prompts, int shownAmount) {
    isSliding = true;
    slidesIn = show;
    buttonsCurrentPos = leftButtonsRect->AnchoredPosition3D();
    const std::size_t amount = shownAmount < 0 ? prompts.buttonStrings.size() : std::size_t(shownAmount);
    // Hiding only starts the slide. The prompts keep their contents and stay active until Tick has
    // moved them out.
    if (!show || (shownAmount < 0 && amount == 0)) return;

    for (std::size_t i = 0; i < row.size(); ++i) {
        // With three prompts in the row and two labels, the third is switched off. Labels beyond
        // the row's length are ignored.
        row[i].buttonObject->SetActive(i < amount);
        // The calls that pass only an amount come with empty lists. The size check then keeps the
        // present labels and prevents reading past the end.
        if (i < amount && prompts.buttonStrings.size() >= amount) row[i].buttonLabel->text = prompts.buttonStrings[i];
        if (i < prompts.buttonTypes.size()) row[i].buttonSwapper->UpdateButton(prompts.buttonTypes[i]);
    }
}

void ControlTextsHandler::ShowRightButtons(bool show, const ControlsButtonDataObject& dataObject) {
    ControlsButtonDataObject prompts = dataObject;
    if (prompts.buttonStrings.empty()) prompts.buttonStrings = {Language::Get("T_BUTTON_CONFIRM")};
    ShowButtons(show, rightButtons, prompts, -1);
    // When hiding, the alt prompt vanishes at once, while the row slides out first.
    ShowRightAltButtons(show, prompts.altButtonString, prompts.altButtonType);
}

void ControlTextsHandler::ShowLeftButtons(bool show, const ControlsButtonDataObject& dataObject) {
    ControlsButtonDataObject prompts = dataObject;
    if (prompts.buttonStrings.empty()) prompts.buttonStrings = {Language::Get("T_BUTTON_BACK")};
    ShowButtons(show, leftButtons, prompts, -1);
    ShowLeftAltButtons(show, dataObject.altButtonString, dataObject.altButtonType);
}

void ControlTextsHandler::ShowRightButtons(bool show, int amount) {
    ShowButtons(show, rightButtons, {}, amount);
    ShowRightAltButtons(false, {}, ButtonType::NONE);
}

void ControlTextsHandler::ShowLeftButtons(bool show, int amount) {
    ShowButtons(show, leftButtons, {}, amount);
    ShowLeftAltButtons(false, {}, ButtonType::NONE);
}

void ControlTextsHandler::ShowRightAltButtons(bool show, const std::string& altButtonString, ButtonType altButtonType) {
    ShowAltButton(rightButtonB, show, altButtonString, altButtonType);
}

void ControlTextsHandler::ShowLeftAltButtons(bool show, const std::string& altButtonString, ButtonType altButtonType) {
    ShowAltButton(leftButtonB, show, altButtonString, altButtonType);
}

void ControlTextsHandler::SetupButtons(bool right, const Labels& buttonStrings, const Types& buttonTypes) {
    const Row& row = right ? rightButtons : leftButtons;
    // Prompts without a new label keep both their text and their type.
    for (std::size_t i = 0; i < row.size() && i < buttonStrings.size(); ++i) {
        row[i].buttonLabel->text = buttonStrings[i];
        if (i < buttonTypes.size()) row[i].buttonSwapper->m_ButtonType = buttonTypes[i];
    }
}

SceneObject* ControlTextsHandler::GetSpecificButton(bool rightButton, int buttonIndex) const {
    const Row& row = rightButton ? rightButtons : leftButtons;
    // A negative index turns into a huge unsigned number, fails the comparison and gives null,
    // just like one past the end.
    return std::size_t(buttonIndex) < row.size() ? row[std::size_t(buttonIndex)].buttonObject.Get() : nullptr;
}

void ControlTextsHandler::Place(Vec3 left) const {
    leftButtonsRect->SetAnchoredPosition3D(left);
    // Only x is mirrored: with the left corner at (20, 30), the right one goes to (-20, 30).
    rightButtonsRect->SetAnchoredPosition3D({-left.x, left.y, left.z});
}

void ControlTextsHandler::HideRows() const {
    for (const Row* row : {&leftButtons, &rightButtons})
        for (const ControlsButtonObject& prompt : *row) prompt.buttonObject->SetActive(false);
}

void ControlTextsHandler::Tick() {
    if (!isSliding) return;
    const Vec3 target = slidesIn ? buttonsOnScreenPos : buttonsOffScreenPos;
    if (buttonsVisibilityTimer < MOVEMENT_DURATION) {
        buttonsVisibilityTimer += VaskTime::generalUITimeInfo.deltaTime;
        // After 0.25 of the 0.5 seconds the factor is 0.5, so the rows are halfway between their
        // start and the target.
        return Place(engine::Lerp(buttonsCurrentPos, target, buttonsVisibilityTimer / MOVEMENT_DURATION));
    }
    // Sets the exact end position, since the last timed step needn't land on it.
    Place(target);
    buttonsVisibilityTimer = 0;
    buttonsVisible = slidesIn;
    isSliding = false;
    // Hidden only now, so that the prompts remain visible while they slide out.
    if (!slidesIn) HideRows();
}

} // namespace Vask
