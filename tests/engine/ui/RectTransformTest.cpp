/*
 * Checks where rectangles end up when anchors, pivot, anchored position and size delta are set
 * from code, from content or by an animation clip. The expected numbers are pixels or world units,
 * compared with the object's position, which is the place of its pivot, or with the corners of its
 * world area. Direct writes are read back at once. Where the screen, the canvas settings or a clip
 * changes something, a Step comes first so that the canvas and its children can follow.
 */
#include "engine/ui/UiTest.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "engine/content/ObjectBuilder.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"

using namespace engine;

namespace {

using RectTransformTest = UiTest;

void ExpectNear(Vec2 actual, Vec2 expected, const std::string& what = "") {
    EXPECT_NEAR(actual.x, expected.x, 0.01f) << what;
    EXPECT_NEAR(actual.y, expected.y, 0.01f) << what;
}

TEST_F(RectTransformTest, EveryValueStaysAsItWasWrittenInAnyOrder) {
    const std::vector<void (*)(RectTransform&)> writes = {
        [](RectTransform& rect) { rect.SetAnchorMin({0, 0.5f}); },
        [](RectTransform& rect) { rect.SetAnchorMax({1, 0.5f}); },
        [](RectTransform& rect) { rect.SetPivot({0, 1}); },
        [](RectTransform& rect) { rect.SetAnchoredPosition({10, 20}); },
        [](RectTransform& rect) { rect.SetSizeDelta({-40, 60}); },
    };
    // Every round begins with another write and goes once around the list, which gives five
    // orders. Put starts from other values, so a write that got lost or disturbed an earlier one
    // would show.
    for (std::size_t first = 0; first < writes.size(); first++) {
        RectTransform& rect = Put("Rect", nullptr, {1, 2}, {3, 4});
        for (std::size_t i = 0; i < writes.size(); i++) writes[(first + i) % writes.size()](rect);
        // The anchors span the canvas from 0 to 1280 at half height, so the width is 1280 - 40 =
        // 1240. The pivot, the upper left corner, stands at 0 + 10 and 360 + 20.
        ExpectNear(rect.Size(), {1240, 60});
        ExpectNear(Vec2(rect.object->Position()), {10, 380});
        ExpectNear(rect.WorldArea().Min(), {10, 320});
        ExpectNear(rect.WorldArea().Max(), {1250, 380});
    }
}

TEST_F(RectTransformTest, FollowsScreenAndParentsThatAreSwitchedOff) {
    canvas->referenceResolution = {1920, 1080};
    // Between anchors in all four corners, a negative size is a margin: 100 on the left and right,
    // 50 above and below. The corner thus lies at 1920 - 100 and 1080 - 50.
    RectTransform& panel = Put("Panel", nullptr, {0, 0}, {-200, -100});
    panel.SetAnchors(Anchors::Everywhere);
    panel.object->SetActive(false);
    RectTransform& corner = Put("Corner", panel.object, {0, 0}, {30, 30});
    corner.SetAnchors(Anchors::UpperRight);

    struct Case {
        int width, height;
        float match;
        float scale;
        Vec2 corner;        // pixels
    };
    // A match of 1 scales by height, 540 / 1080 = 0.5, and one of 0 by width, 1920 / 1920 = 1. The
    // margins scale too: at 0.5 the corner is at 1920 - 50 and 540 - 25.
    const Case cases[] = {
        {1920, 1080, 0.5f, 1, {1820, 1030}},
        {960, 540, 0.5f, 0.5f, {910, 515}},
        {1920, 540, 1, 0.5f, {1870, 515}},
        {1920, 540, 0, 1, {1820, 490}},
    };
    for (const Case& row : cases) {
        Screen::width = row.width;
        Screen::height = row.height;
        canvas->match = row.match;
        Step();
        EXPECT_FLOAT_EQ(canvas->ScaleFactor(), row.scale);
        ExpectNear(Vec2(corner.object->Position()), row.corner, ToText(row.width, " x ", row.height));
    }
}

TEST_F(RectTransformTest, PositionsAreOneValueSeenFromTwoSides) {
    RectTransform& parent = Put("Parent", nullptr, {100, 0}, {200, 100});
    RectTransform& rect = Put("Rect", parent.object, {0, 0}, {10, 10});
    rect.SetAnchors(Anchors::LowerLeft);
    rect.SetAnchoredPosition3D({5, 6, 7});
    // The parent's lower left corner is {-100, -50} seen from its middle, and {5, 6} is added to
    // that. The z passes through unchanged.
    EXPECT_EQ(rect.object->LocalPosition(), Vec3(-95, -44, 7));
    rect.object->SetLocalPosition({6666, 6666, 0});
    ExpectNear(rect.AnchoredPosition(), {6766, 6716});
    // The parent's middle is at {740, 360} in the world and its lower left corner at {640, 310},
    // so x gives 0 and y gives -2640 - 310 = -2950.
    rect.object->SetPosition({640, 360 - 3000, 0});
    ExpectNear(rect.AnchoredPosition(), {0, -2950});

    // Keeping the world place below a parent of scale 0 would mean dividing by 0, and the result
    // must stay finite all the same.
    parent.object->SetLocalScale(0);
    rect.object->SetParent(canvas->object, KeepWorld);
    rect.object->SetParent(parent.object, KeepWorld);
    EXPECT_TRUE(std::isfinite(rect.AnchoredPosition().x));

    SceneObject* copy = Instantiate(parent.object, canvas->object);
    ExpectNear(RectTransform::Of(*copy).Size(), {200, 100});
    ExpectNear(RectTransform::Of(*copy->Child(0)).AnchorMax(), {0, 0});
    // An object has one RectTransform, and the copy must not gain a second.
    EXPECT_EQ(copy->GetAll<RectTransform>().size(), 1u);
}

TEST_F(RectTransformTest, ContentNamesItsAnchors) {
    Problems problems;
    const std::optional<Data> data = ParseYaml(R"(
- name: Menu
  components: [Canvas: {referenceResolution: [1280, 720]}]
  children:
    - {name: Hanging, at: [0, -40], components: [Image: {}, RectTransform: {anchors: UpperCenter, sizeDelta: [300, 90]}]}
    - {name: Off, active: false, at: [5, 5], components: [RectTransform: {anchors: LowerLeft, pivot: [1, 1]}]}
    - {name: Bar, components: [RectTransform: {anchors: BottomEdge, sizeDelta: [-80, 20]}]}
)", "menu.yaml", problems);
    ASSERT_TRUE(data);
    Scene& scene = Scene::Open("Menu");
    scene.BeginBuilding();
    ObjectBuilder(scene, &problems).Build(data->Items());
    scene.Wake();
    // GoogleTest evaluates the message only when the check fails, so Lines()[0] is not reached
    // with an empty list.
    EXPECT_TRUE(problems.Lines().empty()) << problems.Lines()[0];

    struct Case {
        const char* name;
        Vec2 low, high;         // corners in pixels
    };
    // Named anchors in content bring their pivot along: Hanging has its upper edge at 720 - 40 =
    // 680, and Bar stands on the lower edge of the screen. A pivot that is written out wins, so
    // Off ends at {5, 5} with its upper right corner.
    for (const Case& row : {Case{"Hanging", {490, 590}, {790, 680}}, Case{"Off", {-95, -95}, {5, 5}}, Case{"Bar", {40, 0}, {1240, 20}}}) {
        const Rect area = RectTransform::Of(*scene.Roots().First()->Find(row.name)).WorldArea();
        ExpectNear(area.Min(), row.low, row.name);
        ExpectNear(area.Max(), row.high, row.name);
    }
}

TEST_F(RectTransformTest, ClipsMoveWhatIsInside) {
    RectTransform& panel = Put("Panel", nullptr, {0, 0}, {100, 100});
    RectTransform& corner = Put("Corner", panel.object, {0, 0}, {10, 10});
    corner.SetAnchors(Anchors::UpperRight);
    Problems problems;
    AnimationClip clip;
    const std::optional<Data> data = ParseYaml("tracks: {RectTransform.sizeDelta.x: {0: 100, 0.1: 300}}", "clip.yaml", problems);
    ReadFields(*data, clip, &problems);
    EXPECT_TRUE(problems.Lines().empty()) << problems.Lines()[0];
    ExpectNear(Vec2(corner.object->Position()), {690, 410});
    panel.object->Add<Animator>()->clip = &clip;
    // Ten steps outlast the 0.1 seconds of the track. At a width of 300 the panel's right edge is
    // at 640 + 150, and the corner goes there although no track names it.
    Step(10);
    ExpectNear(Vec2(corner.object->Position()), {790, 410});
}

TEST_F(RectTransformTest, FillsTheViewOfACamera) {
    Camera* camera = Make<Camera>();
    // The size is half the height of the view, so 72 units show the 360 of the reference, 0.2
    // each.
    camera->size = 36;
    camera->object->SetPosition({100, 200, -10});
    canvas->mode = CanvasMode::ByCamera;
    canvas->camera = camera;
    canvas->referenceResolution = {640, 360};
    RectTransform& rect = Put("Rect", nullptr, {-320, -180}, {64, 36});
    Step();
    EXPECT_FLOAT_EQ(canvas->ScaleFactor(), 2);
    // 320 * 0.2 = 64 to the left of 100 and 180 * 0.2 = 36 below 200, the lower left corner of the
    // view.
    ExpectNear(Vec2(rect.object->Position()), {36, 164});
    // Pixels count from the lower left of the screen. The rectangle is centred on that corner and
    // reaches 32 * 2 = 64 pixels to the right, so 60 is inside and 70 is not.
    EXPECT_TRUE(rect.ContainsPixel({60, 30}));
    EXPECT_FALSE(rect.ContainsPixel({70, 30}));
    EXPECT_TRUE(canvas->IsVisible());
}

} // namespace
