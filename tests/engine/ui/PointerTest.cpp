/*
 * Feeds fingers, a mouse and a wheel to the engine and checks who hears of it. Input goes in
 * through InputFeed and is worked off by the steps that follow. Listeners append what reaches them
 * to one shared string, and HeardAfter steps, returns that string and empties it, so each
 * comparison covers only what came since the last one. The other tests ask Pointer directly for
 * the object at a place, or read a list, a trigger and a button after touches.
 */
#include "engine/ui/UiTest.h"

#include "engine/object/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollRect.h"

using namespace engine;

namespace {

// One string for all listeners, so it also shows the order in which different objects were
// reached.
std::string heard;

/// Writes down the pointer events that reach it. It handles only the kinds in its list.
struct Listener : Component, PointerHandler {
    std::vector<PointerEventKind> kinds;
    bool switchesOff = false;
    // A kind that is not in the list passes on to a parent. That is how a test decides which
    // object in a chain receives an event.
    bool Handles(PointerEventKind kind) const override { return std::find(kinds.begin(), kinds.end(), kind) != kinds.end(); }
    void OnPointer(const PointerEvent& event) override {
        // Pointer 0 gets no number: finger 0 on a writes "a.Down", finger 1 on b writes "b1.Down".
        heard += ToText(heard.empty() ? "" : " ", object->name.Text(), event.pointerId > 0 ? ToText(event.pointerId) : "", ".", event.kind);
        // Comes after the entry, so the event that switches the object off is still written down.
        if (switchesOff) object->SetActive(false);
    }
};
FIELDS(Listener, Component, kinds)

class PointerTest : public UiTest {
protected:
    using enum PointerEventKind;

    // The string outlives a single test, so what an earlier one left is dropped here.
    PointerTest() { heard.clear(); }

    static void Listen(SceneObject* object, std::vector<PointerEventKind> kinds) { object->Add<Listener>()->kinds = kinds; }
    std::string HeardAfter(int steps = 1) {
        Step(steps);
        return std::exchange(heard, "");
    }
};

TEST_F(PointerTest, EveryKindGoesToTheNearestWhoWantsIt) {
    Image* list = PutImage("list", nullptr, {0, 0}, {400, 400});
    Image* row = PutImage("row", list->object, {0, 0}, {200, 100});
    Image* label = PutImage("label", row->object, {0, 0}, {50, 50});
    // Added last, it would lie on top of row and label and catch the touch at the middle. As first
    // sibling it lies below them.
    PutImage("behind", list->object, {0, 0}, {300, 300})->object->SetAsFirstSibling();
    Listen(list->object, {Enter, Exit, Click, Drag});
    Listen(row->object, {Enter, Exit, Down, Up});
    Listen(label->object, {Enter});

    InputFeed::PutFinger(0, middle);
    // Enter goes to all three, from the outside in. Down has one receiver, the row, since the
    // label does not want it, and the Click later climbs past the row to the list for the same
    // reason.
    EXPECT_EQ(HeardAfter(), "list.Enter row.Enter label.Enter row.Down");
    InputFeed::LiftFinger(0);
    EXPECT_EQ(HeardAfter(3), "row.Up list.Click row.Exit list.Exit");

    // 40 pixels up is outside the label, which reaches 25, and inside the row, which reaches 50.
    // At 140 the mouse is over "behind", a child of the list, so the list is not left.
    InputFeed::MoveMouse(middle + Vec2(0, 40));
    EXPECT_EQ(HeardAfter(), "list.Enter row.Enter");
    InputFeed::MoveMouse(middle + Vec2(0, 140));
    EXPECT_EQ(HeardAfter(), "row.Exit");
    // The mouse rests here. Moving the object away from under it is enough for an Exit.
    list->object->SetPosition({6666, 6666, 0});
    EXPECT_EQ(HeardAfter(), "list.Exit");
}

TEST_F(PointerTest, WhoGotTheDownGetsTheUp) {
    Listen(PutImage("a", nullptr, {-100, 0}, {100, 100})->object, {Down, Up, Click});
    Listen(PutImage("b", nullptr, {100, 0}, {100, 100})->object, {Down, Up, Click});
    Image* c = PutImage("c", nullptr, {300, 0}, {100, 100});
    Listen(c->object, {Up, Click});

    InputFeed::PutFinger(0, middle - Vec2(100, 0));
    InputFeed::PutFinger(1, middle + Vec2(100, 0));
    EXPECT_EQ(HeardAfter(), "a.Down b1.Down");
    // Finger 0 comes up over b. The Up still belongs to a, which got the Down, and neither of them
    // gets a Click for it.
    InputFeed::MoveFinger(0, middle + Vec2(100, 0));
    InputFeed::LiftFinger(0);
    EXPECT_EQ(HeardAfter(), "a.Up") << "released over another one";
    InputFeed::LiftFinger(1);
    EXPECT_EQ(HeardAfter(), "b1.Up b1.Click");

    Touch(middle + Vec2(300, 0));
    EXPECT_EQ(HeardAfter(2), "c.Up c.Click") << "nothing here handles Down";
    // The object goes inactive while it handles Up, so the Click that came after it in the touch
    // before is dropped.
    c->object->Get<Listener>()->switchesOff = true;
    Touch(middle + Vec2(300, 0));
    EXPECT_EQ(HeardAfter(2), "c.Up") << "gone before the click";
}

TEST_F(PointerTest, HitsWhatIsSeenOnTop) {
    struct Case {
        const char* what;
        void (*change)(SceneObject& top);
        bool isHit;
    };
    // Both images lie on the same spot, so a miss on top must give the one below, not null. What
    // counts is the visible outline: a z scale of 0 leaves it as it is, and a square of 100 turned
    // by 45 degrees reaches 70.7 from its centre, so from 70 pixels away its corner still covers
    // the middle. Transparency does not count.
    const Case cases[] = {
        {"as it is", [](SceneObject&) {}, true},
        {"parked", [](SceneObject& top) { top.SetLocalPosition({6666, 6666, 0}); }, false},
        {"without size", [](SceneObject& top) { top.SetLocalScale(0); }, false},
        {"flat", [](SceneObject& top) { top.SetLocalScale({1, 1, 0}); }, true},
        {"seen from behind", [](SceneObject& top) { top.SetLocalAngles({0, 180, 0}); }, true},
        {"edge-on", [](SceneObject& top) { top.SetLocalAngles({90, 0, 0}); }, false},
        {"turned away", [](SceneObject& top) { top.SetLocalPosition({70, 0, 0}); top.SetLocalAngles({0, 0, 45}); }, true},
        {"switched off", [](SceneObject& top) { top.SetActive(false); }, false},
        {"no target", [](SceneObject& top) { top.Get<Image>()->isRayTarget = false; }, false},
        {"clear", [](SceneObject& top) { top.Get<Image>()->color.a = 0; }, true},
        {"in a clear group", [](SceneObject& top) { top.Add<CanvasGroup>()->alpha = 0; }, true},
        {"in a group without rays", [](SceneObject& top) { top.Add<CanvasGroup>()->blocksRays = false; }, false},
        {"behind", [](SceneObject& top) { top.SetAsFirstSibling(); }, false},
        {"on a lower canvas of its own", [](SceneObject& top) {
             Canvas* own = top.Add<Canvas>();
             own->sortsItself = true;
             own->sortingOrder = -1;
         }, false},
        {"cut off", [](SceneObject& top) {
             // KeepWorld leaves the image over the middle while the window stands 200 pixels
             // higher, so only the mask keeps the pointer from it.
             SceneObject* window = SceneObject::Make("Window", top.Parent());
             window->Add<RectTransform>()->SetAnchoredPosition({0, 200});
             window->Add<Mask>();
             top.SetParent(window, KeepWorld);
         }, false},
    };
    for (const Case& row : cases) {
        Image* below = PutImage("below", nullptr, {0, 0}, {100, 100});
        Image* top = PutImage("top", nullptr, {0, 0}, {100, 100});
        row.change(*top->object);
        // No step lies between the change and the question, so the answer must follow from the
        // present state of the objects.
        EXPECT_EQ(Pointer::ObjectAt(middle), row.isHit ? top->object : below->object) << row.what;
        DestroyNow(top->object);
        DestroyNow(below->object);
    }
}

TEST_F(PointerTest, DraggingAListPressesNothingInIt) {
    SceneObject* window = PutImage("window", nullptr, {0, 0}, {200, 200})->object;
    // 400 high and centred 100 below the window, the content shares its upper edge with the
    // window, which is position 1, and has 200 pixels left to scroll.
    RectTransform& content = Put("content", window, {0, -100}, {200, 400});
    SceneObject* row = PutImage("row", content.object, {0, 100}, {200, 200})->object;
    auto* list = window->Add<ScrollRect>();
    list->content = &content;
    Listen(row, {Down, Up, Click});
    EXPECT_FLOAT_EQ(list->VerticalPosition(), 1);

    InputFeed::PutFinger(0, middle);
    Step();
    InputFeed::MoveFinger(0, middle + Vec2(0, 3));
    Step();
    EXPECT_FLOAT_EQ(list->VerticalPosition(), 1) << "a finger is never quite still";
    // The first 3 pixels count as holding still and do not scroll later either: from 3 to 53 are
    // 50 pixels, 50 / 200 = 0.25, and 1 - 0.25 = 0.75.
    InputFeed::MoveFinger(0, middle + Vec2(0, 53));
    Step();
    EXPECT_FLOAT_EQ(list->VerticalPosition(), 0.75f);
    InputFeed::LiftFinger(0);
    // The row had its Down before the drag began and still gets the Up, but a drag takes away the
    // Click.
    EXPECT_EQ(HeardAfter(), "row.Down row.Up");
    EXPECT_LT(list->VerticalPosition(), 0.75f) << "glides on";
    const float caught = list->VerticalPosition();
    InputFeed::PutFinger(0, middle);
    Step(3);
    InputFeed::LiftFinger(0);
    EXPECT_EQ(HeardAfter(3), "") << "a touch only stops the gliding list";
    EXPECT_EQ(list->VerticalPosition(), caught);
    // The list rests now, so the same kind of touch is a plain click again.
    InputFeed::PutFinger(0, middle + Vec2(0, 9));
    Step();
    InputFeed::LiftFinger(0);
    EXPECT_EQ(HeardAfter(), "row.Down row.Up row.Click");
    EXPECT_GE(list->VerticalPosition(), 0);

    InputFeed::MoveMouse(middle);
    InputFeed::TurnWheel(100);
    Step();
    EXPECT_FLOAT_EQ(list->VerticalPosition(), 1);
    // Content of 50 in a window of 200 leaves nothing to scroll, so asking for 0 still gives 1.
    content.SetSizeDelta({200, 50});
    list->SetVerticalPosition(0);
    EXPECT_FLOAT_EQ(list->VerticalPosition(), 1);
    EXPECT_FLOAT_EQ(content.WorldArea().Max().y, middle.y + 100) << "content that is smaller than the window stays at its upper edge";
}

struct Door : Component {
    int opened = 0;
    void Open(int by) { opened += by; }
};
// Registers the type, and METHODS makes Open callable by its name, with the argument given as
// text.
FIELDS(Door, Component)
METHODS(Door, Open)

TEST_F(PointerTest, TriggersAndButtonsCallWhoeverAsked) {
    SceneObject* object = PutImage("button", nullptr, {0, 0}, {100, 100})->object;
    Door* door = object->Add<Door>();
    EventTrigger* trigger = object->Add<EventTrigger>();
    trigger->calls.emplace_back();
    // The trigger opens by 10 and the button by 1, so a sum of 11 proves that each called exactly
    // once.
    trigger->calls[0] = {{object, "Open", "10"}, Click};
    struct Count : Living {
        int events = 0, clicks = 0;
        Ref<EventTrigger> trigger;
        void Hear(const PointerEvent&) { events++; }
        void Click() { clicks++; }
    } count;
    EventTrigger::EntryRef first = trigger->Add(PointerEventKind::Click, &count, &Count::Hear);
    trigger->Add(Up, &count, &Count::Hear);
    Button* button = object->Add<Button>();
    button->onClick.Add(&count, &Count::Click);
    // Door has no Close. The call ends in a warning, and the Open before it still counts.
    button->calls = {{object, "Open", "1"}, {object, "Close", ""}};

    Touch(middle);
    Step(2);
    // One touch gives two events, Up and Click, because Hear is registered for both.
    EXPECT_EQ(count.events, 2);
    EXPECT_EQ(count.clicks, 1);
    EXPECT_EQ(door->opened, 11);
    EXPECT_TRUE(log.Has(LogLevel::Warning, "Close"));

    EXPECT_TRUE(trigger->Remove(first));
    EXPECT_FALSE(trigger->Remove(first));
    // The group on the canvas disables the button below it, but not the trigger. With the Click
    // entry removed, only Up still counts, so 2 becomes 3.
    canvas->object->Add<CanvasGroup>()->interactable = false;
    Touch(middle);
    Step(2);
    EXPECT_EQ(count.events, 3) << "plain events go on";
    EXPECT_EQ(count.clicks, 1);
    EXPECT_EQ(button->State(), SelectableState::Disabled);
    trigger->Clear();
    Touch(middle);
    Step(2);
    EXPECT_EQ(count.events, 3);
}

} // namespace
