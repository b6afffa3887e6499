/*
 * Drives the main menu with the input a player would give, and finds its widgets by path, screen
 * or label. OpenMenu brings up the menu; Click and Push spread their input over several frames and
 * end in Settle, so the next call meets a menu at rest. The lookups read the live hub, so they
 * need an open menu, and Widget and TagOf throw if nothing matches.
 */
#include "support/game/MenuTest.h"

#include "engine/content/Scenes.h"
#include "engine/input/InputFeed.h"
#include "engine/input/Pad.h"
#include "engine/input/Touch.h"
#include "engine/ui/Pointer.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/hub/ConsistentCanvasManager.h"
#include "frontend/widgets/MenuButtonPanel.h"
#include "frontend/widgets/MenuClickButton.h"
#include "frontend/widgets/MenuTag.h"
#include "tools/flight/ScreenPlaces.h"

using namespace Vask;

void MenuTest::OpenMenu(MenuWish wish, bool isTablet) {
    StartAnew(isTablet);
    const Ref shortcut = MenuShortcut::Take(std::move(wish));
    engine::Scenes::Load("StartupScene", engine::Scenes::Alone);
    // The menu counts as open once the shortcut's Ref has turned false. The wait has the default
    // patience of 30 seconds.
    StepUntil([&] { return !shortcut; });
}

void MenuTest::Settle(Caller caller) {
    // Input that was just fed needs these frames to set something moving; without them the hub
    // could still look at rest.
    Step(2);
    // The state is tested first, so the hub is no longer asked once the menu has given way to a
    // level.
    StepUntil([&] { return State() != GameState::MAIN_MENU || Hub().IsAtRest(); }, 30, caller);
}

void MenuTest::Click(const SceneObject& widget, Device device) {
    const Vec2 place = ScreenPlaces::Of(widget).value();
    const SceneObject* hit = engine::Pointer::ObjectAt(place);
    // A part inside the widget, such as its label, counts as a hit. A failure here does not stop
    // the click.
    EXPECT_TRUE(hit && hit->IsChildOf(widget)) << widget.Describe() << " cannot be reached; there is " << (hit ? hit->Describe() : "nothing");
    const int pointer = device == Device::Mouse ? engine::Touch::mouse : 0;
    if (device == Device::Mouse) {
        engine::InputFeed::MoveMouse(place);
        Step();
    }
    engine::InputFeed::PutFinger(pointer, place);
    Step(3);
    engine::InputFeed::LiftFinger(pointer);
    Settle();
}

void MenuTest::Push(Device device, Control control, int slot) {
    using engine::Key, engine::PadControl;
    // Control is the index, so the rows must keep the order of that enum. One pad axis serves two
    // controls: Down is row 1, which is DPadY at -1.
    static constexpr struct {
        Key key;
        PadControl button;
        float value = 1;
    } controls[] = {{Key::UpArrow, PadControl::DPadY}, {Key::DownArrow, PadControl::DPadY, -1}, {Key::LeftArrow, PadControl::DPadX, -1},
                    {Key::RightArrow, PadControl::DPadX}, {Key::Return, PadControl::A}, {Key::Escape, PadControl::B}, {Key::X, PadControl::X},
                    {Key::Y, PadControl::Y}, {Key::Q, PadControl::LeftBumper}, {Key::E, PadControl::RightBumper}};
    const auto& pushed = controls[int(control)];
    if (device == Device::Pad) {
        MovePad(pushed.button, 0, slot);        // plugs the pad in if it is new
        Step(2);
        MovePad(pushed.button, pushed.value, slot);
        Step();
        MovePad(pushed.button, 0, slot);
    } else {
        Press(pushed.key);
    }
    Settle();
}

SceneObject& MenuTest::Widget(std::string_view path) {
    SceneObject* widget = Hub().object->Find("Screen/Stage/Screens")->Find(path);
    if (!widget) throw std::runtime_error(engine::ToText("no screen has ", path));
    return *widget;
}

SceneObject& MenuTest::TagOf(std::string_view screenOrLabel) {
    // The first tag that matches wins. One without a canvas manager can be found by its label
    // alone.
    for (const Ref<MenuTag>& tag : Hub().m_MenuStates)
        if (tag->m_TagTextMacro == screenOrLabel || (tag->m_AssociatedCanvasManager && tag->m_AssociatedCanvasManager->object->name.Text() == screenOrLabel))
            return *tag->object;
    throw std::runtime_error(engine::ToText("this menu has no tag for ", screenOrLabel));
}

SceneObject& MenuTest::BackButton() { return *Hub().m_ConsistentCanvas->m_ButtonPanel->m_BackButton->object; }

std::string MenuTest::OpenScreens() {
    std::string names;
    for (const SceneObject& object : Widget("").Children())
        if (auto* screen = object.Get<CanvasManager>(); screen && screen->IsUp()) names += (names.empty() ? "" : " ") + object.name.Text();
    return names;
}
