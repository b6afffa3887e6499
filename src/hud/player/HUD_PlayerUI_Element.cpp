#include "hud/player/HUD_PlayerUI_Element.h"

#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "engine/animation/Animator.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/buttons/ActiveSkillButton.h"
#include "hud/buttons/DashButton.h"
#include "hud/buttons/FireTriggerButton.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "hud/devices/CurrentProfile.h"
#include "hud/devices/DeviceScalers.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "hud/player/HUD_BarHandler.h"
#include "hud/player/HUD_BuffHandler.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "save/profile/OptionsValueContainer.h"
#include "skills/pilot/Pilot.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

using engine::RectTransform;

FIELDS(HUD_PlayerUI_Element, Component, fullRect, uiRect, labelRect, labelImage, labelSprites, playerSignImage, switchSkillsLeft,
       switchSkillsRight, buttonMirrorRect, uiObfuscateMirrorRect, unmirroredRects, playerUICanvasGroup, ownButtons, weaponImage, turretImage,
       weaponTimeBar, turretTimeBar, FireTriggerButton, DashButton, ActiveSkillButton, skillButton, buffHandler,
       skills, otherSkills, skillChoice, skillExpandAnimator, skillButtonPressedDuration, unusedActiveSkillImages, skillHelperHorizontal, skillLabelButtonImage)

namespace {

constexpr float popSeconds = 0.1f;              // there, and as long back
constexpr float popSize = 1.1f;
constexpr float outAlpha = 0.3f;                // of who is out

void Hang(RectTransform& rectangle, Vec2 anchor, Vec2 pivot) {
    rectangle.SetAnchorMin(anchor);
    rectangle.SetAnchorMax(anchor);
    rectangle.SetPivot(pivot);
}
void Hang(RectTransform& rectangle, Vec2 point) { Hang(rectangle, point, point); }

void Mirror(SceneObject& object) { object.SetLocalScale(object.LocalScale() * Vec3(-1, 1, 1)); }

// All below grows out of the edges of the screen, but for what stands at this height: upwards there is little room. Mirrored it
// stands on the left, where it keeps off the notch.
void ScaleFromEdges(SceneObject& object, float factor) {
    constexpr float height = 324;
    RectTransform& rectangle = RectTransform::Of(object);
    rectangle.SetAnchorMin(Vec2(0.5f - 0.5f / factor));
    rectangle.SetAnchorMax(Vec2(0.5f + 0.5f / factor));
    rectangle.SetAnchoredPosition({object.LocalScale().x < 0 ? NotchMover::Inset(object) : 0, height * (1 - factor)});
    object.SetLocalScale({std::copysign(factor, object.LocalScale().x), factor, 1});
}

// Whatever is mirrored around it. What is closed has a size of 0, and still a sign.
void SetUpright(SceneObject& object) {
    const Vec3 size = object.Scale();
    object.SetLocalScale(object.LocalScale() * Vec3(std::copysign(1.0f, size.x), std::copysign(1.0f, size.y), 1));
}

void Switch(const Ref<SceneObject>& object, bool isOn) {
    if (object) object->SetActive(isOn);
}

} // namespace

void HUD_PlayerUI_Element::InitializePlayerUI(int newPlayerIndex, Player& newPlayer) {
    playerIndex = newPlayerIndex;
    player = &newPlayer;
    PlaceInCorner(ElementPosition(playerIndex));

    if (labelImage && playerIndex < int(labelSprites.size())) labelImage->sprite = labelSprites[std::size_t(playerIndex)];
    if (playerSignImage) playerSignImage->color = GameConstants::GetPlayerColor(playerIndex);
    turretImage->SetEnabled(false);
    for (const Ref<HUD_BarHandler>& bar : {weaponTimeBar, turretTimeBar}) {
        bar->SetTimeRef(VaskTime::player);
        bar->BarImage()->SetEnabled(bar == weaponTimeBar);
    }
    defaultIconScaleWeapon = weaponImage->object->LocalScale();
    defaultIconScaleTurret = turretImage->object->LocalScale();

    if (FireTriggerButton && playerIndex == 0) FireTriggerButton->Initialize(newPlayer.input.get());
    if (ActiveSkillButton) ActiveSkillButton->Initialize(this);
    if (DashButton) DashButton->Initialize(newPlayer.input.get(), newPlayer.aircraft.Get());
    if (buffHandler) buffHandler->SetupUITransforms(playerIndex);
    UpdateActiveSkillImages({}, nullptr);
    if (playerIndex > 0 && FireTriggerButton) FireTriggerButton->object->SetActive(false);
    ShowTouchButtons(playerIndex == 0);
    FollowOptions();
}

// Lives that a skill brings later are for who falls next.
bool HUD_PlayerUI_Element::IsOut() const {
    Ref game = GameController::Instance();
    const bool isDead = player && player->aircraft && player->aircraft->alreadyDeadOrGone;
    return game && isDead && (wasOut || game->availablePlayerExtraLives < 1);
}

// ---- the corner

void HUD_PlayerUI_Element::PlaceInCorner(ElementPosition corner) {
    const Vec2 point{int(corner) % 2, int(corner) / 2};
    point.x > 0 ? SetRightSide() : SetLeftSide();
    if (corner != ElementPosition::BOTTOM_LEFT) Hang(*fullRect, point);
    if (point.x == 0) fullRect->SetAnchoredPosition(fullRect->AnchoredPosition() + Vec2(NotchMover::Inset(*fullRect->object), 0));
    if (point.y > 0) fullRect->SetAnchoredPosition(fullRect->AnchoredPosition() - Vec2(0, DISTANCE_TO_TOP));
    SetBuffBarAnchor(corner);
}

void HUD_PlayerUI_Element::SetLeftSide() {
    Switch(switchSkillsLeft, false);
    Switch(switchSkillsRight, true);
    if (switchSkillsRight) switchSkillCanvasGroup = switchSkillsRight->Get<engine::CanvasGroup>();
}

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
    Switch(switchSkillsRight, false);
    Switch(switchSkillsLeft, true);
    if (switchSkillsLeft) switchSkillCanvasGroup = switchSkillsLeft->Get<engine::CanvasGroup>();

    if (playerSignImage) {
        RectTransform& sign = playerSignImage->Rectangle();
        const Vec2 place = sign.AnchoredPosition();
        Mirror(*sign.object);
        Hang(sign, rightEdge);
        sign.SetAnchoredPosition(place - Vec2(sign.Width(), 0));
    }
}

// On the edge that looks to the middle of the screen.
void HUD_PlayerUI_Element::SetBuffBarAnchor(ElementPosition corner) {
    if (!buffHandler) return;
    const Vec2 pivot{int(corner) % 2, int(corner) / 2};
    Hang(RectTransform::Of(*buffHandler->object), {pivot.x, 1 - pivot.y}, pivot);
    if (const SceneObject* icons = buffHandler->object->Children().First())
        for (RectTransform* part : icons->GetAllInChildren<RectTransform>(engine::WithInactive)) Hang(*part, pivot);
}

// They all stand in the same place, and there is one screen to touch. Firing is the same for everybody, so the first player's
// button for that stays.
void HUD_PlayerUI_Element::ShowTouchButtons(bool areShown) {
    if (!ownButtons) return;
    ownButtons->alpha = areShown ? 1 : 0;
    ownButtons->blocksRays = areShown;
    PlaceSkills(areShown);
}

bool HUD_PlayerUI_Element::HasTouchButtons() const { return ownButtons && ownButtons->blocksRays; }

// Everybody has skills of their own. Without the buttons they are in the corner, half as large, where the wheel opens towards the middle
// of the screen.
void HUD_PlayerUI_Element::PlaceSkills(bool areAtHand) const {
    constexpr Vec2 atHand{-68, 506}, inCorner{300, 0};
    constexpr float small = 0.5f, turned = -22.5f;          // a wheel at the lower edge would open into the radio
    SceneObject* home = areAtHand ? ownButtons->object : fullRect->object;
    if (!skills || skills->object->Parent() == home) return;
    const Vec2 corner{playerIndex % 2, playerIndex / 2}, inwards = 1.0f - 2.0f * corner;
    skills->object->SetParent(home, engine::KeepLocal);
    skills->object->SetLocalScale(areAtHand ? 1 : small);
    Hang(*skills, areAtHand ? Vec2(1, 0) : Vec2(corner.x, 0.5f));
    skills->SetAnchoredPosition(areAtHand ? atHand : inCorner * inwards);
    LiftSkills();
    Switch(ActiveSkillButton->object->Find("Reach"), areAtHand);            // the corner has one
    Switch(ActiveSkillButton->object->Find("Finger"), !areAtHand);
    otherSkills->SetLocalScale(areAtHand ? Vec3(1) : Vec3(-inwards.x, inwards.y, 1));
    SceneObject& wheel = *skillExpandAnimator->object;
    wheel.SetLocalScale(areAtHand ? 1 : 1 / small);
    wheel.SetLocalAngles({0, 0, areAtHand || corner.y > 0 ? 0 : turned});
    for (const SkillChoice& choice : skillChoice) choice.ChoiceObjectTransform->SetLocalAngles(-wheel.LocalAngles());
    for (const Ref<RectTransform>& sign : unmirroredRects) SetUpright(*sign->object);
}

// At the lower edge they stand between the radio and the dash button, whatever the size of the corner.
void HUD_PlayerUI_Element::LiftSkills() const {
    constexpr float height = 180;
    const bool isBelow = playerIndex < int(ElementPosition::TOP_LEFT);
    if (!isBelow || !skills || skills->object->Parent() != fullRect->object) return;
    const float aboveEdge = (height - fullRect->AnchoredPosition().y) / fullRect->object->LocalScale().y;
    skills->SetAnchoredPosition({skills->AnchoredPosition().x, aboveEdge - fullRect->Height() / 2});
}

// ---- options

void HUD_PlayerUI_Element::FollowOptions() {
    UpdateUIScale();
    OptionsValueContainer* options = CurrentOptions();
    if (!options) return;
    OnShowBuffbarChanged(options->m_ShowBuffbar);
    options->OnShowBuffbarChanged.AddUnique(this, &HUD_PlayerUI_Element::OnShowBuffbarChanged);
    options->OnGuiScaleChanged.AddUnique(this, &HUD_PlayerUI_Element::OnGuiScaleChanged);
    SetupButtonOrientation(options->m_ShootAlignmentRight);
}

void HUD_PlayerUI_Element::UpdateUIScale() {
    const OptionsValueContainer* options = CurrentOptions();
    const GUI_SCALE scale = options ? options->m_GuiScale : GUI_SCALE::DEFAULT;
    const float factor = scale == GUI_SCALE::SMALL ? 0.75f : scale == GUI_SCALE::LARGE ? 1.35f : 1;
    fullRect->object->SetLocalScale(factor);
    LiftSkills();
    // Large buttons would reach the corner above them, which is the third player's on the left and the fourth's on the right.
    const bool isShared = GlobalController::Instance()->RegisteredPlayerCount > (currentLayoutIsRight ? 3 : 2);
    for (const Ref<SceneObject>& buttons : {buttonMirrorRect, uiObfuscateMirrorRect})
        if (buttons) ScaleFromEdges(*buttons, isShared ? std::min(factor, 1.0f) : factor);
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
    if (right == currentLayoutIsRight) return;
    currentLayoutIsRight = right;
    for (const Ref<SceneObject>& mirrored : {buttonMirrorRect, uiObfuscateMirrorRect})
        if (mirrored) Mirror(*mirrored);
    for (const Ref<RectTransform>& sign : unmirroredRects) SetUpright(*sign->object);
    UpdateUIScale();
}

// ---- weapons

void HUD_PlayerUI_Element::UpdateWeapon(Ref<engine::Sprite> newWeapon, int weaponLevel, float weaponDuration) {
    if (newWeapon) weaponImage->sprite = newWeapon;
    Start(ScaleNewIcon(weaponImage->object, defaultIconScaleWeapon));
    weaponTimeBar->SetEnabled(weaponLevel >= 1);
    if (weaponLevel >= 1) weaponTimeBar->TriggerBarFill(weaponDuration, true);
}

void HUD_PlayerUI_Element::UpdateTurret(Ref<engine::Sprite> newTurret, int turretLevel, float turretDuration) {
    if (const Ref<GameplayInfoHandler> hints = GameplayInfoHandler::Instance())
        hints->EnqueueInfoLabel(GameplayInfoLabelType::UI_TURRET, weaponImage->object, CanvasType::UIFX, LineDrawDirection::LEFT_TOP, -1);
    if (newTurret) turretImage->sprite = newTurret;
    turretImage->SetEnabled(turretLevel >= 1);
    if (turretLevel < 1) return turretTimeBar->Stop();
    turretTimeBar->SetEnabled(true);
    turretTimeBar->TriggerBarFill(turretDuration, true);
    Start(ScaleNewIcon(turretImage->object, defaultIconScaleTurret));
}

void HUD_PlayerUI_Element::ResetWeaponFillBar(float newTimer) { weaponTimeBar->ResetBarFill(true, newTimer); }
void HUD_PlayerUI_Element::ResetTurretFillBar(float newTimer) { turretTimeBar->ResetBarFill(true, newTimer); }

Routine HUD_PlayerUI_Element::ScaleNewIcon(Ref<SceneObject> toScale, Vec3 restScale) {
    for (const bool isGrowing : {true, false})
        for (float timer = 0; timer < popSeconds; timer += VaskTime::gameUITimeInfo.deltaTime) {
            const float grown = timer / popSeconds;
            toScale->SetLocalScale(restScale * engine::Lerp(1, popSize, isGrowing ? grown : 1 - grown));
            co_await NextFrame();
        }
    toScale->SetLocalScale(restScale);
}

// ---- fading

void HUD_PlayerUI_Element::Fade(float fadeValue, float duration) {
    if (fading) Stop(fading);
    if (playerUICanvasGroup) fading = Start(FadeRoutine(playerUICanvasGroup, fadeValue, duration));
}

void HUD_PlayerUI_Element::Dim(float alpha, float duration) {
    dimmedAlpha = alpha;
    if (!wasOut) Fade(alpha, duration);
    if (buttonFading) Stop(buttonFading);
    if (auto* buttons = buttonMirrorRect ? buttonMirrorRect->Get<engine::CanvasGroup>() : nullptr) buttonFading = Start(FadeRoutine(buttons, alpha, duration));
}

Routine HUD_PlayerUI_Element::FadeRoutine(Ref<engine::CanvasGroup> group, float targetFadeValue, float fadingDuration) {
    const float startFadeValue = group->alpha;
    for (float timer = 0; timer < fadingDuration; timer += VaskTime::gameUITimeInfo.deltaTime) {
        group->alpha = engine::Lerp(startFadeValue, targetFadeValue, timer / fadingDuration);
        co_await NextFrame();
    }
    group->alpha = targetFadeValue;
}

void HUD_PlayerUI_Element::FadeWhoIsOut() {
    if (std::exchange(wasOut, IsOut()) == wasOut) return;
    if (wasOut)
        for (const Ref<HUD_BarHandler>& bar : {weaponTimeBar, turretTimeBar}) bar->Stop();
    FadeBack(1);
}

void HUD_PlayerUI_Element::FadeBack(float duration) { Fade(wasOut ? outAlpha : dimmedAlpha, duration); }

void HUD_PlayerUI_Element::ShowTutorialLabels() {
    const Ref<GameplayInfoHandler> hints = GameplayInfoHandler::Instance();
    if (!hints) return;
    if (skillButton && skillButton->object->IsActive())     // a hidden one would end the whole group
        hints->EnqueueInfoLabel(GameplayInfoLabelType::UI_ACTIVE_SKILL, skillButton->object, CanvasType::UIFX, LineDrawDirection::LEFT_TOP, 0);
    hints->EnqueueInfoLabel(GameplayInfoLabelType::UI_WEAPON, weaponImage->object, CanvasType::UIFX, LineDrawDirection::LEFT_TOP, 0);
    const Ref<Wingman> leader = WingmanManager::Instance() ? WingmanManager::Instance()->leader : nullptr;
    if (leader && leader->pilotClass && leader->pilotClass->ActiveSkillCount() > 1 && !skillChoice.empty())
        hints->EnqueueInfoLabel(GameplayInfoLabelType::UI_SECOND_ACTIVE_SKILL, skillChoice.front().ChoiceObjectTransform.Get(), CanvasType::UIFX,
                                LineDrawDirection::LEFT_BOTTOM, 0);
}

} // namespace Vask
