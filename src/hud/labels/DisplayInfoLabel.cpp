/*
 * Runs the life of a pop-up label, from the pool and back. SetupLabel calls Begin, which places
 * the label and resets its clock, and then fills in the words or the icon. From then on UpdateMe
 * derives scale, height and opacity from showTimer at each update, and returns the label when its
 * time is over. labelPos is the shared anchor: SetPosition, StandClear and StayInSight change it,
 * and UpdateMe adds the rise to it.
 */
#include "hud/labels/DisplayInfoLabel.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/labels/BitmapFontLabel.h"
#include "story/dialogue/DialogueBox.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(DisplayInfoLabel, UpdateBaseMono, textLabel, bitmapLabel, iconImage, forbiddenImage, isPoolItem)

static constexpr float transition = 0.25f;                  // seconds that a label takes to grow, and later to fade
static constexpr float bitmapFontSize = 50;                 // the label size at which the font's pictures keep their own size

DisplayInfoLabel* DisplayInfoLabel::Take(FXPoolDict kind) {
    Ref pool = EffectsPool::Instance();
    const EffectPoolItemRef item = pool ? pool->Get(kind, nullptr, false) : nullptr;
    return item ? item->effectComponent.As<DisplayInfoLabel>().Get() : nullptr;
}

void DisplayInfoLabel::SetPoolItem(EffectPoolItem* item) {
    poolItem = item;
    // Reads the template's colours before any text can replace them.
    Prepare();
    object->SetActive(false);
}

void DisplayInfoLabel::Prepare() {
    // The group doubles as the mark that this has run. A second run would take the colours of the
    // last text for the original ones.
    if (group) return;
    group = object->GetOrAdd<engine::CanvasGroup>();
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, false);
    if (bitmapLabel) {
        originalStartColor = bitmapLabel->labelColor;
        originalStartOutlineColor = bitmapLabel->outlineColor;
    }
    if (!textLabel) return;
    originalStartColor = textLabel->color;
    if (auto* outline = textLabel->object->Get<engine::Outline>()) originalStartOutlineColor = outline->effectColor;
}

bool DisplayInfoLabel::Begin(Vec3 objectPosition, SceneObject* specialParent, float showTime, float movingDistance) {
    Prepare();
    if (isPoolItem) {
        Ref game = GameController::Instance();
        SceneObject* canvas = specialParent ? specialParent : game && game->hudManager ? game->hudManager->labelHUDCanvasTransform.Get() : nullptr;
        if (!canvas) return false;
        // The parent must be set before the position, because SetPosition reads back a place that
        // is relative to the parent.
        VaskUtil::SetParent(object, canvas);
        object->SetAsFirstSibling();                        // new labels are drawn behind those that players read already
        SetPosition(Vec3(Vec2(VaskUtil::WorldToScreenPoint(objectPosition)), 0));
    }
    // Keeps the label invisible until UpdateMe has put it at its final anchor, which StandClear
    // may still move.
    object->SetLocalScale(0);
    moveUpDistance = movingDistance;
    // UpdateMe divides by this, so a show time of 0 must not get through.
    showDuration = std::max(showTime, transition);
    showTimer = 0;
    isGrowing = true;
    group->alpha = 1;
    object->SetActive(true);
    return true;
}

void DisplayInfoLabel::SetupLabel(const Words& words, Vec3 objectPosition) {
    // Begin goes first, since Show may call StandClear, which needs the parent, the anchor and the
    // rising distance. When Begin fails, the label goes straight back, or its pool item would stay
    // lent out.
    if (Begin(objectPosition, words.specialParent, words.showTime, words.movingDistance)) Show(words);
    else BackToPool();
}

void DisplayInfoLabel::SetupLabel(const Icon& icon, Vec3 objectPosition) {
    if (!Begin(objectPosition, icon.specialParent, icon.showTime, icon.movingDistance)) return BackToPool();
    iconImage->sprite = icon.sprite;
    forbiddenImage->SetEnabled(icon.isForbidden);
}

void DisplayInfoLabel::SetPosition(Vec3 myPos) {
    object->SetPosition(myPos);
    // The rest of the class works in the parent's local units, not in pixels.
    labelPos = object->LocalPosition();
}

void DisplayInfoLabel::Show(const Words& words) {
    startColorText = words.updateColors ? words.color : originalStartColor;
    startColorOutline = words.updateColors ? words.outlineColor : originalStartOutlineColor;
    if (bitmapLabel) {
        // A size of 32 gives a scale of 0.64.
        bitmapLabel->labelSize = words.labelSize / bitmapFontSize;
        bitmapLabel->ChangeLabelColors(startColorText, startColorOutline, true);
        bitmapLabel->SetLabel(words.text);
        StandClear(words.labelSize);
    }
    if (!textLabel) return;
    textLabel->Rectangle().SetSizeDelta({words.useSmallWidth ? 400 : 600, 100});
    textLabel->text = words.text;
    textLabel->fontSize = words.labelSize;
    textLabel->color = startColorText;
    if (auto* outline = textLabel->object->Get<engine::Outline>()) outline->effectColor = startColorOutline;
}

// Moves a number above others that it would cover, because hits follow each other faster than players read. Where the displays
// at the upper edge of the screen leave no room above, the number goes beside the other numbers. It also keeps clear of warnings,
// and of the panels of the third and fourth player.
void DisplayInfoLabel::StandClear(float height) {
    if (!isPoolItem) return;
    // The row includes the whole rise, so that a label does not climb into the one above it. With
    // height 32 and a rise of 50, a row is 40 + 50 = 90 units and the width is 64.
    const float row = 1.25f * height + moveUpDistance, width = 2 * height;
    const engine::Rect room = engine::RectTransform::Of(*object->Parent()).Area();
    constexpr float warning = 115, itsSymbols = 50;     // heights of the warning below the displays, and of the symbols below it
    const Ref screen = ScreenEffects::Instance();
    float highest = room.Max().y - DISPLAYS_HEIGHT - row / 2;
    if (screen && screen->IsWarningShown()) highest -= screen->warningMessageBitmapFont->label.empty() ? warning : warning + itsSymbols;
    // Chosen once, before any move. If it were worked out anew after a step across the centre, the
    // label could be sent back and forth.
    const float inwards = labelPos.x > room.Center().x ? -1 : 1;
    constexpr Vec2 panel(230, 310);             // the width and height that panels take up in the upper corners
    Ref game = GameController::Instance();
    const bool hasPanels = game && game->hudManager && game->hudManager->hudPlayerElements.size() > 2;
    labelPos.y = std::min(labelPos.y, highest);
    // A move can cover another number, so the search repeats until a full pass moves nothing. It
    // ends because each move goes strictly upwards, up to `highest`, or strictly inwards, and the
    // labels are finite in number.
    for (bool isCovering = true; std::exchange(isCovering, false);) {
        // Inside the loop, because a move upwards can bring the label level with a panel. If the
        // room's left edge is at -960 and the label is 64 wide, x becomes at least -960 + 230 + 32
        // = -698.
        if (hasPanels && labelPos.y > room.Max().y - panel.y - row / 2)
            labelPos.x = inwards > 0 ? std::max(labelPos.x, room.x + panel.x + width / 2) : std::min(labelPos.x, room.Max().x - panel.x - width / 2);
        for (SceneObject& sibling : object->Parent()->Children()) {
            const auto* other = sibling.Get<DisplayInfoLabel>();
            if (!other || other == this || !other->bitmapLabel || !sibling.IsActive()) continue;
            // Compares where both labels begin, not where they are now, as each one claims its
            // whole row while it is shown.
            const Vec3 apart = labelPos - other->labelPos;
            if (std::abs(apart.x) >= width || std::abs(apart.y) >= row) continue;
            // With the other label at 100 and a row of 90, this one goes to 191. The extra unit
            // keeps rounding from counting the two as overlapping again.
            const float above = other->labelPos.y + row + 1;
            if (above <= highest) labelPos.y = above;
            else labelPos.x = other->labelPos.x + inwards * (width + 1);
            isCovering = true;
        }
    }
}

// Keeps words between the screen's sides, and above its lower edge or the dialogue box.
void DisplayInfoLabel::StayInSight() {
    constexpr float margin = 12;
    const engine::Rect room = engine::RectTransform::Of(*object->Parent()).Area();
    Ref game = GameController::Instance();
    const Ref<DialogueBox> talk = game && game->hudManager ? game->hudManager->dialogueBox : nullptr;
    const float lowest = room.y + (talk && talk->dialogueIsActive ? TALK_HEIGHT : 0);
    // Half the room is the upper limit, so that the lower bound of the clamp below cannot exceed
    // the upper one. A text 300 wide counts as 324, which gives 162.
    const float half = std::min({textLabel->PreferredWidth() + 2 * margin, textLabel->Rectangle().Width(), room.width}) / 2;
    labelPos.x = std::clamp(labelPos.x, room.x + half, room.x + room.width - half);
    labelPos.y = std::max(labelPos.y, lowest + textLabel->PreferredHeight() / 2);
}

void DisplayInfoLabel::UpdateMe() {
    // Repeated at each update, because the dialogue box can open while the label is shown.
    if (isPoolItem && textLabel) StayInSight();
    // Only while the label grows, because other classes may scale it after that.
    if (isGrowing) object->SetLocalScale(std::min(showTimer / transition, 1.0f));
    // Updated after the scaling, so that the first update past the transition still sets the scale
    // to exactly 1.
    isGrowing = showTimer < transition;
    // Negative while the label grows; the clamps below then hold it at its anchor and fully
    // opaque. With a show time of 1, it grows until 0.25 s, rises until 1.25 s and fades until 1.5
    // s. An icon leaves at 1.25 s, without fading.
    const float rising = showTimer - transition;
    object->SetLocalPosition(labelPos + Vec3(0, moveUpDistance * std::clamp(rising / showDuration, 0.0f, 1.0f), 0));
    group->alpha = std::clamp(1 - (rising - showDuration) / transition, 0.0f, 1.0f);
    if (rising >= showDuration + (iconImage ? 0 : transition)) return BackToPool();
    showTimer += VaskTime::gameUITimeInfo.deltaTime;
}

// False for bitmap and icon labels, whatever they show.
bool DisplayInfoLabel::IsShowing(std::string_view text) const { return object->IsActive() && textLabel && textLabel->text == text; }

void DisplayInfoLabel::Leave() {
    // A label that is still growing keeps its present scale while it fades.
    isGrowing = false;
    // Jumps to the start of the fade. The maximum keeps a label that is fading already from
    // starting again.
    showTimer = std::max(showTimer, transition + showDuration);
}

void DisplayInfoLabel::BackToPool() {
    object->SetActive(false);
    // A label that belongs to another widget is merely hidden.
    if (Ref pool = EffectsPool::Instance(); pool && isPoolItem) pool->BackToPool(poolItem, false);
}

} // namespace Vask
