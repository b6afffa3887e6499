/*
 * Moves, turns, scales and fades a menu element in and out. FadeIn and FadeOut decide whether a
 * transition may start, StartTransition turns its type into the tracks of `way` and sets the first
 * pose, and Tick advances m_TransitionTimer until EndTransition sets the last one. The tracks
 * refer to the place and scale recorded by Initialize, so it has to run while the element is at
 * rest. ExtendedTransition listens to the start events and stretches the element as it comes in.
 */
#include "frontend/widgets/MenuElement.h"

#include "core/time/VaskTime.h"
#include "core/time/Waits.h"
#include "core/VaskMath.h"
#include "engine/object/Fields.h"
#include "engine/object/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "frontend/widgets/CanvasManager.h"

namespace Vask {

using engine::Lerp;
using engine::RectTransform;

FIELDS(MenuElement, Component, m_TransitionIn, m_TransitionOut, m_TransitionInWithCanvas, m_OverrideTransitionTime, m_NewTransitionTime,
       m_TransitionInDelay, m_TransitionOutDelay, m_WithBounceIn, m_WithBounceOut, m_BounceTime, m_BounceRange,
       m_PlaySwooshSound, m_BlockTransitionOut, m_ParentCanvasManager, m_AdditionalFadingGroup)
FIELDS(ExtendedTransition, Component, m_MenuElement, m_TransitionCurve, m_ExtraDuration)

template<class T>
T MenuElement::Track<T>::At(float part) const {
    // From 1 on there is no middle, which also avoids a division by 0 below. With a start of 4, a
    // middle of 0.9 at 0.6 and an end of 1, part 0.3 gives 2.45 and part 0.8 gives 0.95.
    if (middleAt >= 1) return Lerp(start, end, part);
    return part < middleAt ? Lerp(start, middle, part / middleAt) : Lerp(middle, end, (part - middleAt) / (1 - middleAt));
}

void MenuElement::Initialize() {
    if (m_IsInitialized) return;
    InitializeTransitionComponents();
    if (!m_ParentCanvasManager) m_ParentCanvasManager = object->GetInParents<CanvasManager>(engine::WithInactive);
    m_RectTransform = &RectTransform::Of(*object);
    m_OriginalScale = object->LocalScale();
    m_OriginalPos = m_RectTransform->AnchoredPosition3D();
    m_Texts.clear();
    for (engine::Text* text : object->GetAllInChildren<engine::Text>(engine::WithInactive)) m_Texts.push_back(text);
    m_Button = object->GetInChildren<engine::Button>(engine::WithInactive);
    m_EventTrigger = object->GetOrAdd<engine::EventTrigger>();
    CalculateSize();
    const bool isInLevel = object->Scene() && object->Scene()->name.find("Game") != std::string::npos;
    // In a scene with "Game" in its name the element keeps its alpha; elsewhere it starts
    // invisible.
    SetCanvasGroupAlpha(isInLevel ? m_CanvasGroup->alpha : 0);
    SetIsShown(false);
    m_IsInitialized = true;
    OnInitializeFinish();
}

void MenuElement::InitializeTransitionComponents() {
    // blocksRays is read just once. SetCanvasGroupAlpha switches it off at alpha 0, and a later
    // reading would take that for the element's own setting.
    if (m_CanvasGroup) return;
    m_CanvasGroup = object->GetOrAdd<engine::CanvasGroup>();
    catchesPointers = m_CanvasGroup->blocksRays;
}

void MenuElement::CalculateSize() {
    m_Size = Vec2(0);
    for (const RectTransform* rectangle : object->GetAllInChildren<RectTransform>(engine::ActiveOnly)) m_Size = glm::max(m_Size, rectangle->Size());
}

void MenuElement::SetCanvasGroupAlpha(float alpha) {
    InitializeTransitionComponents();
    m_CanvasGroup->alpha = m_CanvasAlpha = alpha;
    // An invisible element lets the pointer through to what lies behind. One that did not catch it
    // from the start is left alone.
    if (catchesPointers) m_CanvasGroup->blocksRays = alpha > 0;
    if (m_AdditionalFadingGroup) m_AdditionalFadingGroup->alpha = alpha;
}

// ---- coming and going

float MenuElement::UsualDuration() const {
    const float ofScreen = m_ParentCanvasManager ? m_ParentCanvasManager->m_TransitionTime : 0;
    // The override can lengthen the screen's time but not shorten it: with 0.5 for the screen, 0.2
    // stays 0.5 and 0.8 counts.
    return m_OverrideTransitionTime ? std::max(m_NewTransitionTime, ofScreen) : ofScreen;
}

bool MenuElement::FadeIn(bool skipDelay, bool, float duration) {
    if (!m_IsInitialized) Initialize();
    // A running transition is not checked here, so FadeIn can cut off a fade out. FadeOut is
    // refused while one runs, even with `force`.
    if (m_BlockTransition || IsShown()) return false;
    object->SetActive(true);
    SetIsShown(true);
    StartTransition(true, duration < 0 ? UsualDuration() : duration, skipDelay);
    return true;
}

bool MenuElement::FadeOut(bool skipDelay, bool force) {
    if (m_BlockTransition || m_TransitionActive || (!force && (!IsShown() || !m_IsInitialized))) return false;
    if (!m_IsInitialized) Initialize();
    // With m_BlockTransitionOut, StartTransition returns at once, and this alone makes the element
    // invisible.
    if (force) SetCanvasGroupAlpha(0);
    SetIsShown(false);
    StartTransition(false, UsualDuration(), skipDelay);
    return true;
}

void MenuElement::AbbortTransitionAndFadeOut() {
    // Cleared first, because FadeOut refuses to start during a transition.
    m_TransitionActive = false;
    FadeOut(true, true);
}

void MenuElement::HideAtOnce() {
    // Fires no events and leaves place and scale alone; the next StartTransition sets both.
    m_TransitionActive = false;
    m_TransitionTimer = m_TransitionDuration = 0;
    SetIsShown(false);
    SetCanvasGroupAlpha(0);
}

MenuElement::Track<Vec3> MenuElement::MoveFrom(Vec2 side, bool isIn) const {
    const Vec3 beyond(1.2f * side, 0);
    const Vec2 screen = RectTransform::Of(m_ParentCanvasManager ? *m_ParentCanvasManager->object : *object).Size();
    // The far end lies 1.2 screen sizes from the anchor on one axis, -2304 for the left side of a
    // screen 1920 wide. The other axis keeps its place.
    const Vec3 edge = side.x != 0 ? Vec3(beyond.x * screen.x, m_OriginalPos.y, 0) : Vec3(m_OriginalPos.x, beyond.y * screen.y, 0);
    Track<Vec3> move{.isUsed = true, .start = isIn ? edge : m_OriginalPos, .end = isIn ? m_OriginalPos : edge};
    if (isIn ? m_WithBounceIn : m_WithBounceOut) {
        // Whichever side the element comes from, it bounces past its own place in the direction away from its anchor. `beyond`
        // hardly changes that direction, because it is only about a unit long.
        move.middle = m_OriginalPos + VaskMath::Normalize(m_OriginalPos - beyond) * m_BounceRange * 10.0f;
        // Puts the bounce next to the resting place both ways. A bounce time of 0.2 has its peak
        // at 0.8 on the way in and at 0.2 on the way out.
        move.middleAt = isIn ? 1 - m_BounceTime : m_BounceTime;
    }
    return move;
}

MenuElement::Way MenuElement::WayOf(TransitionType type, bool isIn) const {
    using enum MenuTransitionType;
    // Call it with the hidden value first; it swaps the two for the way out.
    const auto between = [isIn]<class T>(T away, T home) { return Track<T>{.isUsed = true, .start = isIn ? away : home, .end = isIn ? home : away}; };
    Way made;
    if (type == SCALE_CENTER || type == SCALE_BOTTOM) made.scale = between(0.0f, 1.0f);
    if (type == SCALE_BOTTOM || type == ROTATE_BOTTOM || type == MOVE_IN_BOTTOM) made.place = MoveFrom({0, -1}, isIn);
    if (type == MOVE_IN_TOP) made.place = MoveFrom({0, 1}, isIn);
    if (type == MOVE_IN_LEFT) made.place = MoveFrom({-1, 0}, isIn);
    if (type == MOVE_IN_RIGHT) made.place = MoveFrom({1, 0}, isIn);
    if (type == ROTATE_Y_AXIS || type == ROTATE_BOTTOM) made.angles = between(Vec3(0, 180, 0), Vec3(0, 360, 0));
    if (type == ROTATE_X_AXIS) made.angles = between(Vec3(isIn ? 181 : 180, 0, 0), Vec3(isIn ? 360 : 359, 0, 0));
    if (type == FADE || type == INSTANT || type == ROTATE_Y_AXIS_WITH_FADE || type == STAMP) made.alpha = between(0.0f, 1.0f);
    if (type == STAMP) {
        made.scale = between(4.0f, 1.0f);
        made.scale.middle = 0.9f;
        made.scale.middleAt = 0.6f;
    }
    // A type without any track keeps direction 0, for which EndTransition fires neither the In nor
    // the Out event.
    if (made.place.isUsed || made.angles.isUsed || made.scale.isUsed || made.alpha.isUsed) made.direction = isIn ? 1 : -1;
    return made;
}

void MenuElement::StartTransition(bool transitionIn, float duration, bool skipDelay) {
    if (!transitionIn && m_BlockTransitionOut) return;
    const TransitionType type = transitionIn ? m_TransitionIn : m_TransitionOut;
    if (!skipDelay) {
        // The delay is a negative timer, and Tick holds the first pose until it reaches 0. The
        // delays of element and screen add up: 0.2 and 0.3 start it at -0.5.
        m_TransitionTimer = -(transitionIn ? m_TransitionInDelay : m_TransitionOutDelay);
        if (Ref screen = m_ParentCanvasManager) m_TransitionTimer -= transitionIn ? screen->m_TransitionInDelay : screen->m_TransitionOutDelay;
    }
    m_TransitionDuration = type == TransitionType::INSTANT ? 0.1f : duration;
    m_HalftimeEventOnce = true;
    way = WayOf(type, transitionIn);

    // The first pose is set at once, so the element is not seen at rest for a frame. Values
    // without a track go back to rest, which clears what a broken-off transition left behind.
    object->SetLocalScale(m_OriginalScale * (way.scale.isUsed ? way.scale.start : 1));
    m_RectTransform->SetAnchoredPosition3D(way.place.isUsed ? way.place.start : m_OriginalPos);
    SetCanvasGroupAlpha(way.alpha.isUsed ? way.alpha.start : 1);
    m_TransitionActive = true;
    (transitionIn ? OnTransitionInStart : OnTransitionOutStart)();
    OnTransitionStart();
}

void MenuElement::Pose(float part) {
    if (way.place.isUsed) m_RectTransform->SetAnchoredPosition3D(way.place.At(part));
    if (way.scale.isUsed) object->SetLocalScale(m_OriginalScale * way.scale.At(part));
    if (way.angles.isUsed) object->SetAngles(way.angles.At(part));
    if (way.alpha.isUsed) SetCanvasGroupAlpha(way.alpha.At(part));
}

void MenuElement::EndTransition() {
    // The timer can jump past the end, so the last pose is set exactly.
    Pose(1);
    if (!way.alpha.isUsed) SetCanvasGroupAlpha(1);
    // Cleared before the events, so that a listener can start the next transition.
    m_TransitionTimer = m_TransitionDuration = 0;
    m_TransitionActive = false;
    if (way.direction != 0) (way.direction > 0 ? OnTransitionInEnd : OnTransitionOutEnd)();
    OnTransitionEnd();
}

void MenuElement::Tick() {
    if (!m_TransitionActive) return;
    // Checked before the end, so the event still comes if a long frame skips the second half or
    // the duration is 0.
    if (m_HalftimeEventOnce && !m_BlockHalfTimeEvent && m_TransitionTimer >= m_TransitionDuration / 2) {
        m_HalftimeEventOnce = false;
        (way.direction > 0 ? OnTransitionHalfTimeIn : OnTransitionHalfTimeOut)();
    }
    if (m_TransitionTimer >= m_TransitionDuration) return EndTransition();

    // With a duration of 0 and a delay still running, the quotient is minus infinity, which is
    // clamped to 0.
    Pose(engine::Clamp01(m_TransitionTimer / m_TransitionDuration));
    m_TransitionTimer += MenuDeltaTime();
}

// ---- ExtendedTransition

void ExtendedTransition::OnCreate() {
    // Makes the element record its own scale before Stretch changes it.
    m_MenuElement->Initialize();
    m_MenuElement->OnTransitionStart.Add(this, &ExtendedTransition::OnStart);
    m_MenuElement->OnTransitionInStart.Add(this, &ExtendedTransition::OnInStart);
    m_MenuElement->OnTransitionOutStart.Add(this, &ExtendedTransition::OnOutStart);
    originalLocalScale = m_MenuElement->object->LocalScale();
}

void ExtendedTransition::OnInStart() {
    transitionTimer = 0;
    isComingIn = true;
}

void ExtendedTransition::OnOutStart() { isComingIn = false; }

void ExtendedTransition::OnStart() {
    transitionDuration = m_MenuElement->GetCurrentTransitionDuration();
    Stretch(0);
}

void ExtendedTransition::Stretch(float part) const {
    // Pose writes the same scale if the type has a scale track, and then the later of the two
    // wins.
    m_MenuElement->object->SetLocalScale(originalLocalScale * Vec3(1, m_TransitionCurve.Evaluate(part), 1));
}

void ExtendedTransition::Tick() {
    if (!isComingIn) return;
    const float whole = transitionDuration + m_ExtraDuration;
    // The curve is spread over both times, 0.4 and 0.2 making 0.6. The Tick that finds the time
    // used up restores the scale and is the last to act. A whole of 0 goes there directly, without
    // a division.
    isComingIn = transitionTimer < whole;
    if (isComingIn) Stretch(transitionTimer / whole);
    else m_MenuElement->object->SetLocalScale(originalLocalScale);
    transitionTimer += VaskTime::generalUITimeInfo.deltaTime;
}

} // namespace Vask
