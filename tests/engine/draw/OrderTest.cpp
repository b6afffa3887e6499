#include "engine/draw/DrawTest.h"

#include "engine/draw/Painter.h"
#include "engine/object/Fields.h"

#include <climits>

using namespace engine;

namespace {

/// A renderer that is drawn over the finished picture.
class Panel : public Renderer {
public:
    Bounds GetBounds() const override { return Bounds({100, 50, 0}, {10, 10, 0}); }
    void Paint(Painter& painter) const override {
        painter.DrawQuads(nullptr, std::vector<PaintVertex>(4, {{100, 50}, {0, 0}, {9, 0, 0, 1}}));
    }
    bool IsOverlay() const override { return true; }
};
FIELDS(Panel, Renderer)

class OrderTest : public DrawTest {
protected:
    OrderTest() { SortingLayerNames({{"SEA", 40}, {"SKY", 7}}); }
    ~OrderTest() override { SortingLayerNames({}); }

    /// Returns how red each sprite is, in the order in which they are painted. Tests tell the sprites apart by that.
    static std::vector<float> Painted() {
        Drawing::Update();
        const DrawList& list = Drawing::Gather();
        std::vector<float> reds;
        for (std::uint32_t i = 0; i < list.vertexCount; i += 4) reds.push_back(list.vertices[i].color.r);
        return reds;
    }
};

TEST_F(OrderTest, LayerThenOrderThenDepthThenAge) {
    struct Case {
        const char* layer;
        int order;
        float depth;
        float place;    // in the order of painting
    };
    const Case cases[] = {
        {"SKY", INT_MIN, 5, 11}, {"SEA", 3, 0, 8},        {"SEA", 3, 0, 9},       {"SEA", 3, 2, 6},
        {"SEA", 3, 0.5f, 7},     {"SEA", INT_MAX, 9, 10}, {"SEA", -70000, 0, 5},  {"Default", INT_MAX, 0, 4},
        {"unknown", 0, 1, 1},    {"Default", 0, -2, 3},   {"SKY", 0, 0, 12},
    };
    for (const Case& row : cases) {
        SpriteRenderer* renderer = Put({0, 0, row.depth}, {row.place, 0, 0, 1});
        renderer->SetSortingLayer(row.layer);
        renderer->sortingOrder = row.order;
    }
    Put({0, 0, 0}, {2, 0, 0, 1})->sortingLayer = SortingLayer(-1);      // a layer without a name
    EXPECT_EQ(Painted(), (std::vector<float>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}));
}

TEST_F(OrderTest, CamerasByTheirOrderAndOverlaysLast) {
    Make<Panel>();
    Put({0, 0, 0}, {1, 0, 0, 1})->object->SetLayer(3);
    Put({0, 0, 0}, {2, 0, 0, 1})->object->SetLayer(4);
    camera->layers = {Layer(3)};
    camera->order = 5;
    MakeCamera()->layers = {Layer(4)};
    EXPECT_EQ(Painted(), (std::vector<float>{2, 1, 9}));
}

// Sprites that differ in texture, shader and parameters must not cost more draw calls, although their order is strict.
TEST_F(OrderTest, FewDrawCallsWhateverTheMix) {
    Texture pictures[] = {{64, 64}, {128, 32}, {2048, 2048}};
    for (Texture& picture : pictures) picture.hasMargin = true;
    Texture letters(64, 64, Texture::Content::Coverage, 3);
    std::unique_ptr<Sprite> sprites[] = {Sprite::Of(pictures[0]), Sprite::Of(pictures[1]), Sprite::Of(pictures[2]),
                                         Sprite::Of(letters)};
    Material glowing, white, gone, shining;
    glowing.shader = "Additive";
    white.shader = "Whitening";
    gone.shader = "Dissolve";
    shining.shader = "Glow";
    Material* materials[] = {nullptr, &glowing, &white, &gone};
    for (int i = 0; i < 60; i++) {
        SpriteRenderer* renderer = Put({0, 0, 0});
        renderer->sprite = sprites[i / 4 % 4].get();
        renderer->material = materials[i % 4];
        renderer->parameters.Set(ParameterId("_AlphaFactor"), float(i) / 60);
        renderer->sortingOrder = i;
    }
    Painted();
    EXPECT_EQ(Drawing::LastCounts().drawCalls, 1);
    EXPECT_EQ(Drawing::LastCounts().renderers, 60);

    // This sprite is drawn second, with another shader program. So those before and after it need draw calls of their own.
    Put({0, 0, 0})->material = &shining;
    Painted();
    EXPECT_EQ(Drawing::LastCounts().drawCalls, 3);
}

TEST_F(OrderTest, ARendererThatThrowsIsReportedAndTheOthersAreDrawn) {
    Put({0, 0, 0}, {1, 0, 0, 1});
    SpriteRenderer* broken = Put({0, 0, 0}, {2, 0, 0, 1});
    Put({0, 0, 0}, {3, 0, 0, 1});
    Drawing::Update();
    broken->sprite = nullptr;                   // after it was found to be visible, and before it is painted
    EXPECT_EQ(Drawing::Gather().vertexCount, 8u);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Object"));
}

} // namespace
