/*
 * Fills and shows a tutorial box, and adds a background fade with its own timer to the popup's
 * transition. The labels appear only once the box is fully open and go when it is fully closed,
 * while the background starts to fade as soon as either transition begins.
 */
#include "frontend/popups/Popup_Tutorial.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(Popup_Tutorial, Popup, headerLabel, coreLabel, tutorialImage, fadeBgImage, prompt)

void Popup_Tutorial::SetupTutorialBox(std::string_view headerText, std::string_view coreText, Ref<engine::Sprite> sprite) {
    headerLabel->text = Language::Get(headerText);
    coreLabel->text = Language::Get(coreText);
    tutorialImage->sprite = sprite;
    prompt->SetActive(false);
    if (Ref adjuster = GlobalController::Instance()->textAdjustmentManager)
        for (const Ref<engine::Text>& label : {headerLabel, coreLabel}) adjuster->UpdateText(label.Get(), false, false);
}

void Popup_Tutorial::InitializeSpecificPopup() {
    // Remembers the alpha the image was set up with as the fade's goal, then makes it transparent.
    // This must run just once, as a second run would remember 0.
    visibleAlpha = std::exchange(fadeBgImage->color.a, 0.0f);
    ShowLabels(false);
}

void Popup_Tutorial::ShowLabels(bool show) const {
    headerLabel->SetEnabled(show);
    coreLabel->SetEnabled(show);
}

void Popup_Tutorial::FadeBackground(bool show) {
    backgroundComes = show;
    colorTimer = 0;
}

void Popup_Tutorial::OnFullyClosed() {
    Popup::OnFullyClosed();
    ShowLabels(false);
}

void Popup_Tutorial::Tick() {
    Popup::Tick();
    if (!colorTimer) return;
    // Fading in takes one second, fading out the popup's closing time. With a visibleAlpha of 0.8
    // and a closing of 0.4 seconds, the alpha after 0.1 seconds is 0.6.
    const float part = std::min(*colorTimer / (backgroundComes ? 1 : globalDelay), 1.0f);
    fadeBgImage->color.a = visibleAlpha * (backgroundComes ? part : 1 - part);
    if (part < 1) *colorTimer += VaskTime::generalUITimeInfo.deltaTime;
    else colorTimer.reset();
}

} // namespace Vask
