/*
 * Lets titles appear in a fixed set of labels and vanish from them, by fading or by changing size.
 * `ShowLabel` and `HideLabel` both go through `Take`, which stops the slot's running transition,
 * so that two never work on one label. They then start `Appear` or `Vanish` and keep the result in
 * `transitions`.
 */
#include "hud/LabelOverlay.h"

#include "core/VaskMath.h"
#include "core/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

#include <algorithm>

namespace Vask {

using engine::Text;

FIELDS(LabelOverlay, Component, labelOverlayTexts)

void LabelOverlay::OnCreate() {
    // `Take` fills `transitions`, so a label has already been asked for before this call and must
    // not be switched off here.
    if (!transitions.empty()) return;
    for (const Ref<Text>& label : labelOverlayTexts)
        if (label) label->object->SetActive(false);
}

// Ends what the slot is doing. Too high a number means the last one; null when there is none.
Text* LabelOverlay::Take(int labelIndex) {
    if (labelOverlayTexts.empty()) return nullptr;
    const auto index = std::min(std::size_t(labelIndex), labelOverlayTexts.size() - 1);
    transitions.resize(labelOverlayTexts.size());
    if (transitions[index]) transitions[index]->Stop();
    return labelOverlayTexts[index].Get();
}

// Sets both values, so that a label that vanished by shrinking has its full size again when it
// next fades in.
static void Show(Text& label, float opacity, float scale) {
    label.object->GetOrAdd<engine::CanvasGroup>()->alpha = opacity;
    label.object->SetLocalScale(scale);
}

void LabelOverlay::ShowLabel(int labelIndex, const Title& title) {
    Text* label = Take(labelIndex);
    if (!label) return;
    label->text = title.text;
    auto& rect = engine::RectTransform::Of(*label->object);
    rect.SetAnchorMin(title.place);
    rect.SetAnchorMax(title.place);
    rect.SetAnchoredPosition({0, 0});
    label->object->SetActive(true);
    // Picks the same slot as `Take`: with three labels, number 5 becomes 2.
    transitions[std::min(std::size_t(labelIndex), transitions.size() - 1)] = Start(Appear(label, title.showType, title.transitionIn));
}

void LabelOverlay::HideLabel(int labelIndex, LabelShowType showType, float duration) {
    Text* label = Take(labelIndex);
    if (!label || !label->object->IsActiveSelf()) return;
    transitions[std::min(std::size_t(labelIndex), transitions.size() - 1)] = Start(Vanish(label, showType, duration));
}

// Grows a little too large, and settles.
static float PopIn(float part) { return part < 0.8f ? part * (1.25f / 0.8f) : VaskMath::Lerp(1.25f, 1.0f, (part - 0.8f) / 0.2f); }

Routine LabelOverlay::Appear(Ref<Text> label, LabelShowType showType, float duration) {
    // With a duration of 0 the loop is skipped, so nothing is divided by 0 and the label is
    // complete at once.
    for (float time = 0; time < duration; time += VaskTime::generalUINoSkipTimeInfo.deltaTime) {
        const float part = time / duration;
        // Without FADE the label is opaque throughout, and its scale passes 0.625 at 0.4 of the
        // time and 1.25 at 0.8 before it returns to 1.
        if (showType == LabelShowType::FADE) Show(*label, part, 1);
        else Show(*label, 1, PopIn(part));
        co_await NextFrame();
    }
    Show(*label, 1, 1);
}

Routine LabelOverlay::Vanish(Ref<Text> label, LabelShowType showType, float duration) {
    for (float time = 0; time < duration; time += VaskTime::generalUINoSkipTimeInfo.deltaTime) {
        const float left = 1 - time / duration;
        if (showType == LabelShowType::FADE) Show(*label, left, 1);
        else Show(*label, 1, left);
        co_await NextFrame();
    }
    label->object->SetActive(false);
}

} // namespace Vask
