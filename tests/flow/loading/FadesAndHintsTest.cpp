/*
 * Exercises the full-screen fade, the random loading hint and the hint screen. Each case makes its
 * component with Make, wires by hand the widgets that the component writes to, calls it and reads
 * alpha, colour or text back. Step moves the frames on, so its arguments are the durations under
 * test.
 */
#include "core/time/VaskTime.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "support/game/TestResources.h"
#include "flow/loading/GlobalFadeOverlay.h"
#include "flow/loading/HintScreen.h"
#include "flow/loading/RandomLoadingHint.h"
#include "support/SceneTest.h"

using namespace Vask;

namespace {

class FadesAndHintsTest : public SceneTest {
protected:
    // Begins transparent, so that a fade-in has the whole way from 0 to 1 before it.
    GlobalFadeOverlay* MakeOverlay() {
        auto* overlay = Make<GlobalFadeOverlay>();
        overlay->canvasGroup = overlay->object->Add<engine::CanvasGroup>();
        overlay->canvasGroup->alpha = 0;
        return overlay;
    }
    engine::Text* MakeText() { return Make<engine::Text>(); }
};

} // namespace

TEST_F(FadesAndHintsTest, FadesTakeTheirTimeEvenInAPause) {
    GlobalFadeOverlay* overlay = MakeOverlay();
    // Set before the fade begins: a fade that ran on the paused time would stay at 0.
    VaskTime::SetPause(true);
    overlay->FadeIn(-1);
    // With -1 the alpha is about half after 15 steps and full after 32, while the fade-out with 1
    // below lasts between 50 and 62.
    Step(15);
    EXPECT_NEAR(overlay->canvasGroup->alpha, 0.5f, 0.05f);
    EXPECT_FALSE(overlay->IsFadedIn(false));
    Step(17);
    EXPECT_EQ(overlay->canvasGroup->alpha, 1);
    EXPECT_TRUE(overlay->IsFadedIn(false));

    overlay->FadeOut(0);
    EXPECT_FALSE(overlay->IsFadedIn(true)) << "at once";
    overlay->FadeOut(1);
    EXPECT_EQ(overlay->canvasGroup->alpha, 1) << "a fade-out always begins with the full overlay";
    Step(50);
    EXPECT_TRUE(overlay->IsFadedIn(true));
    Step(12);
    EXPECT_FALSE(overlay->IsFadedIn(true));
}

TEST_F(FadesAndHintsTest, InAndOutHoldsTheBlackForAMoment) {
    GlobalFadeOverlay* overlay = MakeOverlay();
    overlay->FadeInAndOut();
    Step(33);
    EXPECT_TRUE(overlay->IsFadedIn(false));
    EXPECT_EQ(overlay->canvasGroup->alpha, 1);
    Step(20);
    EXPECT_NEAR(overlay->canvasGroup->alpha, 0.5f, 0.1f);
    Step(20);
    EXPECT_EQ(overlay->canvasGroup->alpha, 0);
}

TEST_F(FadesAndHintsTest, HintsAreForASide) {
    auto* hint = Make<RandomLoadingHint>();
    hint->m_Text = hint->object->Add<engine::Text>();
    hint->m_LoadingHintMakrosAxis = {"T_AXIS"};
    // Only the axis list is filled, and with a single entry the random choice has one possible
    // outcome.
    hint->SetNewRandomText(CampaignFaction::AXIS);
    EXPECT_EQ(hint->m_Text->text, "T_HINT: T_AXIS");
    EXPECT_EQ(hint->m_Text->color.a, 1);
    hint->SetNewRandomText(CampaignFaction::ALLIES);
    EXPECT_EQ(hint->m_Text->color.a, 0) << "there is no hint for the allies";
}

TEST_F(FadesAndHintsTest, AHintScreenBringsItsTexts) {
    using engine::Data;
    // A subtitle is given although hasSubTitle is false, so a handler that ignored the flag would
    // show T_SUB.
    const Data hint = Data::Map{{"hintScreenHeadlineMakro", "T_HEAD"}, {"hintScreenSubTitleMakro", "T_SUB"}, {"hasSubTitle", false},
                                {"hintHeadlineOffset", Data::List{0, 7, 0}}};
    OpenResources({{"Hints/Stealth.prefab", "Template", Data::Map{{"components", Data::List{Data::Map{{"HintScreen", hint}}}}}}});

    auto* handler = Make<HintScreenHandler>();
    handler->hintScreenImageHolder = Make("Holder");
    handler->hintScreenHeader = MakeText();
    handler->hintScreenSubTitle = MakeText();
    handler->hintScreenDesc = MakeText();
    handler->defaultHeaderPosition = engine::Vec3(10, 20, 0);
    // A leftover that SetupHint has to clear, since the new hint shows no subtitle.
    handler->hintScreenSubTitle->text = "of the hint before";
    EXPECT_TRUE(handler->SetupHint("Hints/Stealth.prefab"));
    EXPECT_EQ(handler->hintScreenHeader->text, "T_HEAD");
    // The default position (10, 20) plus the hint's offset (0, 7) gives (10, 27).
    EXPECT_EQ(handler->hintScreenHeader->Rectangle().AnchoredPosition(), engine::Vec2(10, 27));
    EXPECT_EQ(handler->hintScreenSubTitle->text, "");

    EXPECT_FALSE(handler->SetupHint(""));
    // The children are counted a frame later, so a removal deferred to the end of the frame passes
    // as well.
    Step();
    EXPECT_EQ(handler->hintScreenImageHolder->ChildCount(), 0);
    EXPECT_FALSE(handler->SetupHint("Hints/Unknown"));
}
