#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

#include <string>
#include <vector>

namespace engine { class Text; }

namespace Vask {

/// How a title comes and goes.
ENUM(LabelShowType, FADE, SCALE)

/// Big titles over a level: its name at the start, the verdict at the end. Each slot has a look of its own.
class LabelOverlay : public Component {
public:
    struct Title {
        std::string text;
        Vec2 place{0.5f};                       // of the screen, from its lower left corner
        LabelShowType showType = LabelShowType::FADE;
        float transitionIn = 0.5f;              // seconds
    };

    std::vector<Ref<engine::Text>> labelOverlayTexts;       // the slots

    /// It stays until it is hidden, or until another one takes its slot.
    void ShowLabel(int labelIndex, const Title& title);
    void HideLabel(int labelIndex, LabelShowType showType, float duration);

    void OnCreate() override;

private:
    Routine Appear(Ref<engine::Text> label, LabelShowType showType, float duration);
    Routine Vanish(Ref<engine::Text> label, LabelShowType showType, float duration);
    struct Slot {
        Ref<engine::Text> label;
        RoutineHandle transition;
    };
    /// Ends what the slot is doing. Too high a number means the last one; null when there is none.
    Slot* Take(int labelIndex);

    std::vector<Slot> slots;
};

} // namespace Vask
