#pragma once

#include "core/types/ComponentTypes.h"

#include <string>

namespace engine {
class CanvasGroup;
class Outline;
class RectTransform;
class Text;
}

namespace Vask {

/// Where pilots talk during a level. So far they are silent.
class DialogueBox : public Component {
public:
    /// A line that the level will need.
    struct DialogueTextPoolObject {
        Ref<engine::RectTransform> dialogueRect;
        Ref<engine::Text> dialogueTextField;
        std::string makroID;                    // the key of its text
        Ref<engine::Outline> outlineComponent;  // none, like the next one, where the template has none
        Ref<engine::CanvasGroup> canvasGroup;
    };

    bool dialogueIsActive = false;

    void Initialize() {}
    void InterruptDialogue() {}
};

} // namespace Vask
