#pragma once

#include "engine/object/Event.h"
#include "engine/ui/SceneCall.h"
#include "engine/ui/Selectable.h"

namespace engine {

class Button : public Selectable {
public:
    Event<> onClick;
    std::vector<SceneCall> calls;       // from content; run before onClick is raised

    /// Does what a click does; nothing while the button is not interactable.
    void Click();

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(const PointerEvent& event) override;
};

/// A switch. onValueChanged reports changes by the player and by code alike.
class Toggle : public Selectable {
public:
    Ref<Graphic> mark;                  // shown while the switch is on
    Event<bool> onValueChanged;
    std::vector<SceneCall> calls;

    bool Value() const { return value; }
    void SetValue(bool newValue);

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(const PointerEvent& event) override;
    void OnActivated() override;

private:
    struct Content;
    void ShowMark(float seconds);

    bool value = false;
};

} // namespace engine
