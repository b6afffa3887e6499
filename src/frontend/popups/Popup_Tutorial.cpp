#include "frontend/popups/Popup_Tutorial.h"

#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(Popup_Tutorial, Popup, headerLabel, coreLabel, tutorialImage, prompt)

void Popup_Tutorial::SetupTutorialBox(std::string_view headerText, std::string_view coreText, Ref<engine::Sprite> sprite) {
    headerLabel->text = Language::Get(headerText);
    coreLabel->text = Language::Get(coreText);
    tutorialImage->sprite = sprite;
    prompt->SetActive(false);
    if (Ref adjuster = GlobalController::Instance()->textAdjustmentManager)
        for (const Ref<engine::Text>& label : {headerLabel, coreLabel}) adjuster->UpdateText(label.Get(), false, false);
}

} // namespace Vask
