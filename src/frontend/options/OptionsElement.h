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

/// A row of the options. A disabled row is grey, and keys and pads skip it. An unchangeable row looks as usual but ignores input.
class OptionsElement : public Component {
public:
    using Flags = OptionsPlatform;

    std::vector<Flags> m_Flags{Flags::MOBILE};      // platforms that show the row; this build counts as MOBILE
    Ref<engine::Text> m_OptionsText;                // if null, the first text among the row's children
    Ref<SceneObject> m_Highlight;                   // shown while the row is selected
    Color m_TextColor{1, 1, 1, 1}, m_TextHighlightColor{1, 0.870588f, 0, 1};
    Color m_DisabledColor{0.5f, 0.5f, 0.5f, 1}, m_TextHighlightDisable{1, 0, 0, 1};

    bool SomethingChanged = false;                  // the profile needs saving

    /// Makes the rows neighbours, in this order.
    static void Link(std::span<const Ref<OptionsElement>> rows);
    /// Without a manager the row takes input whenever it is selected.
    void Initialize(OptionsManager* manager);
    /// Shows the current value of the setting.
    virtual void ResetOptions() {}

    bool IsSelected() const { return m_IsSelected; }
    /// Selecting a row deselects all others in its list.
    void SetIsSelected(bool selected);
    bool IsEnabled() const { return m_IsEnabled; }
    void OnToggle(bool enable);
    bool Changeable() const { return m_IsChangeable; }
    void SetChangeable(bool changeable);
    /// Returns the nearest enabled row before or after this one. Null at the list's end; this row if all beyond it are disabled.
    OptionsElement* PreviousElement() { return Neighbour(&OptionsElement::m_PreviousElement); }
    OptionsElement* NextElement() { return Neighbour(&OptionsElement::m_NextElement); }
    /// If a direction is held already, an OptionsStateElement takes its next step only after the usual pause between steps.
    void BlockFirstInput() { held.Swallow(); }

    void Tick() override;

protected:
    /// Called once, by the first Initialize.
    virtual void SetUp() {}
    /// Called on a click or A. Returns false if the row does nothing then.
    virtual bool OnPress() { return false; }
    /// Called in every frame in which the row takes input: -1 for left, 1 for right, 0 for neither.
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
    engine::Event<> OnButtonPress;      // fired before the button does what m_ButtonType says

protected:
    bool OnPress() override;
};

} // namespace Vask
