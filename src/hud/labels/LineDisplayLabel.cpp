#include "hud/labels/LineDisplayLabel.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/AntiObfuscator.h"
#include "hud/HUDManager.h"
#include "hud/devices/DeviceScalers.h"
#include "hud/labels/DisplayInfoLabel.h"
#include "input/Player.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

// Room that labels leave free, in canvas units. Labels that point into the battle keep clear of the displays at the upper edge
// of the screen and the dialogue box at the lower edge. All labels but those on the OVERLAY canvas keep clear of the touch
// buttons.
static constexpr float displaysHeight = DisplayInfoLabel::DISPLAYS_HEIGHT, talkHeight = DisplayInfoLabel::TALK_HEIGHT, buttonsWidth = 430;

FIELDS(LineDisplayLabel, Component, lineImageTemplate, infoLabel, lineImagesHorizontal, lineImagesVertical)

void LineDisplayLabel::ShowLabel(const Pointer& pointer) {
    Ref hud = GameController::Instance()->hudManager;
    const Ref<SceneObject> canvas = pointer.canvas == CanvasType::UIFX ? hud->labelHUDCamCanvasTransform : hud->labelHUDCanvasTransform;
    if (canvas != object->Parent()) object->SetParent(canvas.Get(), engine::KeepWorld);
    object->SetLocalScale(0.75f);
    if (shown.additionalFxItem != pointer.additionalFxItem) ReturnEffect();
    shown = pointer;
    anchorTransform = std::exchange(shown.anchor, nullptr);
    useAnchor = bool(anchorTransform);
    isShown = true;
    hasWords = false;
    paleness = 0;
    effectTimer = 0;
    drawnHeading.x = std::copysign(1.0f, shown.offset.x);
    if (lineImageClones.empty()) MakeDashes();
    for (const Ref<engine::Image>& dash : lineImageClones) {
        dash->color = shown.lineColor;
        dash->SetEnabled(false);
    }
    WriteWords();               // only to measure them
    infoLabel->BackToPool();
    object->SetPosition(GetLabelPosition());
    SetLinePositions(shown.direction);
    object->SetActive(true);

    const Ref<SceneObject> effect = shown.additionalFxItem ? shown.additionalFxItem->effectObject : nullptr;
    if (!effect) return;
    effectTimer = -shown.delayTime;
    effect->SetParent(useAnchor ? BattleArea::Instance()->MissionRelated.Get() : canvas.Get(), engine::KeepWorld);
    effect->SetLocalScale(useAnchor ? float(CameraSystem::Instance()->currentAltitude->scaleFactor) : 1);
    PlaceEffect();
}

void LineDisplayLabel::MakeDashes() {
    const int count = lineImagesHorizontal + lineImagesVertical - (GlobalController::Instance()->isTabletVersion ? 1 : 0);
    for (int i = 0; i < count; ++i) lineImageClones.push_back(engine::Instantiate(lineImageTemplate->object, object)->Get<engine::Image>());
    lineImageTemplate->SetEnabled(false);
}

Vec3 LineDisplayLabel::GetLabelPosition() const {
    if (!anchorTransform) return object->Position();
    Vec2 pixel = anchorTransform->Position();
    if (shown.canvas == CanvasType::GAMECAM) pixel = VaskUtil::WorldToScreenPoint(anchorTransform->Position());
    else if (const auto* widget = anchorTransform->Get<engine::RectTransform>()) pixel = widget->WorldArea().Center();
    return Vec3(pixel + Vec2(std::abs(shown.offset.x) * drawnHeading.x, shown.offset.y) * Vec2(object->Parent()->Scale()), 0);
}

Vec2 LineDisplayLabel::PlaceOnCanvas() const { return Vec2(object->LocalPosition()) - engine::RectTransform::Of(*object->Parent()).Area().Center(); }

Vec2 LineDisplayLabel::CanvasExtents() const {
    const engine::RectTransform& canvas = engine::RectTransform::Of(*object->Parent());
    return Vec2(canvas.Width(), canvas.Height()) / 2.0f;
}

void LineDisplayLabel::SetLinePositions(LineDrawDirection drawDirection) {
    using enum LineDrawDirection;
    constexpr float wordsHeight = 100;          // of two lines
    const Vec2 place = PlaceOnCanvas();
    const float width = lineImageTemplate->Rectangle().Width();
    const float upwards = 2 * float(lineImagesVertical) * width + wordsHeight;
    if (drawDirection == AUTO) heading = {place.x < 0 ? 1 : -1, place.y < 0 ? 1 : -1};
    else heading = {drawDirection == RIGHT_TOP || drawDirection == RIGHT_BOTTOM ? 1 : -1, drawDirection == LEFT_TOP || drawDirection == RIGHT_TOP ? 1 : -1};
    // The line begins on that side of the anchor to which it goes.
    const float offset = useAnchor ? shown.offset.x : 0, anchor = place.x - offset;
    if (heading.x * anchor + std::abs(offset) + LineLength() > CanvasExtents().x) heading.x = -heading.x;
    if (heading.y > 0 && place.y + upwards > CanvasExtents().y) heading.y = -1;
    drawnHeading = heading;
    PlaceDashes(LineLength());
}

float LineDisplayLabel::LineLength() const { return (2 * float(lineImagesHorizontal - 1) + 0.5f) * lineImageTemplate->Rectangle().Width(); }

// Spreads the dashes over a line of this length. A longer line has wider gaps, not more dashes.
void LineDisplayLabel::PlaceDashes(float length) const {
    const float width = lineImageTemplate->Rectangle().Width(), spread = length / LineLength();
    for (int i = 0; i < int(lineImageClones.size()); ++i) {
        const int up = i - lineImagesHorizontal;
        const Vec2 along = up < 0 ? Vec2((2 * float(i) - 0.5f) * width * spread, 0) : Vec2(length, float(2 * up + 1) * width);
        SceneObject& dash = *lineImageClones[std::size_t(i)]->object;
        dash.SetLocalPosition(Vec3(along * drawnHeading, 0));
        dash.SetLocalAngles({0, 0, up < 0 ? 0 : 90});
    }
}

// Makes the text as narrow as it can be without another line, so that no word is left alone in the last one.
static void BalanceLines(engine::Text& words) {
    constexpr float narrowest = 200, step = 10;
    float width = words.Rectangle().Width();
    const float height = words.PreferredHeight();
    while (width > narrowest && words.PreferredHeight(width - step) <= height) width -= step;
    if (words.PreferredWidth() > words.Rectangle().Width()) words.Rectangle().SetWidth(width);
}

void LineDisplayLabel::LateTick() {
    if (!isShown || GlobalController::Instance()->InternalCurrentGameState == GameState::INBETWEEN_LEVEL) return;
    if ((useAnchor && (!anchorTransform || !anchorTransform->IsActive())) || effectTimer > shown.lineTime + shown.effectTime) return BackToPool();
    object->SetPosition(GetLabelPosition());
    if (useAnchor) PlaceEffect();
    for (std::size_t i = 0; i < lineImageClones.size(); ++i)
        lineImageClones[i]->SetEnabled(effectTimer >= shown.lineTime * float(i + 1) / float(lineImageClones.size()));
    PlaceWords();
    if (effectTimer >= shown.lineTime && !std::exchange(hasWords, true)) WriteWords();
    if (hasWords) {
        const float step = VaskTime::gameUITimeInfo.deltaTime / AntiObfuscator::FADING_DURATION;
        paleness = engine::Clamp01(paleness + (CoversPlayer() ? step : -step));
        infoLabel->object->Parent()->GetOrAdd<engine::CanvasGroup>()->alpha = std::lerp(1.0f, AntiObfuscator::FADE_OUT_ALPHA, paleness);
    }
    effectTimer += VaskTime::gameUITimeInfo.deltaTime;
}

void LineDisplayLabel::WriteWords() {
    infoLabel->SetupLabel({.text = shown.text, .color = shown.lineColor, .outlineColor = shown.outlineColor, .showTime = 2 * shown.effectTime,
                           .movingDistance = 2, .useSmallWidth = true}, object->Position());
    engine::Text& words = *infoLabel->textLabel;
    BalanceLines(words);
    wordsSize = {std::min(words.PreferredWidth(), words.Rectangle().Width()), words.PreferredHeight()};
}

bool LineDisplayLabel::CoversPlayer() const {
    constexpr float wingspan = 120;
    const Rect words = infoLabel->textLabel->Rectangle().WorldArea();
    // The size of the words themselves, because the text's rectangle is much larger than they are.
    const Vec2 drawn = wordsSize * Vec2(infoLabel->textLabel->object->Scale());
    const Vec2 reach = (drawn + wingspan * Vec2(object->Parent()->Scale())) / 2.0f;
    return std::ranges::any_of(GlobalController::Instance()->players, [&](const std::shared_ptr<Player>& player) {
        if (!player || !player->aircraft) return false;
        const Vec2 apart = glm::abs(Vec2(VaskUtil::WorldToScreenPoint(player->aircraft->object->Position())) - words.Center());
        return apart.x < reach.x && apart.y < reach.y;
    });
}

// Puts the words beyond the last dash, and wholly on the screen. Words about the panels on the left stay on the left, because
// the squad is in the middle.
void LineDisplayLabel::PlaceWords() {
    constexpr float margin = 24, turning = 0.3f;        // canvas units; seconds in which the line turns to the other side
    SceneObject& holder = *infoLabel->object->Parent();
    const Vec2 half = wordsSize * holder.LocalScale().x / 2.0f;
    const float scale = object->LocalScale().x;
    const Vec2 place = PlaceOnCanvas(), reach = glm::max(CanvasExtents() - half * scale, Vec2(margin));
    const float dashes = float(int(lineImageClones.size()) - lineImagesHorizontal);
    const float height = (2 * dashes - 1) * lineImageTemplate->Rectangle().Width() + half.y + margin;
    const bool isInBattle = shown.canvas == CanvasType::GAMECAM;
    const OptionsValueContainer* options = CurrentOptions();
    const bool areButtonsLeft = options && !options->m_ShootAlignmentRight;
    // Labels on the OVERLAY canvas belong to the displays at the top, far from the buttons.
    const float room = shown.canvas == CanvasType::OVERLAY ? 0 : buttonsWidth + (areButtonsLeft ? NotchMover::Inset(*object) : 0);
    const float left = areButtonsLeft ? room : 0, right = areButtonsLeft ? 0 : room;
    // Whether the line leads out of the room for labels, which reaches from `low` to `high`. A line that begins outside and
    // leads back in does not.
    const auto isBeyond = [](float way, float end, float low, float high) { return way > 0 ? end > high : end < low; };
    const Vec2 end = place + heading * Vec2(LineLength(), height) * scale;
    if (isInBattle && isBeyond(heading.x, end.x, left - CanvasExtents().x, CanvasExtents().x - right)) heading.x = -heading.x;
    if (isInBattle && isBeyond(heading.y, end.y, talkHeight - reach.y, reach.y - displaysHeight)) heading.y = -heading.y;
    const float step = 2 * VaskTime::gameUITimeInfo.deltaTime / turning;
    drawnHeading = glm::clamp(heading, drawnHeading - step, drawnHeading + step);
    float x = drawnHeading.x * LineLength();
    if (heading.x > 0 && shown.canvas == CanvasType::UIFX) x += lineImageTemplate->Rectangle().Width() - half.x;
    x = (std::clamp(place.x + x * scale, std::max(margin, left) - reach.x, reach.x - std::max(margin, right)) - place.x) / scale;
    holder.SetLocalPosition({x, drawnHeading.y * height, 0});
    PlaceDashes(std::max(heading.x * x, LineLength()));
}

void LineDisplayLabel::PlaceEffect() const {
    if (shown.additionalFxItem && shown.additionalFxItem->effectObject)
        shown.additionalFxItem->effectObject->SetPosition(anchorTransform ? anchorTransform->Position() : object->Position());
}

void LineDisplayLabel::ReturnEffect() {
    const EffectPoolItemRef effect = std::exchange(shown.additionalFxItem, nullptr);
    if (effect && effect->effectObject) EffectsPool::Instance()->BackToPool(effect, false);
}

void LineDisplayLabel::BackToPool() {
    isShown = false;
    infoLabel->BackToPool();
    ReturnEffect();
    EffectsPool::Instance()->BackToPool(poolItem, false);
}

} // namespace Vask
