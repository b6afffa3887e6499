/*
 * Shows titles on the overlay's texts, one slot per text, with routines that let them grow, fade,
 * blink and vanish. ShowLabel and HideLabel both go through Take, which stops the slot's running
 * transition, so that an old routine does not work against the new one. isBusy marks a slot in
 * transition, or a scaled title waiting to end by itself, and Blink goes on only while some slot
 * is busy. The slots are created once, on first use, and keep their places, because the routines
 * hold pointers to them.
 */
#include "hud/labels/LabelOverlay.h"

#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "hud/labels/GradientMesh.h"
#include "story/text/Language.h"

#include <algorithm>

namespace Vask {

using engine::Text;

FIELDS(LabelStyle, void, defaultLabelColor, outlineColor, shadowColor, gradientColor)
FIELDS(LabelOverlay, Component, labelStyles, labelOverlayTexts)

// A title with LabelShowType::SCALE grows a little too large in this fraction of its `transitionIn`, and shrinks to its usual
// size in the rest. If HideLabel is called with SCALE, the title has shrunk to nothing after this fraction of `transitionOut`.
static constexpr float growing = 0.8f;

void LabelOverlay::OnCreate() {
    if (!slots.empty()) return;             // ShowLabel has been called already, so its title has to stay
    for (const Ref<Text>& label : labelOverlayTexts)
        if (label) label->object->SetActive(false);
}

LabelOverlay::Slot* LabelOverlay::Take(int labelIndex) {
    if (labelOverlayTexts.empty()) return nullptr;
    if (slots.empty()) slots.assign(labelOverlayTexts.size(), {});
    // A number beyond the last text gets the last one: with three texts, 3 becomes 2.
    const auto index = std::min(std::size_t(labelIndex), slots.size() - 1);
    Slot& slot = slots[index];
    slot.label = labelOverlayTexts[index];
    if (slot.transition) slot.transition->Stop();
    // A stopped routine no longer reaches its own line that clears this.
    slot.isBusy = false;
    return slot.label ? &slot : nullptr;
}

void LabelOverlay::SetupLabelStyle(int index, int textIndex, bool colorize) {
    if (labelStyles.empty()) return;
    const LabelStyle& style = labelStyles[std::min(std::size_t(index), labelStyles.size() - 1)];
    for (int i = 0; i < int(labelOverlayTexts.size()); ++i) {
        const Ref<Text>& label = labelOverlayTexts[std::size_t(i)];
        // A textIndex of -1 styles all texts.
        if (!label || (textIndex != -1 && i != textIndex)) continue;
        if (colorize) label->color = style.defaultLabelColor;
        for (auto* below : label->object->GetAll<engine::Shadow>())
            below->effectColor = dynamic_cast<engine::Outline*>(below) ? style.outlineColor : style.shadowColor;
        if (auto* gradient = label->object->Get<GradientMesh>()) gradient->effectGradient = style.gradientColor;
    }
}

// Sets both values each time, so that nothing is left of an earlier transition of the other kind.
static void Show(Text& label, float opacity, float scale) {
    label.object->GetOrAdd<engine::CanvasGroup>()->alpha = opacity;
    label.object->SetLocalScale(scale);
}

void LabelOverlay::ShowLabel(int labelIndex, const Title& title) {
    Slot* slot = Take(labelIndex);
    if (!slot) return;
    // Take may have moved the index to the last text, so the slot's own place is used instead of
    // labelIndex.
    SetupLabelStyle(title.labelStyleIndex, int(slot - slots.data()), title.colorize);
    Text* label = slot->label.Get();
    label->text = title.text;
    auto& rect = engine::RectTransform::Of(*label->object);
    rect.SetAnchorMin({0, title.place.y});      // as wide as the screen, so that long titles can fit themselves in
    rect.SetAnchorMax({1, title.place.y});
    // A place.x of 0.5 is the middle. On an overlay 1920 wide, 0.75 moves the text 480 to the
    // right.
    rect.SetAnchoredPosition({(title.place.x - 0.5f) * engine::RectTransform::Of(*object).Width(), 0});
    label->object->SetActive(true);
    slot->transitionOut = title.transitionOut;
    slot->transition = Start(Appear(slot, title));
    // Comes after the start of Appear, which marks the slot as busy, because Blink ends as soon as
    // no slot is busy.
    if (title.blinkingMode && !doBlink) Start(Blink());
}

void LabelOverlay::HideLabel(int labelIndex, LabelShowType showType, std::optional<float> duration) {
    Slot* slot = Take(labelIndex);
    if (slot && duration) slot->transitionOut = *duration;
    if (!slot || !slot->label->object->IsActiveSelf()) return;
    // With a transitionOut of 0.25, a scaled title is gone after 0.2 seconds, a fading one after
    // 0.25.
    const float part = showType == LabelShowType::SCALE ? growing : 1;
    slot->transition = Start(Vanish(slot, showType, part * slot->transitionOut));
}

void LabelOverlay::ShowFightCall() {
    ShowLabel(3, {.text = Language::Get("T_BOSSFIGHT_FIGHT"), .labelStyleIndex = 2, .showType = LabelShowType::SCALE, .duration = 3,
                  .transitionIn = 0.2f, .transitionOut = 0.25f, .endAutomatically = true, .colorize = true, .blinkingMode = true});
}

bool LabelOverlay::IsAnyShown() const {
    return std::ranges::any_of(slots, [](const Slot& slot) { return slot.label && slot.label->object->IsActiveSelf(); });
}

// Returns the scale of a growing title. `part` says how much of `transitionIn` is over, from 0 to 1.
static float PopIn(float part) { return part < growing ? part * (1.25f / growing) : std::lerp(1.25f, 1.0f, (part - growing) / (1 - growing)); }

// The title is taken by value, because the routine outlives the caller's argument.
Routine LabelOverlay::Appear(Slot* slot, Title title) {
    const bool fades = title.showType == LabelShowType::FADE;
    slot->isBusy = true;
    for (Tween coming(VaskTime::generalUINoSkipTimeInfo, title.transitionIn); coming; co_await coming.Next())
        Show(*slot->label, fades ? coming.Part() : 1, fades ? 1 : PopIn(coming.Part()));
    // A fading title stays until HideLabel is called, whatever endAutomatically says.
    if (title.endAutomatically && !fades) {
        co_await WaitOn(VaskTime::generalUINoSkipTimeInfo, title.duration);
        co_await Vanish(slot, title.showType, title.transitionOut);
    }
    slot->isBusy = false;
}

Routine LabelOverlay::Vanish(Slot* slot, LabelShowType showType, float seconds) {
    const bool fades = showType == LabelShowType::FADE;
    slot->isBusy = true;
    for (Tween going(VaskTime::generalUINoSkipTimeInfo, seconds); going; co_await going.Next())
        Show(*slot->label, fades ? 1 - going.Part() : 1, fades ? 1 : 1 - going.Part());
    slot->label->object->SetActive(false);
    slot->isBusy = false;
}

Routine LabelOverlay::Blink() {
    constexpr float period = 0.2f, blinks = 6;      // the period in seconds; one goes by before the first blink
    Ref group = object->GetOrAdd<engine::CanvasGroup>();
    doBlink = true;
    // Runs from -0.2 to 1.2 seconds at most, and ends earlier if all slots come to rest.
    for (float time = -period; time < blinks * period && std::ranges::any_of(slots, &Slot::isBusy); co_await NextFrame()) {
        // Falls from 1 to 0 and rises again within a period: 0.05 seconds give 0.5, 0.1 give 0,
        // and 0.15 give 0.5 again.
        group->alpha = time < 0 ? 1 : std::abs(1 - 2 * std::fmod(time, period) / period);
        time += VaskTime::generalUINoSkipTimeInfo.deltaTime;
    }
    // The loop can end in the middle of a blink, which would leave the whole overlay partly
    // transparent.
    group->alpha = 1;
    doBlink = false;
}

} // namespace Vask
