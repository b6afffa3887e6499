/*
 * Drives menu widgets step by step and compares their position, scale, alpha and input state with
 * values worked out by hand. The fixture supplies one small screen; a test puts elements or boxes
 * into the scene, starts a fade or an update and lets simulated frames pass, sixty to a second.
 * Places follow from the screen's size and an element's home position, so a change to either moves
 * the expected numbers. An expectation holds only for the steps counted up to it.
 */
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GlobalController.h"
#include "frontend/widgets/ButtonEffects.h"
#include "frontend/widgets/CanvasManager.h"
#include "frontend/widgets/ConfirmPopup.h"
#include "frontend/widgets/LayoutHelpers.h"
#include "support/SceneTest.h"

using namespace Vask;
using engine::RectTransform;
using enum MenuTransitionType;

namespace {

class MenuElementTest : public SceneTest {
protected:
    // `screen` already exists here, because member initializers run before this body. Its edges
    // lie 500 to the sides of the middle and 250 above and below it.
    MenuElementTest() { RectTransform::Of(*screen->object).SetSizeDelta({1000, 500}); }

    // The kind is set for both ways, so a test can fade the element in and out without more
    // set-up.
    template<class T = MenuElement>
    T* Element(MenuTransitionType type, Vec2 home = {0, 100}) {
        T* element = Make<T>(screen->object);
        element->m_TransitionIn = element->m_TransitionOut = type;
        RectTransform::Of(*element->object).SetAnchoredPosition(home);
        return element;
    }

    RectTransform* Box(SceneObject* parent, Vec2 at, Vec2 size) {
        RectTransform& box = RectTransform::Of(*Make("Box", parent));
        box.SetAnchoredPosition(at);
        box.SetSizeDelta(size);
        return &box;
    }

    CanvasManager* screen = Make<CanvasManager>();
};

TEST_F(MenuElementTest, EachKindTakesItsOwnWay) {
    // A row samples a fade `seconds` after it began. MOVE_IN_TOP ends at 600, the home of 100 plus
    // the screen's height of 500. MOVE_IN_BOTTOM with a bounce is 50 beyond its home at 0.85
    // seconds on the way in, and again at 0.15 on the way out.
    const struct {
        MenuTransitionType type;
        bool isIn, bounces;
        float seconds;
        Vec2 place;
        float scale, alpha;
    } rows[] = {{STAMP, true, false, 0.5f, {0, 100}, 1.417f, 0.5f},      {STAMP, true, false, 0.8f, {0, 100}, 0.95f, 0.8f},
                {STAMP, false, false, 0.6f, {0, 100}, 0.9f, 0.4f},       {SCALE_BOTTOM, true, false, 0.5f, {0, -250}, 0.5f, 1},
                {MOVE_IN_BOTTOM, true, true, 0.85f, {0, 150}, 1, 1},     {MOVE_IN_BOTTOM, false, true, 0.15f, {0, 150}, 1, 1},
                {MOVE_IN_LEFT, true, false, 0.25f, {-900, 100}, 1, 1},   {MOVE_IN_TOP, false, false, 2, {0, 600}, 1, 1},
                {INSTANT, true, false, 0.05f, {0, 100}, 1, 0.5f},        {FADE, false, false, 2, {0, 100}, 1, 0}};
    for (const auto& row : rows) {
        SCOPED_TRACE(engine::ToText(row.type, " at ", row.seconds));
        MenuElement* element = Element(row.type);
        element->m_WithBounceIn = element->m_WithBounceOut = row.bounces;
        element->FadeIn();
        if (!row.isIn) {
            // 70 steps are more than a second, so the way in is over. FadeOut refuses to start
            // while a fade is running.
            Step(70);
            ASSERT_TRUE(element->FadeOut());
        }
        // Rounds to the nearest step and adds one: 0.5 seconds give int(31.5) = 31 steps.
        Step(int(row.seconds * 60 + 1.5f));
        EXPECT_LT(glm::length(element->m_RectTransform->AnchoredPosition() - row.place), 0.5f);
        EXPECT_NEAR(element->object->LocalScale().x, row.scale, 0.01f);
        EXPECT_NEAR(element->m_CanvasGroup->alpha, row.alpha, 0.01f);
        EXPECT_EQ(element->m_CanvasGroup->blocksRays, row.alpha > 0);
    }
}

TEST_F(MenuElementTest, AScreenWaitsForItsSlowestElementAndSparesWhatItIsTold) {
    MenuElement *quick = Element(FADE), *slow = Element(FADE), *own = Element(FADE);
    quick->m_OverrideTransitionTime = slow->m_OverrideTransitionTime = true;
    quick->m_NewTransitionTime = 0.5f;
    slow->m_NewTransitionTime = 1.5f;
    slow->m_TransitionInDelay = screen->m_TransitionInDelay = 0.25f;
    own->m_TransitionInWithCanvas = false;
    screen->Initialize(false, nullptr);
    screen->TransitionIn(true);
    EXPECT_EQ(quick->GetCurrentTransitionDuration(), 1) << "no element is faster than its screen";
    EXPECT_FALSE(own->IsShown());
    EXPECT_FALSE(quick->FadeIn());
    EXPECT_FALSE(quick->FadeOut(false, true)) << "a running fade does not turn round";
    // The delays of the screen and of `slow` add to its own time: 0.25 + 0.25 + 1.5 = 2 seconds,
    // or 120 steps.
    Step(118);
    EXPECT_TRUE(screen->IsInTransition());
    Step(6);
    EXPECT_FALSE(screen->IsInTransition());

    screen->TransitionOut({slow});
    // `slow` is spared, so its 1.5 seconds (90 steps) do not hold up the screen. After 68 steps
    // the fades are over but the screen still counts as shown; by step 76 it is down.
    Step(68);
    EXPECT_TRUE(screen->m_IsShown && !screen->IsUp() && !screen->IsInTransition());
    Step(8);
    EXPECT_FALSE(screen->m_IsShown || quick->IsShown());
    EXPECT_EQ(slow->CanvasGroupAlpha(), 1);
    screen->TransitionOut({});
    EXPECT_FALSE(screen->IsInTransition());
}

TEST_F(MenuElementTest, ANoticeHoldsItsScreenUntilItHasLeft) {
    auto* notice = Element<ConfirmPopup>(INSTANT);
    notice->FadeIn();
    Step(30);
    EXPECT_TRUE(screen->InputBlocked());
    Touch({5, 5});
    Step(2);
    EXPECT_FALSE(notice->IsShown());
    // The notice counts as hidden once it begins to leave, but input stays blocked until its fade
    // has ended.
    EXPECT_TRUE(screen->InputBlocked());
    Step(10);
    EXPECT_FALSE(screen->InputBlocked());
}

TEST_F(MenuElementTest, APressThatEndsInThePauseIsTakenBackOnce) {
    auto* global = Make<GlobalController>();
    auto* button = Make<ButtonEffects>();
    button->ScalingEffect = {button->object};
    button->ScalingEffectSize = 0.5f;
    // Returns the scale right after the event, without a step, so it shows what OnPointer alone
    // has done.
    const auto point = [&](GameState state, engine::PointerEventKind kind) {
        global->InternalCurrentGameState = state;
        engine::PointerEvent event;
        event.kind = kind;
        button->OnPointer(event);
        return button->object->LocalScale().x;
    };
    EXPECT_EQ(point(GameState::GAMEPLAY, engine::PointerEventKind::Down), 0.5f);
    // A second press without a release must not shrink the button again, to 0.25.
    EXPECT_EQ(point(GameState::GAMEPLAY, engine::PointerEventKind::Down), 0.5f);
    EXPECT_EQ(point(GameState::PAUSED, engine::PointerEventKind::Up), 0.5f);
    global->InternalCurrentGameState = GameState::GAMEPLAY;
    Step(2);
    EXPECT_EQ(button->object->LocalScale().x, 1);
}

TEST_F(MenuElementTest, RectanglesFollowWhatIsInThem) {
    auto* stretch = Make<StretchByContent>();
    RectTransform *upper = Box(stretch->object, {0, -20}, {100, 40}), *lower = Box(stretch->object, {0, -100}, {50, 30});
    stretch->contentRectsX = stretch->contentRectsY = {lower, upper};
    stretch->contentOffset = {10, 0};
    // The height of 130 matches the distance of `lower`, 100, plus its height of 30, although it
    // is listed first. The width of 160 matches 100 + 50 and the offset of 10.
    stretch->UpdateSizeByContent();
    EXPECT_EQ(RectTransform::Of(*stretch->object).SizeDelta(), Vec2(160, 130));
    lower->object->SetActive(false);
    // An inactive rectangle no longer counts, which leaves a height of 20 + 40 = 60. The width is
    // cut to 105, while a maximum of 0 sets no limit.
    stretch->maxSize = {105, 0};
    stretch->UpdateSizeByContent();
    EXPECT_EQ(RectTransform::Of(*stretch->object).SizeDelta(), Vec2(105, 60));

    auto* fitter = Make<UsefulContentSizeFitter>();
    fitter->contentDirection = ContentDirection::BOTH;
    fitter->useMinSizeY = true;
    Box(fitter->object, {0, -50}, {200, 80});
    Step();
    EXPECT_EQ(fitter->rectTransform->SizeDelta(), Vec2(200, 100));
    // A single box of 80 left the height at its minimum of 100. Now the heights add up to 120
    // without the gap between the boxes, and the width stays 200.
    Box(fitter->object, {0, -150}, {200, 40});
    Step();
    EXPECT_EQ(fitter->rectTransform->SizeDelta(), Vec2(200, 120));

    EXPECT_FALSE(RectExtensions::Contains({0, 0, 4, 4}, {1, 1, 3, 3}, false));
    EXPECT_TRUE(RectExtensions::Contains({0, 0, 4, 4}, {-1, 1, 9, 1}, true)) << "a cross has no corner inside";
    EXPECT_FALSE(RectExtensions::Contains({0, 0, 4, 4}, {4, 0, 1, 1}, true));
}

} // namespace
