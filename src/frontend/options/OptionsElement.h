#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"
#include "input/HeldInput.h"

#include <span>
#include <vector>

namespace engine {
class Text;
struct PointerEvent;
}

namespace Vask {

class OptionsManager;

ENUM(OptionsPlatform, STANDALONE = 1, PS4 = 2, SWITCH = 4, XBOX = 8, MOBILE = 16)

/// A row of the options. A disabled one is grey, and the focus passes it by; an unchangeable one only ignores what is done to it.
class OptionsElement : public Component {
public:
    using Flags = OptionsPlatform;

    std::vector<Flags> m_Flags{Flags::MOBILE};      // where it is shown; this build counts as MOBILE
    Ref<engine::Text> m_OptionsText;                // none: the first below it
    Ref<SceneObject> m_Highlight;                   // while it is selected
    Color m_TextColor{1, 1, 1, 1}, m_TextHighlightColor{1, 0.870588f, 0, 1};
    Color m_DisabledColor{0.5f, 0.5f, 0.5f, 1}, m_TextHighlightDisable{1, 0, 0, 1};

    bool SomethingChanged = false;                  // the profile needs saving

    /// Makes them neighbours, in this order.
    static void Link(std::span<const Ref<OptionsElement>> rows);
    /// Without a manager it always takes input while it is selected.
    void Initialize(OptionsManager* manager);
    /// Shows its setting as it is now.
    virtual void ResetOptions() {}

    bool IsSelected() const { return m_IsSelected; }
    /// No other row of its list stays selected.
    void SetIsSelected(bool selected);
    bool IsEnabled() const { return m_IsEnabled; }
    void OnToggle(bool enable);
    bool Changeable() const { return m_IsChangeable; }
    void SetChangeable(bool changeable);
    /// The nearest enabled one. Null at the list's end, and this one when all beyond it are disabled.
    OptionsElement* PreviousElement() { return Neighbour(&OptionsElement::m_PreviousElement); }
    OptionsElement* NextElement() { return Neighbour(&OptionsElement::m_NextElement); }
    /// What is held now is not for this row.
    void BlockFirstInput() { held.Swallow(); }

    void Tick() override;

protected:
    /// Once.
    virtual void SetUp() {}
    /// A click on it, or A. False for a row that has no use for it.
    virtual bool OnPress() { return false; }
    /// -1, 0 or 1, in every frame in which it has the input.
    virtual void OnLean(int /*direction*/) {}
    virtual void ShowState();
    bool TakesInput() const;

    Ref<OptionsManager> m_Manager;
    HeldInput held;

private:
    using Way = Ref<OptionsElement> OptionsElement::*;

    OptionsElement* Neighbour(Way way);
    void OnBeginHighlight(const engine::PointerEvent& event);
    void OnEndHighlight(const engine::PointerEvent& event);
    void OnClick(const engine::PointerEvent&);
    void BecomeCurrent();

    Ref<OptionsElement> m_PreviousElement, m_NextElement;
    bool m_IsInitialized = false;
    bool m_IsSelected = false;
    bool m_IsEnabled = true;
    bool m_IsChangeable = true;
};

ENUM(OptionsButtonType, NONE = -1, BACK_CONFIRM, APPLY)

class OptionsButtonElement : public OptionsElement {
public:
    using ButtonType = OptionsButtonType;

    ButtonType m_ButtonType = ButtonType::NONE;
    engine::Event<> OnButtonPress;      // beside what its type does

protected:
    bool OnPress() override;
};

} // namespace Vask
