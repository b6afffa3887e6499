#include "story/cutscenes/CinematicBarsController.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "story/cutscenes/SkipHandler.h"
#include "support/SceneTest.h"
#include "world/screen/ScreenEffects.h"

using namespace Vask;

namespace {

class CinematicBarsTest : public SceneTest {
protected:
    CinematicBarsTest() {
        effects->cinematicBars = bars;
        engine::RectTransform::Of(*bars->object).SetSize({800, 600});
        for (Ref<engine::RectTransform>* bar : {&bars->upperBar, &bars->lowerBar}) *bar = &engine::RectTransform::Of(*Make("Bar", bars->object));
        bars->lowerBar->SetHeight(130);
        bars->InitializeController();
    }
    engine::Canvas* canvas = Make<engine::Canvas>();
    CinematicBarsController* bars = Make("Bars", canvas->object)->Add<CinematicBarsController>();
    ScreenEffects* effects = Make<ScreenEffects>();
    SkipHandler* skip = Make<SkipHandler>();
};

} // namespace

TEST_F(CinematicBarsTest, TheyCloseOverTheBattleAndPartAgain) {
    EXPECT_FALSE(bars->lowerBar->object->IsActive());
    EXPECT_EQ(bars->GetBarHeight(), 130);
    bars->CoverScreen(true, false);
    Step(30);
    constexpr float half = 300;
    EXPECT_NEAR(bars->upperBar->Height(), half / 2, half * 0.1f);
    EXPECT_TRUE(bars->CurrentlyCovering());
    EXPECT_FALSE(bars->CurrentlyFullyCovering());
    while (bars->currentBarState == CinematicBarState::MOVING_IN) Step();
    EXPECT_TRUE(bars->CurrentlyFullyCovering());
    EXPECT_GE(bars->upperBar->Height(), half);
    Step(70);
    EXPECT_EQ(bars->currentBarState, CinematicBarState::INACTIVE);
    EXPECT_FALSE(bars->lowerBar->object->IsActive());
}

TEST_F(CinematicBarsTest, EverybodyCanAskWhatIsSeen) {
    using enum CinematicBarState;
    const struct {
        CinematicBarState state;
        bool active, covering, fully;
    } rows[] = {{INACTIVE, false, false, false}, {HIDDEN, false, false, false}, {MOVING_IN, true, true, false},
                {SHOWN, true, false, false},     {MOVING_OUT, true, true, false}, {COVERING, true, true, true}};
    for (const auto& row : rows) {
        bars->currentBarState = row.state;
        EXPECT_EQ(bars->CurrentlyActive(), row.active) << engine::NameOf(row.state);
        EXPECT_EQ(bars->CurrentlyCovering(), row.covering) << engine::NameOf(row.state);
        for (SkippingState skipping : {SkippingState::OFF, SkippingState::ACTIVE, SkippingState::WAITING_FOR_END}) {
            skip->currentSkippingState = skipping;
            EXPECT_EQ(skip->IsSkippingActive(), skipping != SkippingState::OFF) << engine::NameOf(skipping);
            EXPECT_EQ(skip->IsSkippingActive(true), skipping != SkippingState::OFF && row.fully) << engine::NameOf(row.state);
        }
    }
}
