/*
 * Checks how popups move in and out, how the stack in the popup manager decides which one is seen,
 * and how the tutorial box times its words and its shade. The fixture stops the game's time before
 * each test, so the animations must run on without it. Positions are compared by frame counts,
 * with a tolerance on the way and exactly at the end.
 */
#include "core/time/VaskTime.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "frontend/popups/Popup_Tutorial.h"
#include "support/game/PausedLevel.h"

using namespace Vask;
using engine::RectTransform;
using enum PopupShowType;

namespace {

class PopupTest : public PausedLevel {
protected:
    PopupTest() {
        Open();
        VaskTime::SetPause(true);
    }
    Popup* MakePopup() { return Make<Popup>(Popups().object); }
    static float Alpha(const Popup& popup) { return popup.object->Get<engine::CanvasGroup>()->alpha; }
};

TEST_F(PopupTest, EachWayPassesItsMiddleAndEndsExactly) {
    // Each row holds what is expected in the middle of the way: the place, the scale, the alpha
    // and the turn in degrees. FADE, for example, stays in place at full size with an alpha of
    // 0.5.
    const struct {
        PopupShowType type;
        Vec2 place;
        float scale, alpha, angle;
    } halfWay[] = {{SCALE_CENTER, {0, 0}, 0.5f, 1, 0},    {SCALE_BOTTOM, {0, -270}, 0.5f, 1, 0},     {FADE, {0, 0}, 1, 0.5f, 0},
                   {ROTATE, {0, 0}, 1, 0.5f, 90},         {ROTATE_BOTTOM, {0, -270}, 1, 0.5f, 90},   {MOVE_IN_TOP, {0, 270}, 1, 1, 0},
                   {MOVE_IN_BOTTOM, {0, -270}, 1, 1, 0},  {MOVE_IN_LEFT, {-480, 0}, 1, 1, 0},        {MOVE_IN_RIGHT, {480, 0}, 1, 1, 0},
                   {STAMP, {0, 0}, 1.93f, 1, 0}};
    Popup& popup = *MakePopup();
    for (const auto& row : halfWay) {
        SCOPED_TRACE(engine::NameOf(row.type));
        popup.ShowPopup(row.type, 1);
        // The popup takes one second, so 31 frames lie just past its middle at 60 frames a second.
        // The 32 further frames below make 63, which is past the end.
        Step(31);
        const RectTransform& rectangle = RectTransform::Of(*popup.object);
        EXPECT_LT(glm::distance(rectangle.AnchoredPosition(), row.place), 2);
        EXPECT_NEAR(popup.object->LocalScale().x, row.scale, 0.02f);
        EXPECT_NEAR(Alpha(popup), row.alpha, 0.02f);
        // The remainder brings the angle into the range from -180 to 180, so 270 becomes -90 and
        // then 90. A turn either way passes.
        EXPECT_NEAR(std::abs(std::remainder(popup.object->LocalAngles().y, 360)), row.angle, 1);
        Step(32);
        EXPECT_TRUE(popup.IsFullyOpen());
        EXPECT_EQ(rectangle.AnchoredPosition(), Vec2(0.5f));
        EXPECT_EQ(popup.object->LocalScale().x * Alpha(popup), 1);
        popup.HidePopup(row.type, 0.2f);
        Step(15);
        EXPECT_FALSE(popup.popupIsActive || Alpha(popup) > 0 || popup.object->Get<engine::CanvasGroup>()->blocksRays);
    }
}

TEST_F(PopupTest, TheStackShowsItsTop) {
    Popup *lower = MakePopup(), *upper = MakePopup();
    // Closes a popup that was not opened before. This must not disturb the opening that follows.
    Popups().ClosePopup(lower, FADE, 0.2f);
    Popups().OpenPopup(lower, FADE, 0.2f);
    Rest();
    Popups().OpenPopup(upper, ROTATE, 0.2f);
    Popups().OpenPopup(lower, FADE, 0.2f);
    Rest();
    EXPECT_TRUE(upper->IsFullyOpen() && !lower->popupIsActive) << "a popup that is already on the stack keeps its place";
    Popups().ClosePopup(upper, FADE, 0.2f);
    Rest();
    EXPECT_TRUE(lower->IsFullyOpen() && !upper->popupIsActive);

    Popups().OpenPopup(upper, ROTATE, 0.2f);
    Rest();
    Popups().ClosePopup(lower, FADE, 0.2f);
    Rest();
    EXPECT_TRUE(upper->IsFullyOpen()) << "closing the lower popup does not close the upper one";
    Popups().ClosePopup(upper, FADE, 0.2f);
    Rest();
    EXPECT_FALSE(upper->popupIsActive || lower->popupIsActive);

    // With this flag set, ClosePopup has no effect, and the popup must still be fully open after
    // the rest.
    lower->PreventClosedown = true;
    Popups().OpenPopup(lower, FADE, 0.2f);
    Popups().ClosePopup(lower, FADE, 0.2f);
    Rest();
    EXPECT_TRUE(lower->IsFullyOpen());
}

TEST_F(PopupTest, TheTutorialsWordsWaitForItsBoxAndItsShadeComesSlowlyAndLeavesWithIt) {
    Popup_Tutorial& box = *Popups().popup_Tutorial;
    box.ShowPopup(SCALE_CENTER, 0.25f);
    Step(10);
    EXPECT_FALSE(box.coreLabel->IsEnabled());
    Step(21);
    EXPECT_TRUE(box.coreLabel->IsEnabled());
    // The shade is measured after 31 frames, when the box is long open, and must later reach twice
    // this value. So it goes on darkening after the box has arrived.
    const float half = box.fadeBgImage->color.a;
    Rest();
    EXPECT_GT(half, 0);
    EXPECT_NEAR(box.fadeBgImage->color.a, 2 * half, 0.02f);

    box.HidePopup(SCALE_CENTER, 0.25f);
    // At 60 frames a second, 14 frames are just short of the 0.25 seconds for closing. The box is
    // still active, but the shade must be below 0.3 of the half value, about 15 percent of its
    // full strength.
    Step(14);
    EXPECT_TRUE(box.popupIsActive);
    EXPECT_LT(box.fadeBgImage->color.a, 0.3f * half);
}

} // namespace
