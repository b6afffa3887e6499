/*
 * Checks which widgets appear on which kind of device, and where widgets stand when the aspect or
 * a notch changes. The device tests hang adjusters below one parent, choose an aspect through
 * `Use` and read the result from the widgets. The profile turns the aspect into version types, and
 * the parent applies both to its adjusters. The last two tests need no profile and use the plain
 * HUD fixture.
 */
#include "engine/app/Display.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Text.h"
#include "hud/HudTest.h"
#include "hud/devices/DeviceScalers.h"
#include "hud/devices/NorviLayouts.h"
#include "hud/devices/UIAdjuster.h"
#include "hud/devices/VersionDependentUIAdjuster.h"

using namespace Vask;
using enum VersionType;

namespace {

class DeviceLayoutTest : public HudTest {
protected:
    // Without devices the dependency is switched off and the widget appears everywhere. The braces
    // are evaluated from left to right, so `empty` is asked before the list is moved away.
    UIAdjuster* Add(std::vector<VersionType> devices = {}) {
        auto* adjuster = PutWidget<UIAdjuster>("Widget", top->object);
        adjuster->uiAdjustDependency = {!devices.empty(), std::move(devices)};
        return adjuster;
    }
    // The version types are derived from the aspect, so they are set up before the parent compares
    // them with what its widgets ask for.
    void Use(AspectType aspect) {
        profile->aspectType = aspect;
        profile->SetupVersionTypes();
        top->AdjustAspectUIObjects(aspect);
        top->AdjustVersionDependentUIObjects();
    }

    HardwareProfile* profile = Make<HardwareProfile>();
    VersionDependentUIAdjuster* top = PutWidget<VersionDependentUIAdjuster>("Top");
};

} // namespace

TEST_F(DeviceLayoutTest, EveryDeviceShowsWhatIsMadeForIt) {
    const UIAdjuster *everywhere = Add({TOUCH, JOYPAD}), *pads = Add({JOYPAD}), *tablets = Add({TABLET}), *always = Add();
    UIAdjuster* otherGame = Add({TOUCH});
    // TOUCH alone would let this widget appear. The version of the game does not match, and both
    // conditions have to hold.
    otherGame->uiAdjustGameplayDependency = {true, GameplayVersion::MOBILE_VERSION};
    user->gameplayVersion = GameplayVersion::CONSOLE_VERSION;
    // One matching type is enough, so `everywhere` appears in all rows. TABLET fits only the wide
    // landscape and not the 4:3 one, and JOYPAD only the TV.
    const struct {
        AspectType aspect;
        bool pads, tablets;
    } rows[] = {{AspectType::PORTRAIT, false, false}, {AspectType::LANDSCAPE, false, true}, {AspectType::LANDSCAPE_4_3, false, false},
                {AspectType::LANDSCAPE_TV, true, false}};
    for (const auto& row : rows) {
        SCOPED_TRACE(engine::NameOf(row.aspect));
        Use(row.aspect);
        EXPECT_TRUE(everywhere->object->IsActive() && always->object->IsActive());
        EXPECT_EQ(pads->object->IsActive(), row.pads);
        EXPECT_EQ(tablets->object->IsActive(), row.tablets);
        EXPECT_FALSE(otherGame->object->IsActive());
        EXPECT_FALSE(VersionDependentUIAdjuster::CheckAllowance(*otherGame));
    }
}

TEST_F(DeviceLayoutTest, TheScreenTellsOlderTabletsFromPhones) {
    using enum AspectType;
    // At a height of 720, a width of 960 is 4:3 and 1280 is 16:9. Only the two landscape kinds
    // change into each other; TV and portrait stay whatever the width.
    const struct {
        AspectType before;
        int width;
        AspectType after;
    } rows[] = {{LANDSCAPE, 960, LANDSCAPE_4_3}, {LANDSCAPE_4_3, 1280, LANDSCAPE}, {LANDSCAPE_TV, 960, LANDSCAPE_TV}, {PORTRAIT, 960, PORTRAIT}};
    for (const auto& row : rows) {
        profile->aspectType = row.before;
        engine::Screen::width = row.width;
        profile->FollowScreen();
        EXPECT_EQ(profile->aspectType, row.after) << engine::NameOf(row.before);
    }
}

TEST_F(DeviceLayoutTest, ValuesOfADeviceFallBackToLandscape) {
    UIAdjuster* adjuster = Add();
    auto* text = adjuster->object->Add<engine::Text>();
    adjuster->uiAdjustPosition.useAdjuster = adjuster->uiAdjustText.useAdjuster = true;
    adjuster->uiAdjustPosition.portrait = {1, 0};
    adjuster->uiAdjustPosition.landscape = {2, 0};
    // This value is set but not switched on, so the 4:3 row still expects the 2 of landscape.
    adjuster->uiAdjustPosition.ipad = {3, 0};
    adjuster->uiAdjustText.originalFontSize = 30;
    adjuster->uiAdjustText.overwriteTv = true;
    // The TV value is a factor on the original size: 30 * 1.35 = 40.5, which ends up as 40.
    adjuster->uiAdjustText.tv = 1.35f;
    const struct {
        AspectType aspect;
        float x, fontSize;
    } rows[] = {{AspectType::PORTRAIT, 1, 30}, {AspectType::LANDSCAPE_4_3, 2, 30}, {AspectType::LANDSCAPE_TV, 2, 40}};
    for (const auto& row : rows) {
        SCOPED_TRACE(engine::NameOf(row.aspect));
        Use(row.aspect);
        EXPECT_EQ(engine::RectTransform::Of(*adjuster->object).AnchoredPosition().x, row.x);
        EXPECT_EQ(text->fontSize, row.fontSize);
    }
}

TEST_F(HudTest, ANotchCoversNothing) {
    engine::Display::SetNotch(0.1f);
    // The canvas is now 640 units wide, so a tenth of it is 64 and not 128. The step lets the
    // canvas take its new size before the mover is made.
    canvas->referenceResolution = {640, 360};
    Step();
    auto* moved = PutWidget<NotchMover>("Corner");
    EXPECT_FLOAT_EQ(engine::RectTransform::Of(*moved->object).AnchoredPosition().x, 64);
    engine::Display::SetNotch(0);
}

TEST_F(HudTest, ARowStandsAroundItsMiddle) {
    auto* row = PutWidget<NorviCenterElements>("Row");
    row->extraSpace = 30;
    // The pivot is moved to the middle of each child, so the places below are centres. The 7 must
    // have no effect, since the row sets each place itself.
    for (float width : {100.0f, 50.0f, 100.0f}) Put("Child", row->object, engine::Anchors::LowerLeft, {7, 0}, {width, 10})->SetPivot({0.5f, 0});
    row->UpdateElements();
    EXPECT_EQ(engine::RectTransform::Of(*row->object).Width(), 280);
    // The width is 250 for the children plus 30, which gives each of them 10 after it. From the
    // left edge at -140 the first centre is -140 + 50 = -90, the second -30 + 25 = -5 and the
    // third 30 + 50 = 80.
    const float places[] = {-90, -5, 80};
    for (int i = 0; i < 3; ++i) EXPECT_FLOAT_EQ(engine::RectTransform::Of(*row->object->Child(i)).AnchoredPosition().x, places[i]);
}
