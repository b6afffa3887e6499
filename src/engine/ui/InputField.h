#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Selectable.h"

#include <string>

namespace engine {

class Text;

/// A line to type in. A click starts editing, Return or a press elsewhere ends it, Escape restores the old text.
class InputField : public Selectable {
public:
    std::string text;
    Ref<Text> label;                    // shows the text
    bool takesNumbersOnly = false;
    int longest = 100;                  // characters
    Event<const std::string&> onEndEdit;    // raised only if the text has changed

    bool IsEditing() const { return isEditing; }
    void BeginEdit();
    void EndEdit(bool isAccepted);

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(const PointerEvent& event) override;
    void OnDeactivated() override;
    void Tick() override;

private:
    void Type();

    bool isEditing = false;
    std::string before;
};

} // namespace engine
