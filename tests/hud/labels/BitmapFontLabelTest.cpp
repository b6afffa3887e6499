/*
 * Checks how a label that builds its text from digit pictures lays out, colours and reuses those
 * pictures, and how the score display drives such a label. The fixture fills a font template with
 * sprites of known widths, hangs it on a label and reads places and colours back from the label's
 * renderer list, so the expected numbers can be worked out by hand. Labels hold plain pointers
 * into the fixture's font and sprites, which must outlive them.
 */
#include "hud/labels/BitmapFontLabel.h"

#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "hud/HudTest.h"
#include "hud/indicators/HUD_ScoreIndicator.h"
#include "hud/labels/NumberFontObject.h"
#include "save/statistics/RunStatisticsManager.h"

using namespace Vask;

namespace {

constexpr Color white{}, dark{0.1f, 0.1f, 0.1f, 1}, pale{0.5f, 0.5f, 0.5f, 1};

/// Digits are 30 units wide, the special characters 20.
class BitmapFontLabelTest : public HudTest {
protected:
    BitmapFontLabelTest() {
        auto* glyphs = font.Root()->Add<NumberFontObject>();
        for (int i = 0; i < 16; ++i) {
            sprites[i].size = {i < 10 ? 30 : 20, 50};
            glyphs->numberFontSprites.push_back(&sprites[i]);
            glyphs->numberFontOutlineSprites.push_back(&sprites[i]);
        }
    }
    BitmapFontLabel* MakeLabel(SceneObject* parent = nullptr) {
        SceneObject* object = Put("Label", parent)->object;
        // The object sleeps while its fields are assigned, so the label first becomes active with
        // font, width and outline colour in place.
        object->SetActive(false);
        auto* label = object->Add<BitmapFontLabel>();
        label->numberFontPrefab = &font;
        label->maxWidth = 1000;
        label->outlineColor = dark;
        object->SetActive(true);
        return label;
    }
    /// Returns how far to the right of the label each visible character stands.
    static std::vector<float> Places(const BitmapFontLabel& label) {
        std::vector<float> places;
        // A shorter text can leave images without a sprite in the list, and these are not
        // characters on the screen.
        for (const auto& image : label.GetRendererList())
            if (image->sprite) places.push_back(label.object->ToLocal(image->object->Position()).x);
        return places;
    }
    // Images without a sprite count as well, so a colour left behind on a spare one would show up
    // here.
    static int CountPale(const BitmapFontLabel& label) {
        return int(std::ranges::count_if(label.GetRendererList(), [](const auto& image) { return image->color == pale; }));
    }

    engine::Template font;
    engine::Sprite sprites[16];
};

} // namespace

TEST_F(BitmapFontLabelTest, PlacesCharactersSideBySide) {
    using enum StringAlignment;
    // Places are the middles of the characters. In "12 x" the digits fill 0 to 60, the space takes
    // 10 and the x fills 70 to 90, hence 15, 45 and 80. Centred at size 2 the text is 180 wide and
    // starts at -90, hence -60, 0 and 70.
    const struct {
        const char* text;
        StringAlignment alignment;
        float size, maxWidth;
        std::vector<float> places;
    } rows[] = {
        {"12 x", LEFT, 1, 1000, {15, 45, 80}},
        {"12 x", RIGHT, 1, 45, {-37.5f, -22.5f, -5}},       // half as large, to fit into 45 units
        {"12 x", CENTER, 2, 1000, {-60, 0, 70}},
        {"1?2", LEFT, 1, 1000, {15, 45}},                   // a character that the font lacks takes no room
        {"", LEFT, 1, 1000, {}},
    };
    BitmapFontLabel* label = MakeLabel();
    // Six characters come first, so that each shorter row also proves that the surplus images are
    // emptied.
    label->SetLabel("123456");
    for (const auto& row : rows) {
        label->labelAlignment = row.alignment;
        label->labelSize = row.size;
        label->maxWidth = row.maxWidth;
        label->SetLabel(row.text);
        const std::vector<float> places = Places(*label);
        ASSERT_EQ(places.size(), row.places.size()) << row.text;
        for (std::size_t i = 0; i < places.size(); ++i) EXPECT_NEAR(places[i], row.places[i], 0.001f) << row.text;
    }
}

TEST_F(BitmapFontLabelTest, ColoursOnlyTheZerosInFront) {
    BitmapFontLabel* label = MakeLabel();
    // In "00001204" the zero between 2 and 4 keeps its colour, while the space in "0 01" does not
    // end the run in front.
    for (const auto& [text, count] : {std::pair("00001204", 4), {"00000000", 8}, {"12000000", 0}, {"0 01", 2}}) {
        label->SetLabel(text);
        label->ChangeCharColors(pale, dark, '0', true, false);
        EXPECT_EQ(CountPale(*label), count) << text;
    }
    label->RestoreLabelColors(false);
    EXPECT_EQ(CountPale(*label), 0);
}

TEST_F(BitmapFontLabelTest, ACountingNumberKeepsItsPlace) {
    BitmapFontLabel* label = MakeLabel();
    label->labelAlignment = StringAlignment::RIGHT;
    label->SetLabel("99");
    // With the flag, "100" starts at -60, where the 60 units of "99" began, and grows past the
    // label's right edge.
    label->SetLabel("100", true);
    EXPECT_EQ(Places(*label), (std::vector<float>{-45, -15, 15}));
    // Without the flag the text is aligned afresh: 90 units wide, it starts at -90.
    label->SetLabel("100");
    EXPECT_EQ(Places(*label), (std::vector<float>{-75, -45, -15}));
}

TEST_F(BitmapFontLabelTest, AFontWithoutPicturesIsSaidOnce) {
    engine::Template empty;
    auto* label = Make<BitmapFontLabel>();
    label->numberFontPrefab = &empty;
    // Both texts need a picture that is lacking, yet one error is logged.
    label->SetLabel("1");
    label->SetLabel("2");
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 1);
}

TEST_F(BitmapFontLabelTest, TheScoreCountsUpInHalfASecondOfRealTime) {
    auto* statistics = Make<RunStatisticsManager>();
    game->runStatisticsManager = statistics;
    auto* score = PutWidget<HUD_ScoreIndicator>("Score");
    score->scoreZeroColor = pale;
    score->scoreColorOutline = score->scoreZeroColorOutline = dark;
    // The label has to hang below the score's object before Initialize, which fills it with eight
    // zeros.
    BitmapFontLabel* label = MakeLabel(score->object);
    score->Initialize();
    EXPECT_EQ(label->label, "00000000");
    EXPECT_EQ(CountPale(*label), 8);

    VaskTime::SetPause(true);
    statistics->IncreaseValue(RunStatisticsValues::Score, 1000);
    // Half of the half second has passed, so half of the 1000 points are shown, although the game
    // is paused.
    StepSeconds(0.25f);
    EXPECT_EQ(label->label, "00000500");
    statistics->IncreaseValue(RunStatisticsValues::Score, 500);       // the label counts on from what it shows
    // Counting restarts at 500 towards 1500 and has again covered half the way.
    StepSeconds(0.25f);
    EXPECT_EQ(label->label, "00001000");
    StepSeconds(0.3f);
    EXPECT_EQ(label->label, "00001500");
    EXPECT_EQ(CountPale(*label), 4);
    statistics->IncreaseValue(RunStatisticsValues::Score, -1200);
    // A loss is not counted down: 1500 - 1200 stands there after a single frame.
    Step();
    EXPECT_EQ(label->label, "00000300");
}

TEST_F(BitmapFontLabelTest, ACopyShowsOnlyItsOwnText) {
    BitmapFontLabel* original = MakeLabel();
    original->SetLabel("12345");
    SceneObject* copy = engine::Instantiate(original->object, original->object->Parent());
    copy->Get<BitmapFontLabel>()->SetLabel("7");
    // The copy starts with the images of five digits, and those must not show beside its own.
    const auto images = copy->GetAllInChildren<engine::Image>(engine::ActiveOnly);
    EXPECT_EQ(std::ranges::count_if(images, [](const auto* image) { return bool(image->sprite); }), 2) << "a digit and its rim";
    EXPECT_EQ(Places(*original).size(), 5u);
}
