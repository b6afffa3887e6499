#include "hud/player/HUD_PlayerUI_Element.h"

#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "engine/animation/Animator.h"
#include "engine/app/Display.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Canvas.h"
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
#include "hud/devices/HardwareProfile.h"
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
       switchSkillsRight, buttonMirrorRect, uiObfuscateMirrorRect, unmirroredRects, playerUICanvasGroup, weaponImage, turretImage,
       weaponTimeBar, turretTimeBar, FireTriggerButton, DashButton, ActiveSkillButton, skillButton, buffHandler,
       skillChoice, skillExpandAnimator, skillButtonPressedDuration, unusedActiveSkillImages, skillHelperHorizontal, skillLabelButtonImage)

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

// All below grows out of the edges of the screen, but for what stands at this height: upwards there is little room.
// On the left they keep off the notch.
void ScaleFromEdges(SceneObject& object, float factor) {
    constexpr float height = 324;
    RectTransform& rectangle = RectTransform::Of(object);
    const engine::Canvas* canvas = rectangle.Canvas();
    const bool isLeft = object.LocalScale().x < 0;
    const float notch = isLeft && canvas ? engine::Display::SafeArea().x / canvas->ScaleFactor() : 0;
    rectangle.SetAnchorMin(Vec2(0.5f - 0.5f / factor));
    rectangle.SetAnchorMax(Vec2(0.5f + 0.5f / factor));
    rectangle.SetAnchoredPosition({notch, height * (1 - factor)});
    object.SetLocalScale({std::copysign(factor, object.LocalScale().x), factor, 1});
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

bool HUD_PlayerUI_Element::IsOut() const {
    Ref game = GameController::Instance();
    return game && game->availablePlayerExtraLives < 1 && player && player->aircraft && player->aircraft->alreadyDeadOrGone;
}

// ---- the corner

void HUD_PlayerUI_Element::PlaceInCorner(ElementPosition corner) {
    const Vec2 point{int(corner) % 2, int(corner) / 2};
    point.x > 0 ? SetRightSide() : SetLeftSide();
    if (corner != ElementPosition::BOTTOM_LEFT) Hang(*fullRect, point);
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
void HUD_PlayerUI_Element::ShowTouchButtons(bool isShown) {
    if (!buttonMirrorRect) return;
    auto* group = buttonMirrorRect->GetOrAdd<engine::CanvasGroup>();
    group->alpha = isShown ? shownButtonAlpha : 0;
    group->blocksRays = isShown;
    PlaceSkills(isShown);
}

// Everybody has their own skills, so who has no buttons finds them in the corner.
void HUD_PlayerUI_Element::PlaceSkills(bool isAtHand) const {
    if (!ActiveSkillButton) return;
    constexpr Vec2 atHand{-68, 506};
    constexpr float besideTurret = 300, aboveTalk = 112, small = 0.5f;
    SceneObject& skills = *ActiveSkillButton->object->Parent();
    SceneObject* home = isAtHand ? buttonMirrorRect.Get() : fullRect->object;
    if (skills.Parent() == home) return;
    Switch(ActiveSkillButton->object->Find("Reach"), isAtHand);     // the corner has its own
    const float side = playerIndex % 2;
    skills.SetParent(home, engine::KeepLocal);
    skills.SetLocalScale(isAtHand ? 1 : small);
    Hang(RectTransform::Of(skills), isAtHand ? Vec2(1, 0) : Vec2(side, 0.5f));
    const bool isUnderTalk = playerIndex < 2 && HardwareProfile::CurrentAspect() != AspectType::LANDSCAPE;       // it reaches there on a narrow screen
    RectTransform::Of(skills).SetAnchoredPosition(isAtHand ? atHand : Vec2(besideTurret * (1 - 2 * side), isUnderTalk ? aboveTalk : 0));
    for (const Ref<RectTransform>& rectangle : unmirroredRects)
        if (rectangle && rectangle->object->Scale().x < 0) Mirror(*rectangle->object);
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
    for (const Ref<RectTransform>& rectangle : unmirroredRects)
        if (rectangle && rectangle->object->Scale().x < 0) Mirror(*rectangle->object);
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
    if (playerUICanvasGroup) fading = Start(FadeRoutine(playerUICanvasGroup->alpha, fadeValue, duration));
}

Routine HUD_PlayerUI_Element::FadeRoutine(float startFadeValue, float targetFadeValue, float fadingDuration) {
    for (float timer = 0; timer < fadingDuration; timer += VaskTime::gameUITimeInfo.deltaTime) {
        playerUICanvasGroup->alpha = engine::Lerp(startFadeValue, targetFadeValue, timer / fadingDuration);
        co_await NextFrame();
    }
    playerUICanvasGroup->alpha = targetFadeValue;
}

void HUD_PlayerUI_Element::FadeWhoIsOut() {
    if (std::exchange(wasOut, IsOut()) == wasOut) return;
    if (wasOut)
        for (const Ref<HUD_BarHandler>& bar : {weaponTimeBar, turretTimeBar}) bar->Stop();
    Fade(wasOut ? outAlpha : 1, 1);
}

void HUD_PlayerUI_Element::UpdateButtonAlpha() {
    constexpr float perSecond = 2;
    const float alpha = engine::MoveTowards(shownButtonAlpha, buttonAlpha, perSecond * VaskTime::gameUITimeInfo.deltaTime);
    if (std::exchange(shownButtonAlpha, alpha) == alpha || !buttonMirrorRect) return;
    ShowTouchButtons(buttonMirrorRect->GetOrAdd<engine::CanvasGroup>()->blocksRays);
    if (FireTriggerButton) FireTriggerButton->SetAlpha(alpha);
}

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
