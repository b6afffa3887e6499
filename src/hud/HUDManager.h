#pragma once

#include "core/InitializableBehaviour.h"
#include "hud/HudTypes.h"

#include <vector>

namespace engine {
class RectTransform;
class Template;
}

namespace Vask {

class DialogueBox;
class HUD_LevelProgress;

/// What lies over a level: bars, numbers and buttons.
class HUDManager : public InitializableBehaviour<> {
public:
    Ref<HUD_LevelProgress> levelProgressHUD;
    Ref<DialogueBox> dialogueBox;
    Ref<engine::RectTransform> activeHUDRect;
    Ref<engine::Template> dialogueTextTemplate;

    void ShowHud(ButtonGroup, float) {}
    void HideHud(ButtonGroup, float) {}
    void ShowTopDisplays() {}
    void HideTopDisplays() {}
    void ShowSpecificTopDisplay(TopDisplayGroup, const std::vector<TopDisplayGroup>&, float, bool) {}
    void HideSpecificTopDisplay(TopDisplayGroup, const std::vector<TopDisplayGroup>&, float, bool) {}
    void ShowTutorialLabels() {}

protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
