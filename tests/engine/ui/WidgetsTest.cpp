/*
 * Works sliders, toggles, text fields, groups, fades, layouts and fitted texts through their
 * setters and through touches and keys, then compares what they hold or show. Changes of value are
 * collected by Heard, which proves both that listeners were called and that they were not called
 * for nothing. Input, fades and layouts take effect in Step. Group states, setters, the overlay
 * and the best size of a text are checked without one, because they have to be right at once.
 */
#include "engine/ui/UiTest.h"

#include "engine/object/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace {

class WidgetsTest : public UiTest {};

// Takes values from sliders and toggles alike. A bool is stored as 1 or 0, and since Hear is
// overloaded, whoever registers it has to pick one with a cast.
struct Heard : Living {
    std::vector<float> values;
    void Hear(float value) { values.push_back(value); }
    void Hear(bool value) { values.push_back(value); }
};

TEST_F(WidgetsTest, SlidersBringValuesIntoTheirLimits) {
    Heard heard;
    auto* slider = PutImage("slider", nullptr, {0, 0}, {200, 20})->object->Add<Slider>();
    slider->fill = &Put("fill", slider->object, {0, 0}, {0, 0});
    slider->onValueChanged.Add(&heard, static_cast<void (Heard::*)(float)>(&Heard::Hear));
    slider->SetMaxValue(10);
    // 12 is cut to 10 and heard once. The second call changes nothing and stays silent, as does
    // the switch to whole numbers, since 10 is whole already.
    slider->SetValue(12);
    slider->SetValue(12);
    slider->SetWholeNumbers(true);
    // A half goes to the even neighbour, so 2.5 becomes 2.
    slider->SetValue(2.5f);
    // The upper limit falls just below 0, and the value that follows it rounds to 0.
    slider->SetMaxValue(-0.001f);
    EXPECT_EQ(heard.values, (std::vector<float>{10, 2, 0}));
    // -0 equals 0 in the comparison above, so the sign needs a check of its own.
    EXPECT_FALSE(std::signbit(slider->Value()));

    slider->SetMaxValue(10);
    // The slider spans 200 pixels around the middle, so -40 is 60 from its left end: 60 / 200 of
    // 10 is 3, and the fill is 60 wide.
    InputFeed::PutFinger(0, middle + Vec2(-40, 0));
    Step();
    EXPECT_FLOAT_EQ(slider->Value(), 3);
    EXPECT_FLOAT_EQ(slider->fill->Width(), 60);
    InputFeed::MoveFinger(0, middle + Vec2(500, 0));
    Step();
    EXPECT_FLOAT_EQ(slider->Value(), 10);
}

TEST_F(WidgetsTest, TogglesAndSelection) {
    Heard heard;
    EventSystem* system = Make<EventSystem>();
    SceneObject* first = PutImage("first", nullptr, {300, 0}, {10, 10})->object;
    system->firstSelected = first;
    auto* toggle = PutImage("toggle", nullptr, {0, 0}, {50, 50})->object->Add<Toggle>();
    toggle->mark = PutImage("mark", toggle->object, {0, 0}, {20, 20});
    toggle->onValueChanged.Add(&heard, static_cast<void (Heard::*)(bool)>(&Heard::Hear));
    EXPECT_EQ(system->Selected(), first);
    Touch(middle);
    Step(2);
    EXPECT_EQ(system->Selected(), toggle->object);
    // Neither key may do anything here. Had Return switched the toggle, another value would have
    // been heard.
    Press(Key::Return);
    Press(Key::RightArrow);
    Step(20);
    EXPECT_EQ(system->Selected(), toggle->object) << "keys do not move the selection";
    EXPECT_FLOAT_EQ(toggle->mark->Tint().a, 1);
    EXPECT_EQ(toggle->State(), SelectableState::Selected);
    // The touch has already switched it on, so only the change to false is heard.
    toggle->SetValue(true);
    toggle->SetValue(false);
    EXPECT_EQ(heard.values, (std::vector<float>{1, 0}));
    // Clearing the selection leaves it empty and does not bring back firstSelected.
    system->SetSelected(nullptr);
    EXPECT_EQ(system->Selected(), nullptr);
}

TEST_F(WidgetsTest, FieldsAreTypedIn) {
    auto* field = PutImage("field", nullptr, {0, 0}, {100, 30})->object->Add<InputField>();
    field->label = Put("label", field->object, {0, 0}, {100, 30}).object->Add<Text>();
    field->text = "é";
    // Typed before the field is being edited, so it must not turn up in the text.
    InputFeed::Type("lost");
    Touch(middle);
    Step(2);
    ASSERT_TRUE(field->IsEditing());
    // Removes the whole é, which is two bytes in UTF-8.
    Press(Key::Backspace);
    InputFeed::Type("Anna\n");
    Step(2);
    // The line break adds nothing to the text, and the caret at the end shows that editing goes
    // on.
    EXPECT_EQ(field->label->text, "Anna|");
    // Escape drops the edit and brings back the text from before it.
    Press(Key::Escape);
    Step(2);
    EXPECT_EQ(field->text, "é");

    field->takesNumbersOnly = true;
    field->BeginEdit();
    InputFeed::Type("1a2");
    Step();
    // A touch elsewhere ends the edit too, but keeps what was typed. The a was refused, while the
    // é that stood there already stays.
    Touch(middle + Vec2(300, 0));
    Step(2);
    EXPECT_FALSE(field->IsEditing());
    EXPECT_EQ(field->label->text, "é12");
}

TEST_F(WidgetsTest, GroupsCountUpToTheFirstThatIgnoresItsParents) {
    CanvasGroup* outer = canvas->object->Add<CanvasGroup>();
    CanvasGroup* inner = Put("inner", nullptr, {0, 0}, {10, 10}).object->Add<CanvasGroup>();
    SceneObject* widget = Put("widget", inner->object, {0, 0}, {10, 10}).object;
    outer->alpha = 0.5f;
    outer->interactable = false;
    inner->alpha = 0.5f;
    // The alphas multiply, 0.5 * 0.5, and one group that is not interactable is enough to block
    // the widget. Once the inner one ignores its parents, only its own values count.
    EXPECT_FLOAT_EQ(CanvasGroup::StateOf(*widget).alpha, 0.25f);
    EXPECT_FALSE(CanvasGroup::StateOf(*widget).interactable);
    inner->ignoresParentGroups = true;
    EXPECT_FLOAT_EQ(CanvasGroup::StateOf(*widget).alpha, 0.5f);
    EXPECT_TRUE(CanvasGroup::StateOf(*widget).interactable);
}

TEST_F(WidgetsTest, FadesFollowTheClockTheyWereGiven) {
    Image* image = PutImage("image", nullptr, {0, 0}, {10, 10});
    Image* other = PutImage("other", nullptr, {0, 0}, {10, 10});
    Step();
    // The last argument picks the clock: false follows the scaled time, true goes on while
    // timeScale is 0.
    image->CrossFadeAlpha(0, 0.5f, false);
    other->CrossFadeAlpha(0, 0.5f, true);
    Time::timeScale = 0;
    // 15 steps are a quarter of a second, half of the fade.
    Step(15);
    EXPECT_FLOAT_EQ(image->Tint().a, 1);
    EXPECT_NEAR(other->Tint().a, 0.5f, 0.01f);
    EXPECT_FLOAT_EQ(other->color.a, 1) << "a fade does not change the colour itself";
    // A duration of 0 sets the alpha at once, without a step.
    other->CrossFadeAlpha(1, 0, true);
    EXPECT_FLOAT_EQ(other->Tint().a, 1);
    // The stopped fade was only paused. 40 steps are more than its half second.
    Time::timeScale = 1;
    Step(40);
    EXPECT_FLOAT_EQ(image->Tint().a, 0);
}

TEST_F(WidgetsTest, LayoutsPlaceTheirChildren) {
    struct Case {
        const char* what;
        void (*add)(SceneObject& parent);
        Vec2 places[3];         // middles of the three children, relative to the parent's middle
        Vec2 size;              // of the second child
    };
    // The parent reaches from -120 to 120 and from 50 down to -50, and the children are 40 x 20,
    // 30 x 30 and 40 x 40. In the plain row the second one begins at -120 + 40 + 10 = -70, so its
    // middle is at -55.
    const Case cases[] = {
        {"row", [](SceneObject& parent) { parent.Add<HorizontalLayout>()->spacing = 10; }, {{-100, 40}, {-55, 35}, {-10, 30}}, {30, 30}},
        {"filled row", [](SceneObject& parent) {
             // Each of the three gets 240 / 3 = 80. The padding takes 10 from the bottom, which
             // leaves a height of 90 and moves the middles up to 5.
             auto* row = parent.Add<HorizontalLayout>();
             row->childWidth = row->childHeight = ChildSize::Fill;
             row->padding = {0, 10, 0, 0};
         }, {{-80, 5}, {0, 5}, {80, 5}}, {80, 90}},
        {"column", [](SceneObject& parent) { parent.Add<VerticalLayout>()->alignment = TextAlignment::MiddleCenter; }, {{0, 35}, {0, 10}, {0, -25}}, {30, 30}},
        {"grid", [](SceneObject& parent) {
             // The second column begins at -120 + 50 + 4 = -66. The third child wraps into the
             // next row, 20 + 2 lower than the first.
             auto* grid = parent.Add<GridLayout>();
             grid->cellSize = {50, 20};
             grid->columns = 2;
             grid->spacing = {4, 2};
         }, {{-95, 40}, {-41, 40}, {-95, 18}}, {50, 20}},
    };
    for (const Case& row : cases) {
        RectTransform& parent = Put("parent", nullptr, {0, 0}, {240, 100});
        RectTransform* children[3];
        for (int i = 0; i < 3; i++) children[i] = &Put("child", parent.object, {6666, 6666}, Vec2(20 + 10 * i));
        children[0]->SetSizeDelta({40, 20});
        // Inactive children take no room. At this size it would upset every expected place if it
        // counted.
        Put("off", parent.object, {0, 0}, {500, 500}).object->SetActive(false);
        row.add(*parent.object);
        Step();
        for (int i = 0; i < 3; i++) {
            const Vec2 place = children[i]->WorldArea().Center() - middle;
            EXPECT_NEAR(place.x, row.places[i].x, 0.01f) << row.what << i;
            EXPECT_NEAR(place.y, row.places[i].y, 0.01f) << row.what << i;
        }
        EXPECT_EQ(children[1]->Size(), row.size) << row.what;
        // The layout placed this child in the step before. It must not pull it back when something
        // else moves it afterwards.
        children[2]->SetAnchoredPosition({6666, 0});
        Step();
        EXPECT_EQ(children[2]->AnchoredPosition().x, 6666) << row.what << ": what moves by itself is left alone";
        DestroyNow(parent.object);
    }
}

TEST_F(WidgetsTest, WordsOfTheOverlayStandInTheirBox) {
    const Rect box{10, 20, 100, 30};
    Overlay& overlay = Overlay::Get();
    overlay.Label(box, "words");
    // The text is there right after the call, and its area is compared in world units with the
    // box.
    const Rect place = overlay.object->GetInChildren<Text>(ActiveOnly)->Rectangle().WorldArea();
    EXPECT_EQ(place.Min(), box.Min());
    EXPECT_EQ(place.Max(), box.Max());
}

TEST_F(WidgetsTest, RectanglesGrowWithTheirTexts) {
    RectTransform& box = Put("box", nullptr, {0, 0}, {200, 10});
    auto* column = box.object->Add<VerticalLayout>();
    column->childWidth = ChildSize::Fill;
    column->childHeight = ChildSize::Preferred;
    column->padding = {10, 10, 10, 10};
    box.object->Add<ContentSizeFitter>();
    Text* text = Put("text", box.object, {0, 0}, {10, 10}).object->Add<Text>();
    text->text = "One line";
    Step();
    const float low = box.Height();
    text->text = "Far more than fits into a single line of this little box";
    Step();
    // The fill leaves 200 - 2 * 10 for the text. Its wrapped height then sets the height of the
    // box, with 10 above and 10 below, all within a single step.
    EXPECT_FLOAT_EQ(text->Rectangle().Width(), 180);
    EXPECT_GT(box.Height(), low * 2);
    EXPECT_FLOAT_EQ(box.Height(), text->PreferredHeight() + 20);
    EXPECT_FLOAT_EQ(text->Rectangle().WorldArea().Max().y, box.WorldArea().Max().y - 10);

    // With the box switched off no layout sets the text's rectangle, and the size of the letters
    // must still follow it when asked.
    box.object->SetActive(false);
    text->bestFit = true;
    text->maxSize = 300;
    text->text = "Fit";
    const int wide = text->PixelSize();
    text->Rectangle().SetSizeDelta(text->Rectangle().SizeDelta() * 0.5f);
    EXPECT_LT(text->PixelSize(), wide) << "known at once";
}

} // namespace
