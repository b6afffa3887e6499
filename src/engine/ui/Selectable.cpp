/*
 * Shows which of five states a widget is in, by the tint of its graphic and, for an image, by
 * another sprite. Pointer events only count the pointers over it and pressing it, and may select
 * it. LateTick works out the state from these counts, the selection and IsInteractable, and calls
 * Show when it differs from the one shown, so changes made by code appear too.
 */
#include "engine/ui/Selectable.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"

namespace engine {

FIELDS(Selectable::Look, void, normal, highlighted, pressed, selected, disabled, multiplier, fade)
FIELDS(Selectable::Sprites, void, highlighted, pressed, selected, disabled)
FIELDS(Selectable, Component, interactable, graphic, colors, sprites)

bool Selectable::IsInteractable() const { return IsOn() && interactable && CanvasGroup::StateOf(*object).interactable; }

bool Selectable::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Enter || kind == PointerEventKind::Exit || kind == PointerEventKind::Down ||
           kind == PointerEventKind::Up;
}

void Selectable::OnPointer(const PointerEvent& event) {
    switch (event.kind) {
        case PointerEventKind::Enter: pointersOver++; break;
        // OnDeactivated clears the counts, so an Exit or Up may come without a counted Enter or
        // Down. The limit keeps the count from falling below 0.
        case PointerEventKind::Exit: pointersOver = std::max(pointersOver - 1, 0); break;
        case PointerEventKind::Up: pointersDown = std::max(pointersDown - 1, 0); break;
        case PointerEventKind::Down:
            // Counts even while the widget is disabled, so that it looks pressed if it becomes
            // interactable under the finger.
            pointersDown++;
            if (EventSystem* system = EventSystem::Current(); system && IsInteractable()) system->SetSelected(object);
            break;
        default: break;
    }
}

// Shows the state without a fade, as the last look may date from before the deactivation.
void Selectable::OnActivated() { Show(FindState(), true); }
void Selectable::OnDeactivated() { pointersOver = pointersDown = 0; }

void Selectable::LateTick() {
    const SelectableState now = FindState();
    if (now != state) Show(now, false);
}

SelectableState Selectable::FindState() const {
    if (!IsInteractable()) return SelectableState::Disabled;
    // The order of the checks decides which state wins. A finger that slides off while pressing
    // ends the pressed look, and sliding back restores it.
    if (pointersDown > 0 && pointersOver > 0) return SelectableState::Pressed;
    if (pointersOver > 0) return SelectableState::Highlighted;
    const EventSystem* system = EventSystem::Current();
    return system && system->Selected() == object ? SelectableState::Selected : SelectableState::Normal;
}

Graphic* Selectable::Target() const { return graphic ? graphic.Get() : object->Get<Graphic>(); }

void Selectable::Show(SelectableState shown, bool atOnce) {
    state = shown;
    Graphic* target = Target();
    if (!target) return;
    // The state's number is the index, so both lists must keep the order of SelectableState.
    const Color tints[] = {colors.normal, colors.highlighted, colors.pressed, colors.selected, colors.disabled};
    const Ref<Sprite> pictures[] = {nullptr, sprites.highlighted, sprites.pressed, sprites.selected, sprites.disabled};
    const Color tint = tints[int(shown)];
    // The multiplier brightens only the color; alpha is put back to that of the tint.
    target->CrossFadeColor((tint * colors.multiplier).WithAlpha(tint.a), atOnce ? 0 : colors.fade, true);
    if (auto* image = dynamic_cast<Image*>(target)) image->shownInstead = pictures[int(shown)];
}

} // namespace engine
