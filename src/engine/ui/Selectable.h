#pragma once

#include "engine/object/Component.h"
#include "engine/object/Enum.h"
#include "engine/ui/PointerEvent.h"

namespace engine {

class Graphic;
class Sprite;

ENUM(SelectableState, Normal, Highlighted, Pressed, Selected, Disabled)

/// A widget that reacts to pointers, and shows its state by colours and sprites. States without a sprite show the image's own.
class Selectable : public Component, public PointerHandler {
public:
    struct Look {
        Color normal{1, 1, 1, 1}, highlighted{1.08f, 1.08f, 1.08f, 1}, pressed{0.82f, 0.82f, 0.82f, 1};
        Color selected{1, 1, 1, 1}, disabled{0.6f, 0.6f, 0.6f, 0.6f};
        float multiplier = 1;       // makes all colours lighter or darker
        float fade = 0.08f;         // seconds from one colour to the next
    };
    struct Sprites {
        Ref<Sprite> highlighted, pressed, selected, disabled;
    };

    bool interactable = true;
    Ref<Graphic> graphic;           // shows the state; null: the graphic on the same object does
    Look colors;
    Sprites sprites;                // take the place of the image's own

    /// Returns whether players can use it: it is active, enabled and `interactable`, and no CanvasGroup forbids it.
    bool IsInteractable() const;
    SelectableState State() const { return state; }

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(const PointerEvent& event) override;

    void OnActivated() override;
    void OnDeactivated() override;
    void LateTick() override;

protected:
    Graphic* Target() const;

private:
    SelectableState FindState() const;
    void Show(SelectableState shown, bool atOnce);

    SelectableState state = SelectableState::Normal;
    int pointersOver = 0;
    int pointersDown = 0;
};

} // namespace engine
