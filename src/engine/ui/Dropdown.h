#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Selectable.h"

namespace engine {

class Text;

/// Lets players choose one of several texts. A click unfolds the list below it, over everything else.
class Dropdown : public Selectable {
public:
    Ref<Text> label;                    // shows the choice; the list has its font
    Event<int> onValueChanged;          // raised for changes by the player and by code alike

    const std::vector<std::string>& Options() const { return options; }
    /// Sets the texts and chooses the first one, without raising onValueChanged.
    void SetOptions(std::vector<std::string> newOptions);
    int Value() const { return value; }
    /// An index outside of the list means the first or the last text.
    void SetValue(int index);
    /// Empty without options.
    std::string Choice() const { return options.empty() ? "" : options[std::size_t(value)]; }

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(const PointerEvent& event) override;
    void OnDeactivated() override;

private:
    friend class DropdownItem;

    void Unfold();
    void Fold();

    std::vector<std::string> options;
    int value = 0;
    Ref<SceneObject> list;              // null while it is folded
};

} // namespace engine
