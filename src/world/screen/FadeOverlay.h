#pragma once

#include "core/types/ComponentTypes.h"

#include <optional>

namespace engine { class Image; }

namespace Vask {

/// Fades the whole picture of a level to a colour and back. A level starts covered in black, unless developers preview it.
class FadeOverlay : public Component {
public:
    static constexpr Color BLACK{0, 0, 0, 1}, CLEAR{0, 0, 0, 0};

    /// The fade back, which begins `wait` seconds after the first fade has ended.
    struct Return {
        Color color;
        float duration = 0;
        float wait = 0;
    };

    /// Fades within `duration` seconds; with 0 the colour changes within this call. A fade that ends transparent
    /// disables the image, not this component.
    void Fade(Color from, Color to, float duration, std::optional<Return> back = {});

    Color GetCurrentColor() const;
    bool GetIsCovering() const;
    bool GetIsActive() const;

    void OnCreate() override;
    void LateTick() override;

private:
    void Show(Color color);

    Ref<engine::Image> fadeOverlay;             // on the same object
    Color fromColor;
    Color targetColor;
    float duration = 0;
    float elapsedDuration = 0;
    std::optional<Return> afterwards;
    bool isFading = false;
    bool hasFaded = false;                      // a fade has begun, so OnCreate must not cover the picture
};

} // namespace Vask
