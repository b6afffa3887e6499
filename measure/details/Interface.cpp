// Measures a full screen of widgets on which nothing changes.

#include "engine/app/Frame.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Drawing.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

void Widgets(benchmark::State& state) {
    Frame::Reset();
    SceneObject* canvas = SceneObject::Make("canvas")->Add<Canvas>()->object;
    // Lays the boxes out in 10 columns and 25 rows. Number 37 is in column 7 and row 3, so it goes
    // to x = 7 * 120 - 540 = 300 and y = 3 * 28 - 340 = -256. A size of 116 by 26 leaves gaps of 4
    // and 2 between neighbours.
    for (int i = 0; i < 250; i++) {
        RectTransform* box = SceneObject::Make("box", canvas)->Add<RectTransform>();
        box->SetAnchoredPosition({float(i % 10) * 120 - 540, float(i / 10) * 28 - 340});
        box->SetSizeDelta({116, 26});
        box->object->Add<Image>()->color = {0.1f, 0.2f, 0.3f, 1};
        RectTransform* label = SceneObject::Make("label", box->object)->Add<RectTransform>();
        label->SetAnchors(Anchors::Everywhere);
        label->SetSizeDelta({0, 0});
        Text* text = label->object->Add<Text>();
        text->text = "Widget " + std::to_string(i);
        text->fontSize = 18;
        label->object->Add<Outline>();
    }
    // Runs a frame and a gathering before the clock starts, so that the first-time work on new
    // widgets stays out of the result.
    Frame::Step();
    Drawing::Gather();
    for (auto _ : state) {
        Pointer::Dispatch();
        Canvas::UpdateAll();
        Drawing::Update();
        Drawing::Gather();
    }
    Frame::Reset();
}

// The 500 are 250 boxes with an image and 250 labels with a text.
BENCHMARK(Widgets)->Name("drawing a menu of 500 widgets");

} // namespace
