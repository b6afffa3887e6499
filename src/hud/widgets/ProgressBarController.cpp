/*
 * Runs a ring that appears and disappears by scaling. Initialize puts it under the HUD at scale
 * zero and registers it with the mission manager. Show only records what is wanted; Tick then does
 * the scaling through Rescale. Tick also hides the ring when play stops and brings it back after a
 * cutscene. Once DestroyMe has set toDestroy, Show and Tick do nothing more.
 */
#include "hud/widgets/ProgressBarController.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/AntiObfuscator.h"
#include "hud/HUDManager.h"
#include "hud/widgets/AnchorUIToGameObject.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"

namespace Vask {

FIELDS(ProgressBarController, Component, specificIcon, progressBarLeft, progressBarRight)

void ProgressBarController::Initialize(Ref<engine::Sprite> iconSprite, Vec3 iconSpritePos, Ref<engine::Sprite> barColorSprite) {
    Ref game = GameController::Instance();
    SetIcon(iconSprite, iconSpritePos);
    SetBarColor(barColorSprite);
    SetProgress(0);
    object->SetParent(game->hudManager->activeHUDRect->object, engine::KeepLocal);
    object->SetLocalScale(0);
    anchorComponent = object->GetOrAdd<AnchorUIToGameObject>();
    // Lets the bar fade while a card in the middle of the screen shows what a crate has given.
    if (auto* fading = game->hudManager->object->Get<AntiObfuscator>()) fading->Add(*object);
    game->missionManager->missionProgressBarControllers.push_back(this);
}

void ProgressBarController::SetIcon(Ref<engine::Sprite> iconSprite, Vec3 offsetPos) {
    specificIcon->sprite = iconSprite;
    if (offsetPos != Vec3(0)) specificIcon->object->SetLocalPosition(offsetPos);
}

void ProgressBarController::SetBarColor(Ref<engine::Sprite> barSprite) { progressBarLeft->sprite = progressBarRight->sprite = barSprite; }

void ProgressBarController::SetColor(Color newColor) { progressBarLeft->color = progressBarRight->color = newColor; }

void ProgressBarController::SetProgress(float progress) { progressBarLeft->fillAmount = progressBarRight->fillAmount = engine::Clamp01(progress); }

void ProgressBarController::Show(bool show, bool withSound) {
    // Repeating the same request has no effect, so the scaling and the sound do not start again.
    if (toDestroy || show == targetShow) return;
    targetShow = show;
    rescale = true;
    if (!show) return sfx.End(nullptr, true);
    // Set when growth starts, not when it ends, so that Tick can also hide a ring that is half
    // grown.
    isVisible = true;
    if (withSound && !sfx) sfx = Sounds::Play(SoundFxLabel::ParachuteBoxLoading);
}

// Leaves targetShow alone, which is why Show(true) is ignored after this until Show(false) has
// been called.
void ProgressBarController::ResetScale() {
    object->SetLocalScale(0);
    rescale = isVisible = false;
    rescaleTimer = 0;
}

void ProgressBarController::DestroyMe(int) {
    if (std::exchange(toDestroy, true)) return;
    // The bar fades where it stands instead of following its anchor.
    if (anchorComponent) anchorComponent->SetEnabled(false);
    sfx.End(nullptr, true);
    for (auto* image : object->GetAllInChildren<engine::Image>(engine::WithInactive)) image->CrossFadeAlpha(0, 0.24f, true);
    // Slightly longer than the fade of 0.24 s, so the fade can finish first.
    engine::Destroy(object, 0.25f);
}

void ProgressBarController::Tick() {
    using enum GameState;
    Ref game = GameController::Instance();
    if (toDestroy || !game) return;
    const GameState state = game->currentGameState();
    Ref mission = game->missionManager->currentMission;
    const bool isPlayed = (state == GAMEPLAY || state == PAUSED || state == PLAYER_DYING) && mission && mission->state == MissionState::Active;
    if (isVisible && !isPlayed) {
        // targetShow must be read before Show(false) clears it. ResetScale then clears isVisible,
        // so this branch does not run again during the cutscene and the flag lasts until play
        // resumes.
        makeVisibleAgain = targetShow && state == CUTSCENE;
        Show(false, false);
        return ResetScale();
    }
    if (state == GAMEPLAY && std::exchange(makeVisibleAgain, false)) Show(true, false);
    if (rescale) Rescale();
}

void ProgressBarController::Rescale() {
    constexpr float duration = 0.2f;
    const float part = rescaleTimer / duration;
    // At 0.05 s the part is 0.25: a growing ring has scale 0.25, a shrinking one 0.75.
    object->SetLocalScale(targetShow ? part : 1 - part);
    rescaleTimer += VaskTime::generalUITimeInfo.deltaTime;
    if (rescaleTimer <= duration) return;
    // This also sets the scale to zero and clears isVisible, so both must be set again for a ring
    // that has finished growing.
    ResetScale();
    isVisible = targetShow;
    if (isVisible) object->SetLocalScale(1);
}

} // namespace Vask
