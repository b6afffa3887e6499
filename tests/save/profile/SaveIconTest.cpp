/*
 * Counts frames to check how long the saving sign stays visible. StartAnimation shows it, and
 * StopAnimation lets it finish its pulse before it fades. Further tests start a second save during
 * the fade, and check the sign's height on a tablet.
 */
#include "save/profile/SaveIcon.h"

#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "support/game/BattleTest.h"

using namespace Vask;

namespace {

class SaveIconTest : public SceneTest {
protected:
    SaveIconTest() {
        engine::SceneObject* object = Make("Icon");
        // The object stays inactive until its pictures are set, so the component is complete when
        // it is switched on.
        object->SetActive(false);
        icon = object->Add<SaveIcon>();
        icon->saveIcon = Make("Pictures");
        for (auto* image : {&icon->imgCentre, &icon->imgRingInner, &icon->imgRingOuter}) *image = Make<engine::Image>(icon->saveIcon.Get());
        object->SetActive(true);
    }

    /// Returns the number of frames until the icon is hidden.
    int TimeToHide() {
        // Stops counting at 1000, so a sign that stays on gives a wrong number rather than an
        // endless loop.
        int frames = 0;
        while (icon->saveIcon->IsActive() && frames < 1000) Step(), ++frames;
        return frames;
    }

    SaveIcon* icon;
};

TEST_F(SaveIconTest, PulsesUntilTheSaveIsDone) {
    EXPECT_FALSE(icon->saveIcon->IsActive());
    icon->StartAnimation();
    EXPECT_EQ(icon->imgCentre->color.a, 0);
    icon->StopAnimation();
    Step(31);
    EXPECT_GT(icon->imgCentre->color.a, 0.9f);
    EXPECT_NEAR(31 + TimeToHide(), 120, 5) << "in, one pulse, out: also for a save that took no time";

    icon->StartAnimation();
    Step(300);
    EXPECT_TRUE(icon->saveIcon->IsActive());
}

TEST_F(SaveIconTest, ShowsASaveThatBeginsWhileItFadesOut) {
    icon->StartAnimation();
    icon->StopAnimation();
    // A full run takes about 120 frames, so after 105 the sign is on its way out.
    Step(105);
    icon->StartAnimation();
    Step(60);
    EXPECT_TRUE(icon->saveIcon->IsActive());
    icon->StopAnimation();
    EXPECT_NEAR(TimeToHide(), 75, 8);

    // The second save begins and ends at frame 105 of the first. At frame 210 the sign must still
    // be there; had the second been ignored, it would have gone at about 120.
    for (int save = 0; save < 2; ++save) {
        icon->StartAnimation();
        icon->StopAnimation();
        Step(105);
    }
    EXPECT_TRUE(icon->saveIcon->IsActive()) << "the second was over before the sign was gone";
}

TEST_F(BattleTest, OnTabletsTheSavingSignIsAboveTheRadioAndBelowTheWordsOfTheLoadingScreen) {
    Open({.isTablet = true});
    SaveIcon& icon = *SaveIcon::Instance();
    const auto height = [&] { return engine::RectTransform::Of(*icon.saveIcon).AnchoredPosition().y; };
    icon.StartAnimation();
    EXPECT_GT(height(), 300);
    GlobalController::Instance()->LoadMainMenu();
    StepUntil([] { return LoadingScreen::Instance() && LoadingScreen::Instance()->IsLoadingScreenActive(); });
    // Gives the sign two frames to move after the loading screen appears.
    Step(2);
    EXPECT_LT(height(), 100);
}

} // namespace
