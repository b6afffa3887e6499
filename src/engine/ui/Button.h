#pragma once

#include "engine/object/Event.h"
#include "engine/ui/SceneCall.h"
#include "engine/ui/Selectable.h"

namespace engine {

class Button : public Selectable {
public:
    Event<> onClick;
    std::vector<SceneCall> calls;       // what content wants done

    /// As a pointer does; nothing while it is not interactable.
    void Click();

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(const PointerEvent& event) override;
};

/// A switch. Changed by hand or by code, it tells it in the same way.
class Toggle : public Selectable {
public:
    Ref<Graphic> mark;                  // shown while it is on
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
