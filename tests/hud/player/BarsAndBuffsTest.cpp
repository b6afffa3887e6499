/*
 * Drives three HUD widgets and reads back what they draw: a bar that runs on a timer, a row of
 * sorted buff icons, and a progress bar that follows the phases of a boss. Fixtures put the
 * widgets on a canvas, the tests call them and step through time, then compare fill amounts or the
 * visible icons.
 */
#include "bosses/common/Boss.h"
#include "core/types/SkillTypes.h"
#include "engine/draw/Sprite.h"
#include "hud/HudTest.h"
#include "hud/indicators/HUD_LevelProgress.h"
#include "hud/player/HUD_BarHandler.h"
#include "hud/player/HUD_BuffHandler.h"
#include "units/pools/BossPreloader.h"

using namespace Vask;

namespace {

class BarTest : public HudTest {
protected:
    BarTest() { bar->maxFillAmountMod = 1; }
    engine::Image* image = PutImage("Bar");
    HUD_BarHandler* bar = image->object->Add<HUD_BarHandler>();
};

} // namespace

TEST_F(BarTest, FillsOrEmptiesOverItsTime) {
    bar->fillTimerSpeed = 0.5f;
    bar->TriggerBarFill(10, true);
    StepSeconds(5);
    // At half speed, 5 seconds take 2.5 off a duration of 10, which leaves 0.75.
    EXPECT_NEAR(image->fillAmount, 0.75f, 0.01f);

    // The bar stands still while the squad may not shoot, and while its filling is blocked.
    game->BlockWingmanShooting();
    StepSeconds(5);
    game->UnBlockWingmanShooting();
    bar->blockFilling = true;
    StepSeconds(5);
    bar->blockFilling = false;
    EXPECT_NEAR(image->fillAmount, 0.75f, 0.01f);

    // Another 15.1 seconds at half speed add 7.55 to those 2.5, just past 10, so the bar is empty
    // and switched off.
    StepSeconds(15.1f);
    EXPECT_EQ(image->fillAmount, 0);
    EXPECT_FALSE(image->IsEnabled());

    bar->TriggerBarFill(10, false);
    bar->UpdateTimer(3);
    Step();
    EXPECT_FLOAT_EQ(image->fillAmount, 0.7f);
    // The 3 seconds already on the timer stay, so a duration of 6 turns 0.7 into 1 - 3/6 = 0.5.
    bar->UpdateDuration(6);
    Step();
    EXPECT_NEAR(image->fillAmount, 0.5f, 0.01f) << "three seconds are left";
    EXPECT_TRUE(image->IsEnabled());
}

namespace {

class BuffTest : public HudTest {
protected:
    BuffTest() {
        buffs->buffTemplate = PutImage("Icon")->object;
        buffs->buffRect = &PutImage("Row")->Rectangle();
        buffs->SetupUITransforms(3);
    }
    /// Returns the icons as letters, from the first one on; small letters for those that are hidden.
    std::string Shown() const {
        std::string shown;
        // Images whose sprite is not among icons add no letter; inactive ones are skipped, unlike
        // those hidden by zero alpha.
        for (const engine::Image* image : canvas->object->GetAllInChildren<engine::Image>(engine::ActiveOnly))
            for (char letter = 'A'; letter <= 'P'; ++letter)
                if (image->sprite == &icons[letter - 'A']) shown += char(image->color.a > 0 ? letter : std::tolower(letter));
        return shown;
    }
    void Show(char icon, BuffBarSorting kind, float seconds = 0) { buffs->ShowBuff(&icons[icon - 'A'], true, kind, seconds); }

    mutable engine::Sprite icons[16];
    HUD_BuffHandler* buffs = PutWidget<HUD_BuffHandler>("Buffs");
};

} // namespace

TEST_F(BuffTest, StandInOrderWithoutGaps) {
    using enum BuffBarSorting;
    Show('A', TEMP);
    Show('B', PASSIVE);
    Show('C', AURA);
    // A second call for A adds no second icon, and the kinds stand as PASSIVE, AURA, TEMP although
    // A came first.
    Show('A', TEMP);
    EXPECT_EQ(Shown(), "BCA");
    Show('D', PASSIVE);
    EXPECT_EQ(Shown(), "BDCA");
    buffs->ShowBuff(&icons[1], false, PASSIVE, -1);
    buffs->ShowBuff(&icons[1], false, PASSIVE, -1);
    buffs->ShowBuff(nullptr, true, PASSIVE, -1);
    EXPECT_EQ(Shown(), "DCA");
    buffs->ChangeImage(&icons[2], &icons[4], AURA);
    EXPECT_EQ(Shown(), "DEA");
    // Eleven more icons make 14; B then takes the fifteenth and last place, behind D as the newer
    // PASSIVE.
    for (char icon = 'F'; icon <= 'P'; ++icon) Show(icon, TEMP);
    EXPECT_EQ(Shown(), "DEAFGHIJKLMNOP");
    Show('B', PASSIVE);
    Show('C', TEMP);                    // the row is full, so C replaces the last icon
    EXPECT_EQ(Shown(), "DBEAFGHIJKLMNOC");
}

TEST_F(BuffTest, BlinkBeforeTheyEnd) {
    Show('A', BuffBarSorting::TEMP, 10);
    Show('B', BuffBarSorting::TEMP);
    int changes = 0;
    std::string last = "AB";
    const auto watch = [&](float seconds) {
        changes = 0;
        for (int i = 0; i < int(seconds * 60); ++i) {
            Step();
            changes += Shown() != last;
            last = Shown();
        }
    };
    watch(5.9f);
    EXPECT_EQ(changes, 0);
    // A ends within this stretch, 5.9 + 4.2 = 10.1 seconds in. Blinking flips its letter between A
    // and a, while B, shown with 0 seconds, stays.
    watch(4.2f);
    EXPECT_GT(changes, 15);
    EXPECT_EQ(Shown(), "B");
}

TEST_F(HudTest, ProgressFollowsTheBossAndGoesOnAfterItWasSwitchedOff) {
    auto* progress = PutWidget<HUD_LevelProgress>("Progress");
    progress->progressBar = PutImage("Bar");
    auto* boss = Make<Boss>();
    boss->phaseCount = 4;
    Make<BossPreloader>()->bossReference = boss;
    progress->Initialize();
    EXPECT_EQ(progress->progressBar->fillAmount, 0);
    boss->onPhaseFinished(1);
    StepSeconds(0.5f);
    // One of four phases aims at 0.25, and halfway through a move of one second the bar is at
    // 0.125.
    EXPECT_NEAR(progress->progressBar->fillAmount, 0.125f, 0.01f);
    boss->onPhaseFinished(2);
    StepSeconds(1.1f);
    EXPECT_FLOAT_EQ(progress->progressBar->fillAmount, 0.5f);

    boss->onPhaseFinished(3);
    StepSeconds(0.5f);
    // Switching off interrupts the move towards 0.75 halfway; the next phase must still bring the
    // bar to 4/4.
    progress->object->SetActive(false);
    Step();
    progress->object->SetActive(true);
    boss->onPhaseFinished(4);
    StepSeconds(1.1f);
    EXPECT_FLOAT_EQ(progress->progressBar->fillAmount, 1);
}
