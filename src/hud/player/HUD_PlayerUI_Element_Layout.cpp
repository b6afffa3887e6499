#include "hud/player/HUD_PlayerUI_Element.h"

#include "engine/animation/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GlobalController.h"
#include "hud/buttons/ActiveSkillButton.h"
#include "hud/devices/DeviceScalers.h"
#include "hud/player/HUD_BuffHandler.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"

namespace Vask {

using engine::RectTransform;

namespace {

// Returns a corner's place, from (0, 0) at the lower left to (1, 1).
Vec2 PointOf(ElementPosition corner) { return {int(corner) % 2, int(corner) / 2}; }

void Hang(RectTransform& rectangle, Vec2 anchor, Vec2 pivot) {
    rectangle.SetAnchorMin(anchor);
    rectangle.SetAnchorMax(anchor);
    rectangle.SetPivot(pivot);
}
void Hang(RectTransform& rectangle, Vec2 point) { Hang(rectangle, point, point); }

// Scales the touch buttons, and moves them up by `raised` canvas units. There is little room above them, so large buttons grow
// downwards, too: the point that stays in place is at the side of the screen, `height` canvas units above its lower edge.
// On the left side the buttons are mirrored, and keep clear of the display's notch.
void PlaceButtons(SceneObject& buttons, float size, bool areRight, float raised) {
    constexpr float height = 324;
    RectTransform& rectangle = RectTransform::Of(buttons);
    rectangle.SetAnchorMin(Vec2(0.5f - 0.5f / size));
    rectangle.SetAnchorMax(Vec2(0.5f + 0.5f / size));
    rectangle.SetAnchoredPosition({areRight ? 0 : NotchMover::Inset(buttons), height * (1 - size) + raised});
    buttons.SetLocalScale({areRight ? size : -size, size, 1});
}

// Undoes the mirroring by the object's parents. Uses only the sign of their scale, because dividing by the scale would fail in a
// closed wheel of skills, which is scaled to 0.
void SetUpright(SceneObject& object) {
    const Vec3 size = object.Scale();
    object.SetLocalScale(object.LocalScale() * Vec3(std::copysign(1.0f, size.x), std::copysign(1.0f, size.y), 1));
}

void Switch(const Ref<SceneObject>& object, bool isOn) {
    if (object) object->SetActive(isOn);
}

} // namespace

// ---- the corner, which is set once

void HUD_PlayerUI_Element::PlaceInCorner(ElementPosition corner) {
    const Vec2 point = PointOf(corner);
    point.x > 0 ? SetRightSide() : SetLeftSide();
    if (corner != ElementPosition::BOTTOM_LEFT) Hang(*fullRect, point);
    const float inset = point.x > 0 ? 0 : NotchMover::Inset(*fullRect->object);
    fullRect->SetAnchoredPosition(fullRect->AnchoredPosition() + Vec2(inset, -DISTANCE_TO_TOP * point.y));
    SetBuffBarAnchor(corner);
}

void HUD_PlayerUI_Element::SetLeftSide() { ShowSwitch(switchSkillsRight, switchSkillsLeft); }

void HUD_PlayerUI_Element::SetRightSide() {
    constexpr Vec2 rightEdge{1, 0.5f};
    constexpr Vec2 flipped{-1, 1};
    fullRect->SetAnchoredPosition(fullRect->AnchoredPosition() * flipped);

    uiRect->object->SetLocalScale({-1, 1, 1});
    Hang(*uiRect, rightEdge);
    uiRect->SetAnchoredPosition(uiRect->AnchoredPosition() - Vec2(uiRect->Width(), 0));

    if (labelRect) {
        Hang(*labelRect, rightEdge);
        for (RectTransform* part : labelRect->object->GetAllInChildren<RectTransform>(engine::ActiveOnly)) {
            if (part->AnchorMax().x != 0) continue;
            Hang(*part, rightEdge);
            part->SetAnchoredPosition(part->AnchoredPosition() * flipped);
        }
    }
    ShowSwitch(switchSkillsLeft, switchSkillsRight);

    if (playerSignImage) {
        RectTransform& sign = playerSignImage->Rectangle();
        const Vec2 place = sign.AnchoredPosition();
        sign.object->SetLocalScale(sign.object->LocalScale() * Vec3(flipped, 1));
        Hang(sign, rightEdge);
        sign.SetAnchoredPosition(place - Vec2(sign.Width(), 0));
    }
}

// Shows one of the two hints for switching skills, and hides the other. Both may be the same object.
void HUD_PlayerUI_Element::ShowSwitch(const Ref<SceneObject>& shown, const Ref<SceneObject>& other) {
    Switch(other, false);
    Switch(shown, true);
    if (shown) switchSkillCanvasGroup = shown->Get<engine::CanvasGroup>();
}

// Puts the buffs above panels in lower corners, and below panels in upper ones.
void HUD_PlayerUI_Element::SetBuffBarAnchor(ElementPosition corner) {
    if (!buffHandler) return;
    const Vec2 pivot = PointOf(corner);
    Hang(RectTransform::Of(*buffHandler->object), {pivot.x, 1 - pivot.y}, pivot);
    if (const SceneObject* icons = buffHandler->object->Children().First())
        for (RectTransform* part : icons->GetAllInChildren<RectTransform>(engine::WithInactive)) Hang(*part, pivot);
}

// ---- what may change in mid-level

void HUD_PlayerUI_Element::FollowOptions() {
    UpdateUIScale();
    OptionsValueContainer* options = CurrentOptions();
    if (!options) return;
    OnShowBuffbarChanged(options->m_ShowBuffbar);
    options->OnShowBuffbarChanged.AddUnique(this, &HUD_PlayerUI_Element::OnShowBuffbarChanged);
    options->OnGuiScaleChanged.AddUnique(this, &HUD_PlayerUI_Element::OnGuiScaleChanged);
    SetupButtonOrientation(options->m_ShootAlignmentRight);
}

void HUD_PlayerUI_Element::OnShowBuffbarChanged(bool isShown) {
    if (buffHandler && buffHandler->buffBarCanvasGroup) buffHandler->buffBarCanvasGroup->alpha = isShown ? 1 : 0;
}

void HUD_PlayerUI_Element::SetupButtonOrientation(bool right) {
    if (OptionsValueContainer* options = CurrentOptions())
        options->OnShootAlignmentChanged.AddUnique(this, &HUD_PlayerUI_Element::AdjustButtonOrientation);
    AdjustButtonOrientation(right);
}

void HUD_PlayerUI_Element::AdjustButtonOrientation(bool right) {
    if (std::exchange(currentLayoutIsRight, right) != right) UpdateUIScale();
}

bool HUD_PlayerUI_Element::HasTouchButtons() const { return ownButtons && ownButtons->blocksRays; }

// All players' touch buttons stand in the same place, so only one player's are shown. The fire button works for all players, so
// the first player's stays.
void HUD_PlayerUI_Element::ShowTouchButtons(bool areShown) {
    if (!ownButtons || areShown == HasTouchButtons()) return;
    ownButtons->alpha = areShown ? 1 : 0;
    ownButtons->blocksRays = areShown;
    UpdateUIScale();
}

void HUD_PlayerUI_Element::UpdateUIScale() {
    const OptionsValueContainer* options = CurrentOptions();
    const GUI_SCALE scale = options ? options->m_GuiScale : GUI_SCALE::DEFAULT;
    const float size = scale == GUI_SCALE::SMALL ? 0.75f : scale == GUI_SCALE::LARGE ? 1.35f : 1;
    fullRect->object->SetLocalScale(size);
    const int players = GlobalController::Instance()->RegisteredPlayerCount;
    // Large buttons would reach the corner above them, which is the third player's on the left and the fourth's on the right.
    const bool isShared = players > (currentLayoutIsRight ? 3 : 2);
    // Large buttons would hide buffs in the corner below, which is the first player's on the left and the second's on the right.
    const bool isAboveCorner = size > 1 && !isShared && players > (currentLayoutIsRight ? 1 : 0);
    const float buttonSize = isShared ? std::min(size, 1.0f) : isAboveCorner ? 1.2f : size;
    for (const Ref<SceneObject>& buttons : {buttonMirrorRect, uiObfuscateMirrorRect})
        if (buttons) PlaceButtons(*buttons, buttonSize, currentLayoutIsRight, isAboveCorner ? 73 : 0);
    // Between a lower and an upper corner there is room for the buffs of both only at their usual size.
    if (buffHandler) buffHandler->object->SetLocalScale(players > 2 ? std::min(1 / size, 1.0f) : 1);
    if (skills) PlaceSkills();
    for (const Ref<RectTransform>& sign : unmirroredRects) SetUpright(*sign->object);
}

// A player without the touch buttons has the skills in the corner, half as large, and their wheel opens towards the middle of the
// screen. In lower corners they stand between the dialogue box and the dash button, whatever the size of the panel.
void HUD_PlayerUI_Element::PlaceSkills() const {
    constexpr Vec2 atHand{-68, 506};
    constexpr float small = 0.5f, fromSide = 300, aboveEdge = 180;
    constexpr float turned = -22.5f;                        // degrees; a wheel at the lower edge would open into the dialogue box
    const bool areAtHand = HasTouchButtons();
    const Vec2 corner = PointOf(ElementPosition(playerIndex)), inwards = 1.0f - 2.0f * corner;
    const bool isBelow = !areAtHand && corner.y == 0;
    const float raised = (aboveEdge - fullRect->AnchoredPosition().y) / fullRect->object->LocalScale().y - fullRect->Height() / 2;

    skills->object->SetParent(areAtHand ? ownButtons->object : fullRect->object, engine::KeepLocal);
    skills->object->SetLocalScale(areAtHand ? 1 : small);
    Hang(*skills, areAtHand ? Vec2(1, 0) : Vec2(corner.x, 0.5f));
    skills->SetAnchoredPosition(areAtHand ? atHand : Vec2(fromSide * inwards.x, isBelow ? raised : 0));
    // The display fades where it hides something that players have to see. Two children of the skill button are areas that are
    // checked for this: "Reach" lets only the skills fade, "Finger" the whole panel.
    Switch(ActiveSkillButton->object->Find("Reach"), areAtHand);
    Switch(ActiveSkillButton->object->Find("Finger"), !areAtHand);
    otherSkills->SetLocalScale(areAtHand ? Vec3(1) : Vec3(-inwards.x, inwards.y, 1));
    SceneObject& wheel = *skillExpandAnimator->object;
    wheel.SetLocalScale(areAtHand ? 1 : 1 / small);
    wheel.SetLocalAngles({0, 0, isBelow ? turned : 0});
    for (const SkillChoice& choice : skillChoice) choice.ChoiceObjectTransform->SetLocalAngles(-wheel.LocalAngles());
}

} // namespace Vask
