#include "frontend/widgets/ClickButton.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Text.h"

namespace Vask {

FIELDS(ClickButton, engine::Component)

void ClickButton::Initialize(const ClickEvent& newClickEvent, Color newTextHighlightColor) {
    clickEvent = newClickEvent;
    if (std::exchange(isInitialized, true)) return;
    textHighlightColor = newTextHighlightColor;
    auto* trigger = object->GetOrAdd<engine::EventTrigger>();
    trigger->Add(engine::PointerEventKind::Enter, this, &ClickButton::OnEnter);
    trigger->Add(engine::PointerEventKind::Exit, this, &ClickButton::OnExit);
    trigger->Add(engine::PointerEventKind::Click, this, &ClickButton::OnClick);
    auto* group = object->GetOrAdd<engine::CanvasGroup>();
    group->interactable = group->blocksRays = false;
}

void ClickButton::EnableClickButton(bool enable) {
    Highlight(false);
    Show(1, enable);
}

void ClickButton::Hide() { Show(0, false); }

void ClickButton::Show(float alpha, bool isClickable) {
    auto* group = object->GetOrAdd<engine::CanvasGroup>();
    group->alpha = alpha;
    group->interactable = group->blocksRays = isClickable;
}

void ClickButton::Highlight(bool isHighlighted) {
    if (auto* text = object->GetInChildren<engine::Text>(engine::WithInactive))
        text->color = isHighlighted ? textHighlightColor : Color();
}

void ClickButton::OnClick(const engine::PointerEvent&) {
    if (object->GetOrAdd<engine::CanvasGroup>()->interactable) clickEvent();
}

} // namespace Vask
