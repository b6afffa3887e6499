#include "hud/labels/LabelOverlay.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

#include <algorithm>

namespace Vask {

using engine::Text;

FIELDS(LabelOverlay, Component, labelOverlayTexts)

void LabelOverlay::OnCreate() {
    if (!slots.empty()) return;             // titles are shown already
    for (const Ref<Text>& label : labelOverlayTexts)
        if (label) label->object->SetActive(false);
}

LabelOverlay::Slot* LabelOverlay::Take(int labelIndex) {
    if (labelOverlayTexts.empty()) return nullptr;
    if (slots.empty()) slots.assign(labelOverlayTexts.size(), {});
    const auto index = std::min(std::size_t(labelIndex), slots.size() - 1);
    Slot& slot = slots[index];
    slot.label = labelOverlayTexts[index];
    if (slot.transition) slot.transition->Stop();
    return slot.label ? &slot : nullptr;
}

static void Show(Text& label, float opacity, float scale) {
    label.object->GetOrAdd<engine::CanvasGroup>()->alpha = opacity;
    label.object->SetLocalScale(scale);
}

void LabelOverlay::ShowLabel(int labelIndex, const Title& title) {
    Slot* slot = Take(labelIndex);
    if (!slot) return;
    Text* label = slot->label.Get();
    label->text = title.text;
    auto& rect = engine::RectTransform::Of(*label->object);
    rect.SetAnchorMin(title.place);
    rect.SetAnchorMax(title.place);
    rect.SetAnchoredPosition({0, 0});
    label->object->SetActive(true);
    slot->transition = Start(Appear(label, title.showType, title.transitionIn));
}

void LabelOverlay::HideLabel(int labelIndex, LabelShowType showType, float duration) {
    Slot* slot = Take(labelIndex);
    if (slot && slot->label->object->IsActiveSelf()) slot->transition = Start(Vanish(slot->label, showType, duration));
}

// Grows a little too large, and settles.
static float PopIn(float part) { return part < 0.8f ? part * (1.25f / 0.8f) : VaskMath::Lerp(1.25f, 1.0f, (part - 0.8f) / 0.2f); }

Routine LabelOverlay::Appear(Ref<Text> label, LabelShowType showType, float duration) {
    for (float time = 0; time < duration; time += VaskTime::generalUINoSkipTimeInfo.deltaTime) {
        const float part = time / duration;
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
