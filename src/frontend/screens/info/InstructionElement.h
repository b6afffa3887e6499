#pragma once

#include "core/types/InputTypes.h"
#include "frontend/widgets/CanvasManager.h"
#include "input/HeldInput.h"

namespace engine {
class CanvasGroup;
class Template;
}

namespace Vask {

class ClickButton;
class PagedScreen;

/// Pages to leaf through, with a row of dots that tells which page is shown. The children with a canvas group are the pages.
class InstructionElement : public Component {
public:
    /// Finds the pages. Later calls do nothing.
    void Initialize(const PagedScreen& screen);
    // Both wrap around at the ends.
    void ShowNext() { Turn(1); }
    void ShowPrevious() { Turn(-1); }
    int CurSelected() const { return m_CurSelected; }

private:
    void Turn(int pages);
    void ShowPage();

    std::vector<Ref<engine::CanvasGroup>> m_Elements, m_StatePoints;
    Vec3 m_UnselectedPointScale{1};
    int m_CurSelected = 0;
};

/// A screen with pages. Two arrows, a pad's shoulder buttons and the mouse wheel turn them.
class PagedScreen : public CanvasManager {
public:
    Ref<InstructionElement> m_ElementToUse;
    Ref<SceneObject> m_NavigationBar, m_PointHolder;        // shown only if there are several pages
    Ref<engine::Template> m_StatePointPrefab;
    Vec3 m_UnselectedPointScale{0.7f};
    Ref<ClickButton> m_PreviousButton, m_NextButton;
    Color m_HighlightColor;

    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;
    void Tick() override;

protected:
    /// Called whenever the screen opens. Derived screens create their pages here the first time, and then only update them.
    virtual void FillPages() {}

private:
    void OnLastInputChanged(InputType newInputType);

    HeldInput held;
};

} // namespace Vask
