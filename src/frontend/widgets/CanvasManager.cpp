/*
 * Opens and closes a menu screen by starting the fades of its elements together and then polling
 * them. Initialize gathers the elements and has to run first, because TransitionIn and
 * TransitionOut return early without it. Both of them raise the transition flag and start the
 * fades; Tick clears the flag once no element moves. Closing also runs a timer, which keeps
 * m_IsShown true for a while after the fades have begun.
 */
#include "frontend/widgets/CanvasManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/RectTransform.h"
#include "frontend/demo/DemoMainMenuController.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/hub/MenuAircraftFormationElement.h"
#include "frontend/widgets/MenuTag.h"
#include "input/ButtonSwapper.h"

namespace Vask {

FIELDS(CanvasManager, Component, m_IsBackground, m_TransitionTime, m_TransitionInDelay, m_TransitionOutDelay,
       m_TransitionAffectedByFormationPanel, m_PlaySwooshSound, m_IgnoreButtonSwapper)
FIELDS(CanvasRemoteCaller, CanvasManager, m_CanvasManager)

static constexpr float closingMargin = 0.1f;    // seconds; a closing screen counts as shown for m_TransitionTime plus twice this

void CanvasManager::Initialize(bool forceReinitialize, const MenuTagReference*) {
    if (forceReinitialize) {
        m_IsInitialized = false;
        m_MenuElements.clear();
        m_ButtonSwapper.clear();
    }
    if (m_IsInitialized) return;

    Ref hub = MainMenuController::Instance();
    if (m_TransitionAffectedByFormationPanel && hub && hub->m_FormationPanel) m_TransitionInDelay += hub->m_FormationPanel->m_Speed;
    // A list that is already filled is kept. Otherwise only active children are gathered, so an
    // element that is switched off now stays out until a forced call gathers again.
    if (m_MenuElements.empty())
        for (MenuElement* element : object->GetAllInChildren<MenuElement>(engine::ActiveOnly)) m_MenuElements.push_back(element);
    for (const Ref<MenuElement>& element : m_MenuElements) element->Initialize();
    if (!m_IgnoreButtonSwapper) CollectButtonSwappers();
    // Elements are moved away only under a main menu or its demo version. In a level both
    // instances are null and the elements stay where they are.
    for (const Ref<MenuElement>& element : m_MenuElements)
        if ((hub || DemoMainMenuController::Instance()) && !StaysInPlace(*element)) element->m_RectTransform->SetAnchoredPosition(m_VectorHell);
    m_IsInitialized = true;
    m_IsShown = false;
}

void CanvasManager::CollectButtonSwappers() {
    for (ButtonSwapper* swapper : object->GetAllInChildren<ButtonSwapper>(engine::ActiveOnly)) {
        m_ButtonSwapper.push_back(swapper);
        // Adds the trigger and the canvas group where they are missing, so the swapper gets both
        // in any case.
        swapper->SetEventTriggerAndCanvasGroup(swapper->object->GetOrAdd<engine::EventTrigger>(), swapper->object->GetOrAdd<engine::CanvasGroup>());
    }
}

void CanvasManager::TransitionIn(bool withMenuTags) {
    if (m_IsBackground || !m_IsInitialized) return;
    layer.Open();
    SetIsInTransition(true);
    // Cancels a closing that still runs; otherwise its timer would set m_IsShown to false on the
    // reopened screen.
    m_DoTransitionOut = false;
    object->SetActive(true);

    m_ActiveElementTransitions = 0;
    // Goes over a copy, so the loop stays valid even if an element's Initialize or FadeIn changes
    // m_MenuElements.
    for (const Ref<MenuElement>& element : Elements(m_MenuElements)) {
        if (!element || (!withMenuTags && element.As<MenuTag>())) continue;
        element->Initialize();
        if (!element->m_TransitionInWithCanvas) continue;
        // FadeIn tells whether a fade has started, so this adds 1 or 0.
        m_ActiveElementTransitions += element->FadeIn();
        if (!element->m_PlaySwooshSound) continue;
        m_SwooshSource = element;
        element->OnTransitionHalfTimeIn.AddUnique(this, &CanvasManager::PlaySwooshSound);
    }
    m_IsShown = true;
    // With nothing to wait for, the transition ends at once instead of at the next Tick.
    if (m_ActiveElementTransitions < 1) OnTransitionInFinish();
}

// Needs an opened screen. IsUp turns false at once, while m_IsShown lasts until the timer in Tick
// has run out.
void CanvasManager::TransitionOut(const Elements& ignoreElements) {
    if (m_IsBackground || !m_IsInitialized || !m_IsShown) return;
    layer.Close();
    SetIsInTransition(true);
    m_ActiveElementTransitions = 0;
    for (const Ref<MenuElement>& element : Elements(m_MenuElements)) {
        if (!element || std::ranges::count(ignoreElements, element.Get(), &Ref<MenuElement>::Get) > 0) continue;
        m_ActiveElementTransitions += element->FadeOut();
        if (!element->m_PlaySwooshSound) continue;
        m_SwooshSource = element;
        element->OnTransitionHalfTimeOut.AddUnique(this, &CanvasManager::PlaySwooshSound);
    }
    // Starting below zero adds the first margin, and the limit in Tick adds the second. With
    // m_TransitionTime 1 the timer runs from -0.1 to just past 1.1, so about 1.2 seconds.
    m_TransitionOutTimer = -closingMargin;
    m_DoTransitionOut = true;
}

void CanvasManager::Tick() {
    if (m_DoTransitionOut && m_TransitionOutTimer <= m_TransitionTime + closingMargin) {
        m_TransitionOutTimer += MenuDeltaTime();
    } else if (m_DoTransitionOut) {
        m_IsShown = m_DoTransitionOut = false;
    }
    // Serves opening and closing alike, and counts anew each frame instead of relying on the
    // elements to report their arrival.
    if (IsInTransition() && GetActiveTransitionCount() < 1) OnTransitionInFinish();
}

void CanvasManager::OnTransitionInFinish() {
    m_ActiveElementTransitions = 0;
    SetIsInTransition(false);
}

void CanvasManager::SetIsInTransition(bool inTransition) {
    m_IsInTransition = inTransition;
    if (Ref hub = MainMenuController::Instance()) hub->NoteTransition(*this, inTransition);
}

void CanvasManager::SetShowMarkOnTag(bool show) {
    // Stored before the event is raised, so a listener that asks ShowMarkOnTag gets the new value.
    m_ShowMarkOnTag = show;
    OnShowMarkChange(show);
}

engine::Canvas* CanvasManager::MyCanvas() const { return object->GetInParents<engine::Canvas>(engine::WithInactive); }

MenuElement* CanvasManager::FirstElement() const { return m_MenuElements.empty() ? nullptr : m_MenuElements.front().Get(); }

int CanvasManager::GetActiveTransitionCount() const {
    // Leaves out elements that were switched off while they moved, because these never arrive.
    const auto isMoving = [](const Ref<MenuElement>& element) { return element && element->m_TransitionActive && element->IsOn(); };
    return int(std::ranges::count_if(m_MenuElements, isMoving));
}

int CanvasManager::GetMenuElementLength() const {
    return int(std::ranges::count_if(m_MenuElements, [](const Ref<MenuElement>& element) { return bool(element); }));
}

// Runs at the half time of a fade and then unsubscribes. It leaves both events, because it serves
// either direction and isn't told which one called.
void CanvasManager::PlaySwooshSound() {
    if (m_SwooshSource) {
        m_SwooshSource->OnTransitionHalfTimeIn.Remove(this, &CanvasManager::PlaySwooshSound);
        m_SwooshSource->OnTransitionHalfTimeOut.Remove(this, &CanvasManager::PlaySwooshSound);
    }
    // The exchange comes first, so a call uses up m_DisableSwooshOnce even when m_PlaySwooshSound
    // is false.
    if (!std::exchange(m_DisableSwooshOnce, false) && m_PlaySwooshSound) MainMenuSoundHandler::PlaySwoosh(0);
}

// The settings are copied before the target's Initialize, since that may lengthen
// m_TransitionInDelay, and a later copy would overwrite the result. The base version isn't called,
// so this object gathers no elements of its own.
void CanvasRemoteCaller::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    m_CanvasManager->m_IsBackground = m_IsBackground;
    m_CanvasManager->m_IsShown = m_IsShown;
    m_CanvasManager->m_TransitionTime = m_TransitionTime;
    m_CanvasManager->m_TransitionInDelay = m_TransitionInDelay;
    m_CanvasManager->m_TransitionOutDelay = m_TransitionOutDelay;
    m_CanvasManager->Initialize(forceReinitialize, tagReference);
}

} // namespace Vask
