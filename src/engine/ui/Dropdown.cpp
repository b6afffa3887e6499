/*
 * Shows the chosen text in a label and builds the list anew each time it unfolds. A click on a
 * line goes to its DropdownItem, which folds the list and passes its index to SetValue. Whether
 * `list` is null is the only record of being folded, so Unfold and Fold must keep it up to date.
 */
#include "engine/ui/Dropdown.h"

#include "engine/object/Fields.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

#include <algorithm>

namespace engine {

FIELDS(Dropdown, Selectable, label)

/// A line of the unfolded list.
class DropdownItem : public Selectable {
public:
    Ref<Dropdown> owner;
    int index = 0;

    bool Handles(PointerEventKind kind) const override { return kind == PointerEventKind::Click || Selectable::Handles(kind); }
    void OnPointer(const PointerEvent& event) override {
        Selectable::OnPointer(event);
        if (event.kind != PointerEventKind::Click) return;
        // Folds first, so that handlers of onValueChanged already find the dropdown folded.
        owner->Fold();
        owner->SetValue(index);
    }
};
FIELDS(DropdownItem, Selectable)

void Dropdown::SetOptions(std::vector<std::string> newOptions) {
    // The lines of an open list hold indices into the old options, so it goes before they are
    // replaced.
    Fold();
    options = std::move(newOptions);
    value = 0;
    if (label) label->text = Choice();
}

void Dropdown::SetValue(int index) {
    // With three options 7 becomes 2. Without options the upper bound would be -1, which clamp
    // does not allow, so it is raised to 0.
    index = std::clamp(index, 0, std::max(int(options.size()) - 1, 0));
    if (std::exchange(value, index) == index) return;
    if (label) label->text = Choice();
    onValueChanged(value);
}

bool Dropdown::Handles(PointerEventKind kind) const { return kind == PointerEventKind::Click || Selectable::Handles(kind); }

void Dropdown::OnPointer(const PointerEvent& event) {
    Selectable::OnPointer(event);
    if (event.kind != PointerEventKind::Click || !IsInteractable()) return;
    if (list) Fold();
    else Unfold();
}

void Dropdown::OnDeactivated() {
    Selectable::OnDeactivated();
    Fold();
}

static SceneObject* MakeStretched(std::string_view name, SceneObject* parent, Vec2 sizeDelta) {
    SceneObject* made = SceneObject::Make(name, parent);
    RectTransform::Of(*made).SetAnchors(Anchors::Everywhere);
    RectTransform::Of(*made).SetSizeDelta(sizeDelta);
    return made;
}

void Dropdown::Unfold() {
    list = MakeStretched("List", object, {0, 0});
    auto* above = list->Add<Canvas>();
    // Sorting itself takes the list out of the surrounding canvas's walk, and so out of the masks
    // around the dropdown.
    above->sortsItself = true;
    above->sortingOrder = 29000;
    const float height = RectTransform::Of(*object).Height();
    for (int i = 0; i < int(options.size()); ++i) {
        SceneObject* line = MakeStretched(options[std::size_t(i)], list.Get(), {0, 0});
        RectTransform::Of(*line).SetAnchoredPosition({0, -height * float(i + 1)});
        line->Add<Image>()->color = i == value ? Color{0.25f, 0.45f, 0.62f, 1} : Color{0.13f, 0.2f, 0.27f, 1};
        auto* item = line->Add<DropdownItem>();
        item->owner = this;
        item->index = i;
        auto* words = MakeStretched("Label", line, {-height / 2, 0})->Add<Text>();
        words->text = options[std::size_t(i)];
        words->alignment = TextAlignment::MiddleLeft;
        if (label) std::tie(words->font, words->fontSize) = std::tie(label->font, label->fontSize);
    }
}

void Dropdown::Fold() {
    // Clears `list` before destroying it, so folding twice, as when the object is deactivated
    // after a choice, does no harm.
    if (list) Destroy(std::exchange(list, nullptr).Get());
}

} // namespace engine
