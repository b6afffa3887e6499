#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Curve.h"
#include "engine/object/Enum.h"
#include "engine/object/Event.h"

#include <vector>

namespace engine {
class Button;
class CanvasGroup;
class EventTrigger;
class RectTransform;
class Text;
struct PointerEvent;
}

namespace Vask {

ENUM(MenuTransitionType,
     SCALE_CENTER, SCALE_BOTTOM, FADE, ROTATE_Y_AXIS, ROTATE_BOTTOM, MOVE_IN_TOP, MOVE_IN_BOTTOM, MOVE_IN_LEFT, MOVE_IN_RIGHT,
     STAMP, INSTANT = 12, ROTATE_X_AXIS, ROTATE_Y_AXIS_WITH_FADE, ROTATE_X_AXIS_WITH_FADE)

class CanvasManager;

/// A piece of a screen that comes and goes by its own transition. It counts as shown or hidden as soon as the transition
/// begins. While invisible, it lets clicks through.
class MenuElement : public Component {
public:
    using TransitionType = MenuTransitionType;

    TransitionType m_TransitionIn = TransitionType::SCALE_CENTER;
    TransitionType m_TransitionOut = TransitionType::SCALE_CENTER;
    bool m_TransitionInWithCanvas = true;       // otherwise its owner calls FadeIn
    bool m_OverrideTransitionTime = false;
    float m_NewTransitionTime = -1;             // seconds; counts only when it is longer than the screen's
    float m_TransitionInDelay = 0;              // seconds, on top of the screen's
    float m_TransitionOutDelay = 0;
    bool m_WithBounceIn = false;
    bool m_WithBounceOut = false;
    float m_BounceTime = 0.15f;                 // the bounce's share of the time, 0 to 1
    float m_BounceRange = 5;                    // how far the bounce goes, in tens of units
    bool m_PlaySwooshSound = false;             // its screen plays the sound when the element is half way
    bool m_BlockTransitionOut = false;
    Ref<CanvasManager> m_ParentCanvasManager;   // if null, the nearest among the parents
    Ref<engine::CanvasGroup> m_AdditionalFadingGroup;

    // Set by Initialize.
    Ref<engine::RectTransform> m_RectTransform;
    Ref<engine::CanvasGroup> m_CanvasGroup;
    Ref<engine::EventTrigger> m_EventTrigger;
    Ref<engine::Button> m_Button;
    std::vector<Ref<engine::Text>> m_Texts;
    Vec3 m_OriginalScale{1};
    Vec3 m_OriginalPos;                         // anchored position
    Vec2 m_Size;

    bool m_TransitionActive = false;
    bool m_BlockTransition = false;
    bool m_BlockHalfTimeEvent = false;
    engine::Event<> OnInitializeFinish;
    engine::Event<> OnTransitionInStart, OnTransitionOutStart, OnTransitionStart;
    engine::Event<> OnTransitionHalfTimeIn, OnTransitionHalfTimeOut;
    engine::Event<> OnTransitionInEnd, OnTransitionOutEnd, OnTransitionEnd;

    /// Stores the current position as that of the shown element. The element then counts as hidden, though in a level it stays
    /// visible. Only the first call counts.
    virtual void Initialize();
    bool IsInitialized() const { return m_IsInitialized; }
    virtual bool IsShown() const { return m_IsShownInner; }
    virtual void SetIsShown(bool shown) { m_IsShownInner = shown; }

    /// Returns false if blocked or already shown. A duration below 0 is the usual one; `skipShownCheck` has no effect.
    virtual bool FadeIn(bool skipDelay = false, bool skipShownCheck = false, float duration = -1);
    /// Returns false if `m_BlockTransition` is set, or the element still moves or (unless forced) is already hidden. With
    /// `m_BlockTransitionOut` the element stays visible, but counts as hidden.
    virtual bool FadeOut(bool skipDelay = false, bool force = false);
    void AbbortTransitionAndFadeOut();
    /// Without transition and events.
    void HideAtOnce();
    bool IsLeaving() const { return m_TransitionActive && way.direction < 0; }
    void StartTransition(bool transitionIn, float duration, bool skipDelay);
    float GetCurrentTransitionDuration() const { return m_TransitionDuration; }

    float CanvasGroupAlpha() const { return m_CanvasAlpha; }
    void SetCanvasGroupAlpha(float alpha);
    void InitializeTransitionComponents();
    void CalculateSize();

    // Derived classes bind these to m_EventTrigger.
    virtual void OnMove(const engine::PointerEvent&) {}
    virtual void OnHighlight(const engine::PointerEvent&) {}
    virtual void OnHighlightEnd(const engine::PointerEvent&) {}
    virtual void OnSubmit(const engine::PointerEvent&) {}
    virtual void OnCancel(const engine::PointerEvent&) {}
    virtual void OnPointerClick(const engine::PointerEvent&) {}

    void Tick() override;

private:
    /// A value that goes from `start` to `end`. If `middleAt` is below 1, it passes `middle` after that part of the time.
    template<class T>
    struct Track {
        bool isUsed = false;
        T start{}, middle{}, end{};
        float middleAt = 1;

        T At(float part) const;
    };

    /// What changes during a transition.
    struct Way {
        int direction = 0;      // 1 in, -1 out, 0 when nothing changes
        Track<Vec3> place, angles;
        Track<float> scale, alpha;
    };

    float UsualDuration() const;
    Way WayOf(TransitionType type, bool isIn) const;
    Track<Vec3> MoveFrom(Vec2 side, bool isIn) const;
    void Pose(float part);
    void EndTransition();

    bool m_IsInitialized = false;
    bool m_IsShownInner = true;
    bool m_HalftimeEventOnce = true;
    bool catchesPointers = false;
    float m_CanvasAlpha = 1;
    float m_TransitionTimer = 0;                // below 0 during the delay
    float m_TransitionDuration = 0;
    Way way;
};

/// Stretches an element's height along a curve while it comes in. When the element begins to leave, it gets the height of the
/// curve's beginning.
class ExtendedTransition : public Component {
public:
    Ref<MenuElement> m_MenuElement;
    engine::Curve m_TransitionCurve;            // factor of the height; the curve's time runs from 0 to 1
    float m_ExtraDuration = 0;                  // seconds beyond the element's own

    void OnCreate() override;
    void Tick() override;

private:
    void OnInStart();
    void OnOutStart();
    void OnStart();
    void Stretch(float part) const;

    bool isComingIn = false;
    float transitionDuration = 0;
    float transitionTimer = 0;
    Vec3 originalLocalScale{1};
};

} // namespace Vask
