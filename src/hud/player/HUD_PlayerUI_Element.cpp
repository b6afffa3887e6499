/*
 * Binds a panel to its player, shows weapon and turret with their time bars, and fades the panel
 * and the touch buttons. InitializePlayerUI has to come first, because it sets the player, the
 * corner and the icons' rest scales that later updates use. Updates of weapon and turret arrive as
 * calls, whereas LateTick works out the alphas from the player's state and the block counts.
 * Animations are routines that go on over several frames, so a new one can start while an older
 * one still runs.
 */
#include "hud/player/HUD_PlayerUI_Element.h"

#include "core/time/Waits.h"
#include "core/types/GameConstants.h"
#include "engine/animation/Animator.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/buttons/ActiveSkillButton.h"
#include "hud/buttons/DashButton.h"
#include "hud/buttons/FireTriggerButton.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "hud/player/HUD_BarHandler.h"
#include "hud/player/HUD_BuffHandler.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "skills/pilot/Pilot.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(HUD_PlayerUI_Element, Component, fullRect, uiRect, labelRect, labelImage, labelSprites, playerSignImage, switchSkillsLeft,
       switchSkillsRight, buttonMirrorRect, uiObfuscateMirrorRect, unmirroredRects, playerUICanvasGroup, ownButtons, weaponImage, turretImage,
       weaponTimeBar, turretTimeBar, FireTriggerButton, DashButton, ActiveSkillButton, skillButton, buffHandler,
       skills, otherSkills, skillChoice, skillExpandAnimator, skillButtonPressedDuration, unusedActiveSkillImages, skillHelperHorizontal, skillLabelButtonImage)

void HUD_PlayerUI_Element::InitializePlayerUI(int newPlayerIndex, Player& newPlayer) {
    playerIndex = newPlayerIndex;
    player = &newPlayer;
    // Moves the panel relative to where it stands, so a second call would shift it again.
    PlaceInCorner(ElementPosition(playerIndex));

    // Players keep their numbers, but no corner stays empty: if the second player has left, the third one gets the second corner.
    const int number = player->multiPlayerID - 1;
    // The player with ID 1 gets the first sprite. If the list is too short, the label keeps its
    // picture.
    if (labelImage && number < int(labelSprites.size())) labelImage->sprite = labelSprites[std::size_t(number)];
    if (playerSignImage) playerSignImage->color = GameConstants::GetPlayerColor(number);
    turretImage->SetEnabled(false);
    for (const Ref<HUD_BarHandler>& bar : {weaponTimeBar, turretTimeBar}) {
        bar->SetTimeRef(VaskTime::player);
        bar->BarImage()->SetEnabled(bar == weaponTimeBar);
    }
    // Taken before the first pop, so that an enlarged icon is not mistaken for one at rest.
    defaultIconScaleWeapon = weaponImage->object->LocalScale();
    defaultIconScaleTurret = turretImage->object->LocalScale();

    if (FireTriggerButton && playerIndex == 0) FireTriggerButton->Initialize(newPlayer.input.get());
    if (ActiveSkillButton) ActiveSkillButton->Initialize(this);
    if (DashButton) DashButton->Initialize(newPlayer.input.get(), newPlayer.aircraft.Get());
    if (buffHandler) buffHandler->SetupUITransforms(playerIndex);
    UpdateActiveSkillImages({}, nullptr);
    if (playerIndex > 0 && FireTriggerButton) FireTriggerButton->object->SetActive(false);
    ShowTouchButtons(playerIndex == 0);
    // Comes after ShowTouchButtons, because the layout depends on who has the buttons. It also
    // sets the sizes when ShowTouchButtons had nothing to change and returned early.
    FollowOptions();
}

// Dead players without a life left do not come back: a life that a skill adds later is for the next player who dies.
bool HUD_PlayerUI_Element::IsOut() const {
    Ref game = GameController::Instance();
    const bool isDead = player && player->aircraft && player->aircraft->alreadyDeadOrGone;
    // `isOut` still holds the result of the last LateTick. A player who was out with 0 lives
    // therefore stays out when the count rises to 1, until the aircraft is no longer dead or gone.
    return game && isDead && (isOut || game->availablePlayerExtraLives < 1);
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
    // Below level 1 a new sprite is still stored in the hidden image, but the icon does not pop,
    // unlike the weapon's, which pops at any level.
    if (turretLevel < 1) return turretTimeBar->Stop();
    turretTimeBar->SetEnabled(true);
    turretTimeBar->TriggerBarFill(turretDuration, true);
    Start(ScaleNewIcon(turretImage->object, defaultIconScaleTurret));
}

void HUD_PlayerUI_Element::ResetWeaponFillBar(float newTimer) { weaponTimeBar->ResetBarFill(true, newTimer); }
void HUD_PlayerUI_Element::ResetTurretFillBar(float newTimer) { turretTimeBar->ResetBarFill(true, newTimer); }

// Scales from `restScale` and not from the present scale, so overlapping pops do not add up.
// Halfway through the growth the factor is 1.05, and both halves together take 0.2 seconds.
Routine HUD_PlayerUI_Element::ScaleNewIcon(Ref<SceneObject> toScale, Vec3 restScale) {
    constexpr float seconds = 0.1f, size = 1.1f;            // the icon grows to `size` within `seconds`, then shrinks back
    for (const bool isGrowing : {true, false})
        for (Tween pop(VaskTime::gameUITimeInfo, seconds); pop; co_await pop.Next())
            toScale->SetLocalScale(restScale * engine::Lerp(1, size, isGrowing ? pop.Part() : 1 - pop.Part()));
}

// ---- fading

// Fades panel and buttons. In LateTick, so that a change of `hindered` or `hiding` has an effect in the same frame.
void HUD_PlayerUI_Element::LateTick() {
    constexpr float pale = 0.3f, hidden = 0.5f;
    isOut = IsOut();
    const float buttons = hiding.Blocked() ? hidden : 1;
    // The paler value wins: a player who is both hindered and hiding gets a panel at 0.3 and
    // buttons at 0.5.
    const float panel = isOut || hindered.Blocked() ? pale : buttons;
    // Has to be read before `buttonAlpha` is overwritten below. A change of `hiding` fades in a
    // quarter of a second, and a change that concerns the panel alone takes a full second.
    const float seconds = buttons == buttonAlpha ? 1 : 0.25f;
    // Starts a fade only in the frame in which the target changes. Otherwise the fade would start
    // afresh in every frame.
    if (std::exchange(panelAlpha, panel) != panel) Fade(panel, seconds);
    if (std::exchange(buttonAlpha, buttons) != buttons) StartFade(buttonFade, buttonMirrorRect->Get<engine::CanvasGroup>(), buttons, seconds);
}

// Leaves `panelAlpha` as it is, so LateTick sees no change and does not undo this fade at once.
void HUD_PlayerUI_Element::Fade(float fadeValue, float duration) { StartFade(panelFade, playerUICanvasGroup.Get(), fadeValue, duration); }

void HUD_PlayerUI_Element::StartFade(RoutineHandle& fade, engine::CanvasGroup* group, float alpha, float seconds) {
    // Two routines would otherwise write different values to the same alpha.
    if (fade) Stop(fade);
    if (group) fade = Start(FadeRoutine(group, alpha, seconds));
}

// Takes its arguments by value, because the routine outlives the call that starts it. It begins at
// the group's present alpha, so a fade that replaces an unfinished one does not jump. From 1 to
// 0.3, the alpha is 0.65 at half time.
Routine HUD_PlayerUI_Element::FadeRoutine(Ref<engine::CanvasGroup> group, float alpha, float seconds) {
    const float former = group->alpha;
    for (Tween fade(VaskTime::gameUITimeInfo, seconds); fade; co_await fade.Next()) group->alpha = std::lerp(former, alpha, fade.Part());
}

void HUD_PlayerUI_Element::ShowTutorialLabels() {
    const Ref<GameplayInfoHandler> hints = GameplayInfoHandler::Instance();
    if (!hints) return;
    // A hidden skill button gets no label, because that label would be the first of its group. A whole group of labels disappears
    // when the thing at which its first label points is hidden.
    if (skillButton && skillButton->object->IsActive())
        hints->EnqueueInfoLabel(GameplayInfoLabelType::UI_ACTIVE_SKILL, skillButton->object, CanvasType::UIFX, LineDrawDirection::LEFT_TOP, 0);
    hints->EnqueueInfoLabel(GameplayInfoLabelType::UI_WEAPON, weaponImage->object, CanvasType::UIFX, LineDrawDirection::LEFT_TOP, 0);
    // Without a manager or a leader the last hint is left out, as it is for a pilot with a single
    // active skill, who has nothing to switch to.
    const Ref<Wingman> leader = WingmanManager::Instance() ? WingmanManager::Instance()->leader : nullptr;
    if (skillButton && leader && leader->pilotClass && leader->pilotClass->ActiveSkillCount() > 1)
        hints->EnqueueInfoLabel(GameplayInfoLabelType::UI_SECOND_ACTIVE_SKILL, skillButton->object, CanvasType::UIFX, LineDrawDirection::LEFT_TOP, -1);
}

} // namespace Vask
