#pragma once

#include "core/types/EngineTypes.h"
#include "engine/base/Math.h"
#include "engine/object/Callback.h"
#include "engine/object/Component.h"

namespace engine {
class CanvasGroup;
struct PointerEvent;
}

namespace Vask {

/// A button of words that light up under the pointer. Its canvas group stands on the same object.
class ClickButton : public engine::Component {
public:
    using ClickEvent = engine::Callback<void()>;

    /// It stays out of reach until it is enabled.
    void Initialize(const ClickEvent& newClickEvent, Color newTextHighlightColor);
    /// Disabled, it is seen and cannot be clicked.
    void EnableClickButton(bool enable);
    void Hide();

private:
    void Show(float alpha, bool isClickable);
    void Highlight(bool isHighlighted);
    void OnEnter(const engine::PointerEvent&) { Highlight(true); }
    void OnExit(const engine::PointerEvent&) { Highlight(false); }
    void OnClick(const engine::PointerEvent&);

    ClickEvent clickEvent;
    Color textHighlightColor;
    bool isInitialized = false;
};

} // namespace Vask
