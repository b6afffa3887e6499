/*
 * Shows a pooled pop-up for a power-up or a returned pilot. A SetDisplay method picks the
 * pictures, then SetOffsetPosition enters the display in the drop manager's shared list of shown
 * displays, places it by that list and restarts its clip. The clip's events do the rest: they halt
 * it for the slot machine and send the display back to its pool. SetPoolItem has to come first,
 * because BackToPool without a pool item just logs an error and leaves the display in the list.
 */
#include "missions/drops/DisplayPowerupOrganizer.h"

#include "core/types/GameConstants.h"
#include "database/pilots/CharacterData.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "level/timeline/EventDataPreloader.h"
#include "missions/drops/DropManager.h"
#include "missions/drops/PowerupSlotMachine.h"
#include "weapons/guns/WeaponHandler.h"

namespace Vask {

using PowerUpWingmanInfo = DisplayPowerupOrganizer::PowerUpWingmanInfo;
FIELDS(PowerUpWingmanInfo, void, wingmanName, wingmanTextSprite)
FIELDS(DisplayPowerupOrganizer, Component, portraitDisplay, weaponDisplay, powerupTextImage, powerUpTextSprite, powerUpWingmanSprites,
       myRectTransform, myCanvasGroup, slotMachine, displayAnimator)
METHODS(DisplayPowerupOrganizer, CheckForSlotMachine, BackToPool, DelayedBackToPool)
FIELDS(FXPowerUpToPoolReturner, Component)
METHODS(FXPowerUpToPoolReturner, ReturnPowerUpFXtoPool)
FIELDS(Upgrade_FX, Component)

void DisplayPowerupOrganizer::SetPoolItem(EffectPoolItem* item) {
    poolItem = item;
    Hide();
}

void DisplayPowerupOrganizer::SetDisplayWingmanSprite(WINGMAN_NAME wingmanName) {
    // Without data for the pilot, the portrait keeps the picture of its last use.
    if (const CharacterData* pilot = EventDataPreloader::Instance()->GetCharacterData(GameConstants::WingmanNameToCharacterIdentity(wingmanName)))
        portraitDisplay->sprite = pilot->portraitImagePowerUp;
    // A pilot without an entry gets no words, and ShowPictures then switches their image off.
    const auto plate = std::ranges::find(powerUpWingmanSprites, wingmanName, &PowerUpWingmanInfo::wingmanName);
    ShowPictures(true, plate == powerUpWingmanSprites.end() ? nullptr : plate->wingmanTextSprite);
    SetOffsetPosition();
}

void DisplayPowerupOrganizer::SetDisplayPowerupSprite(PowerupType powerupType, Ref<engine::Sprite> powerupSprite, const WeaponHandler& weaponHandler) {
    // For WINGMAN the pictures stay untouched here, so the portrait has to be set through
    // SetDisplayWingmanSprite.
    if (powerupType != PowerupType::WINGMAN) {
        weaponDisplay->sprite = powerupSprite;
        ShowPictures(false, powerUpTextSprite);
    }
    // Remembered for CheckForSlotMachine, which the clip calls later, when the weapon handler is
    // no longer at hand.
    showSlotMachine = weaponHandler.HasRandomPowerup();
    if (showSlotMachine) slotMachine->Activate(*weaponDisplay, weaponHandler, powerupType);
    SetOffsetPosition();
}

void DisplayPowerupOrganizer::ShowPictures(bool ofPilot, Ref<engine::Sprite> words) const {
    portraitDisplay->SetEnabled(ofPilot);
    weaponDisplay->SetEnabled(!ofPilot);
    powerupTextImage->sprite = words;
    powerupTextImage->SetEnabled(bool(words));
}

void DisplayPowerupOrganizer::SetOffsetPosition() {
    constexpr float defaultSize = 0.5f, spacing = 200;
    std::vector<Ref<DisplayPowerupOrganizer>>& shown = GameController::Instance()->dropManager->currentlyActivePowerupDisplays;
    if (!shown.empty()) {
        // Counts from the first display, not from the nearest. With the first at y = 300 and two
        // shown, this one goes to 300 - 400 = -100; with the first at -300, it goes to 100. A lone
        // display keeps its own place.
        const float first = shown.front()->myRectTransform->AnchoredPosition().y, offset = spacing * float(shown.size());
        myRectTransform->SetAnchoredPosition({myRectTransform->AnchoredPosition().x, first > 0 ? first - offset : first + offset});
    }
    // Joins the list after the offset is computed, or it would count itself.
    shown.push_back(this);
    object->SetLocalScale(defaultSize);
    myCanvasGroup->alpha = 1;
    displayAnimator->SetEnabled(true);
    // CheckForSlotMachine may have left the speed at 0 in an earlier use.
    displayAnimator->speed = 1;
    displayAnimator->Play();
    displayAnimator->ShowPoseAt(0);
}

void DisplayPowerupOrganizer::CheckForSlotMachine() {
    // At speed 0 the clip's later events wait too, so the display can't leave while the slot
    // machine needs it.
    if (showSlotMachine && slotMachine->isActivated()) displayAnimator->speed = 0;
}

void DisplayPowerupOrganizer::BackToPool() {
    if (poolItem) MoveBackToPool();
    else engine::LogError("BACK TO POOL @ DisplayPowerUpOrganizer NEEDS FIX FOR NEW SYSTEM!");
}

Routine DisplayPowerupOrganizer::LeaveLater() {
    co_await Seconds(2);
    MoveBackToPool();
}

void DisplayPowerupOrganizer::Hide() {
    showSlotMachine = false;
    myCanvasGroup->alpha = 0;
    displayAnimator->SetEnabled(false);
}

void DisplayPowerupOrganizer::MoveBackToPool() {
    // Hides even if the game controller has gone, when there is no list to leave.
    Hide();
    Ref game = GameController::Instance();
    if (!game) return;
    std::erase(game->dropManager->currentlyActivePowerupDisplays, Ref(this));
    EffectsPool::Instance()->BackToPool(poolItem, false);
}

void FXPowerUpToPoolReturner::ReturnPowerUpFXtoPool() {
    if (poolItem) EffectsPool::Instance()->BackToPool(poolItem, false);
    else engine::LogError("BACK TO POOL @ FXPowerUpToPoolReturner NEEDS FIX FOR NEW SYSTEM!");
}

} // namespace Vask
