#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Gradient.h"
#include "engine/object/Enum.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class Text;
}

namespace Vask {

/// How a title comes and goes.
ENUM(LabelShowType, FADE, SCALE)

struct LabelStyle {
    Color defaultLabelColor{1, 1, 1, 1}, outlineColor{0, 0, 0, 1}, shadowColor{0, 0, 0, 0.5f};
    engine::Gradient gradientColor{{0, 0, 0, 1}, {1, 1, 1, 1}};
};

/// Big titles over a level: its name at the start, the call to a boss fight, the verdict at the end. Each title is shown in a
/// slot, which holds one title at a time and gives it its size. A style gives the colours. An index that is too high means the
/// last slot or style.
class LabelOverlay : public Component {
public:
    struct Title {
        std::string text;
        Vec2 place{0.5f};                       // from (0, 0) at the screen's lower left corner to (1, 1)
        int labelStyleIndex = 0;
        LabelShowType showType = LabelShowType::FADE;
        float duration = 1;                     // seconds, all three
        float transitionIn = 0.5f, transitionOut = 0.5f;
        bool endAutomatically = false;          // after its duration; only with SCALE
        bool colorize = false;                  // sets the letters to defaultLabelColor; the style's other colours always apply
        bool blinkingMode = false;              // all titles blink, six times at most
    };

    std::vector<LabelStyle> labelStyles;
    std::vector<Ref<engine::Text>> labelOverlayTexts;       // the slots; each with its outline, shadow and gradient

    /// Gives a slot the colours of a style, or all slots if `textIndex` is -1.
    void SetupLabelStyle(int index, int textIndex, bool colorize);
    /// The title stays until it ends by itself or is hidden, or until another one takes its slot.
    void ShowLabel(int labelIndex, const Title& title);
    /// Hides a title within `duration` seconds, or within the title's own `transitionOut`.
    void HideLabel(int labelIndex, LabelShowType showType, std::optional<float> duration = {});
    /// Shows the title that calls players to fight at the start of a boss fight.
    void ShowFightCall();
    bool IsAnyShown() const;

    void OnCreate() override;

private:
    struct Slot {
        Ref<engine::Text> label;
        RoutineHandle transition;
        float transitionOut = 0.5f;
        bool isBusy = false;                    // its title is coming, going, or about to end by itself
    };

    /// Returns a slot, and stops what it is doing. Null when there is none.
    Slot* Take(int labelIndex);
    Routine Appear(Slot* slot, Title title);
    Routine Vanish(Slot* slot, LabelShowType showType, float seconds);
    Routine Blink();

    std::vector<Slot> slots;
    bool doBlink = false;
};

} // namespace Vask
