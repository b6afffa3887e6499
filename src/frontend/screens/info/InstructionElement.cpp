/*
 * Leafs through pages that all stay in the scene, by making one opaque and the others transparent.
 * When a screen opens, it first lets the derived class create its pages, then has the element
 * collect them, and then ties the arrows to the element. Arrows and shoulder input both end in
 * Turn, so they share the wrapping and the sound.
 */
#include "frontend/screens/info/InstructionElement.h"

#include "audio/MainMenuSoundHandler.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuInput.h"
#include "input/InputMaster.h"

namespace Vask {

FIELDS(InstructionElement, Component)
FIELDS(PagedScreen, CanvasManager, m_ElementToUse, m_NavigationBar, m_PointHolder, m_StatePointPrefab, m_UnselectedPointScale, m_PreviousButton,
       m_NextButton, m_HighlightColor)

void InstructionElement::Initialize(const PagedScreen& screen) {
    // Pages added after the first successful search are not noticed. As long as none has been
    // found, each call searches again.
    if (!m_Elements.empty()) return;
    for (SceneObject& child : object->Children())
        if (auto* page = child.Get<engine::CanvasGroup>()) m_Elements.push_back(page);
    screen.m_NavigationBar->SetActive(m_Elements.size() > 1);
    // A single page gets no dots. ShowPage relies on there being either none or one for each page.
    while (m_Elements.size() > 1 && m_StatePoints.size() < m_Elements.size())
        m_StatePoints.push_back(engine::Instantiate(screen.m_StatePointPrefab->Root(), screen.m_PointHolder.Get())->Get<engine::CanvasGroup>());
    m_UnselectedPointScale = screen.m_UnselectedPointScale;
    ShowPage();
}

void InstructionElement::Turn(int pages) {
    const int count = int(m_Elements.size());
    if (count < 2) return;
    // Adding count keeps the sum from going below zero, where % would give a negative index. From
    // the first of five pages, one step back is (0 - 1 + 5) % 5 = 4, the last page.
    m_CurSelected = (m_CurSelected + pages + count) % count;
    ShowPage();
    MainMenuSoundHandler::PlayButtonConfirm();
}

void InstructionElement::ShowPage() {
    for (std::size_t i = 0; i < m_Elements.size(); ++i) {
        const bool isShown = int(i) == m_CurSelected;
        m_Elements[i]->alpha = isShown ? 1 : 0;
        if (m_StatePoints.empty()) continue;
        m_StatePoints[i]->alpha = isShown ? 1 : 0.4f;
        m_StatePoints[i]->object->SetLocalScale(isShown ? Vec3(1) : m_UnselectedPointScale);
    }
}

// ---- the screen around the pages

void PagedScreen::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    // Must precede Initialize, which looks for the pages among the element's children.
    FillPages();
    m_ElementToUse->Initialize(*this);
    m_PreviousButton->Initialize({m_ElementToUse.Get(), &InstructionElement::ShowPrevious}, m_HighlightColor);
    m_NextButton->Initialize({m_ElementToUse.Get(), &InstructionElement::ShowNext}, m_HighlightColor);
    // The event only reports changes, so the arrows are set once by hand for the input already in
    // use.
    OnLastInputChanged(InputMaster::LastInputType());
    InputMaster::InputTypeChanged.AddUnique(this, &PagedScreen::OnLastInputChanged);
}

void PagedScreen::TransitionOut(const Elements& ignoreElements) {
    CanvasManager::TransitionOut(ignoreElements);
    InputMaster::InputTypeChanged.Remove(this, &PagedScreen::OnLastInputChanged);
}

void PagedScreen::OnLastInputChanged(InputType newInputType) {
    // The arrows can be clicked only while the last input came from the keyboard type; with other
    // types, the shoulder input in Tick still turns pages.
    for (const Ref<ClickButton>& arrow : {m_PreviousButton, m_NextButton}) arrow->EnableClickButton(newInputType == InputType::KEYBOARD);
}

void PagedScreen::Tick() {
    CanvasManager::Tick();
    if (!IsUp() || IsInTransition() || InputBlocked()) return;
    if (const int side = MenuInput::Shoulder(held)) side > 0 ? m_ElementToUse->ShowNext() : m_ElementToUse->ShowPrevious();
}

} // namespace Vask
