/*
 * Runs the blinking warning as a small state machine and the death skull as a timeline, both on
 * the time of the game's UI. Initialize has to come first, because it saves the default sizes and
 * the skull's colour, which the two Draw methods multiply. The Show methods then set a flag and
 * reset the timers, and UpdateMe advances whatever is flagged. Other methods switch the background
 * splash and relate the interface's size to the screen's.
 */
#include "world/screen/ScreenEffects.h"

#include "core/time/VaskTime.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/object/Fields.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "hud/labels/BitmapFontLabel.h"
#include "hud/labels/CountdownMessage.h"
#include "hud/labels/LabelOverlay.h"
#include "missions/MissionResultsEffect.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenFxCanvas.h"
#include "world/screen/VignetteOverlay.h"

#include <algorithm>

namespace Vask {

FIELDS(ScreenEffects, UpdateBaseMono, fadeOverlay, labelOverlay, countdownMessage, cinematicBars, vignetteOverlay, crackedGlass,
       backgroundFx, missionResultsFx, backgroundSplash, deathSkull, warningMessage, warningMessageBitmapFont, endScreenFxCanvas,
       uiFxCamera, canvasRectTransform)

void ScreenEffects::Initialize() {
    ShowBackgroundSplash(false);
    if (backgroundFx) backgroundFx->Initialize();
    if (crackedGlass) crackedGlass->object->SetActive(true);
    if (missionResultsFx) missionResultsFx->Initialize();
    if (deathSkull) {
        // The defaults must be read before DrawDeathSkull(0, 0) shrinks the skull to nothing. A
        // second call of Initialize would take that zero size as the default.
        deathSkullDefaultScale = deathSkull->object->LocalScale();
        deathSkullDefaultColor = deathSkull->color;
        DrawDeathSkull(0, 0);
    }
    if (warningMessage) {
        warningMessageCanvasGroup = warningMessage->object->GetInParents<engine::CanvasGroup>(engine::WithInactive);
        warningMessageDefaultScale = warningMessage->object->LocalScale();
        // Alpha 0 hides the text, while scale 1 leaves it at its default size.
        DrawWarning(0, 1);
    }
}

void ScreenEffects::UpdateMe() {
    if (warningMessageActive) UpdateWarning();
    if (showDeathSkull) UpdateDeathSkull();
}

// ---- the warning

void ScreenEffects::ShowWarningMessage(std::string_view messageText, std::string_view messageBitmapText, float duration,
                                       float blinkingRate, bool useFadeForBlink, bool overwrite, bool scaleUpAndDown) {
    // Without `overwrite`, a request made during a running warning is dropped, not queued.
    if (!warningMessage || (warningMessageActive && !overwrite)) return;
    warningMessage->text = messageText;
    if (warningMessageBitmapFont && warningMessageBitmapFont->label != messageBitmapText) warningMessageBitmapFont->SetLabel(messageBitmapText);
    warningMessageTimer = 0;
    warningMessageDuration = duration;
    UpdateWarningMessageBlinking(blinkingRate);
    warningMessageFadeWhileBlinking = useFadeForBlink;
    warningMessageScale = scaleUpAndDown;
    if (!warningMessageActive) warningMessageBlinkingTimer = 0;
    warningMessageActive = true;
    warningMessageState = Blink::BEGIN;
}

void ScreenEffects::HideWarningMessage(bool instant) {
    if (!warningMessageActive) return;
    // The duration is checked only in the PAUSE state, so a warning that is not hidden at once
    // still finishes its current blink.
    warningMessageTimer = warningMessageDuration;
    if (!instant) return;
    warningMessageActive = false;
    DrawWarning(0, 1);
}

// The result is in beats per second: a rate of 0.5 becomes 5, so a beat lasts 0.2 s. The lower
// limit of 1 also keeps UpdateWarning from dividing by zero.
void ScreenEffects::UpdateWarningMessageBlinking(float newRate) { warningMessageBlinkingRate = std::clamp(newRate * 10, 1.0f, 10.0f); }

bool ScreenEffects::IsStampShown() const {
    return missionResultsFx && missionResultsFx->headerObject && missionResultsFx->headerObject->IsActive();
}

bool ScreenEffects::IsTitleShown() const { return warningMessageActive || IsStampShown() || (labelOverlay && labelOverlay->IsAnyShown()); }

static bool IsPlayOver() {
    Ref game = GameController::Instance();
    if (!game) return false;
    const GameState state = game->currentGameState();
    return state == GameState::RESULTS_SCREEN || state == GameState::GAME_OVER_SCREEN || state == GameState::GAME_OVER ||
           state == GameState::LEVEL_SUCCESS;
}

// Each call draws the current state from the time spent in it, and then may move on. The order is
// BEGIN, APPEAR, SETTLE, SHOWN, VANISH, PAUSE and back to BEGIN. SETTLE is left out without
// scaling, and APPEAR and VANISH are left out when the text neither fades nor scales.
void ScreenEffects::UpdateWarning() {
    constexpr float popped = 1.25f;
    // The results and game over screens must not have a warning blinking over them, so it goes at
    // once, in the middle of a blink if need be.
    if (IsPlayOver()) return HideWarningMessage(true);
    const bool fades = warningMessageFadeWhileBlinking, pops = warningMessageScale;
    const float t = warningMessageBlinkingTimer, beat = 1 / warningMessageBlinkingRate;
    switch (warningMessageState) {
        case Blink::BEGIN:
            DrawWarning(fades ? 0 : 1, pops ? 0 : 1);
            warningMessageState = fades || pops ? Blink::APPEAR : Blink::SHOWN;
            break;
        case Blink::APPEAR:
            // The text grows past its normal size, to 1.25 after 0.25 s, and SETTLE brings it back
            // to 1 within another 0.125 s.
            DrawWarning(fades ? engine::Clamp01(4 * t) : 1, pops ? engine::Lerp(0, popped, 4 * t) : 1);
            if (t > 0.25f) GoOnTo(pops ? Blink::SETTLE : Blink::SHOWN);
            break;
        case Blink::SETTLE:
            DrawWarning(1, engine::Lerp(popped, 1, 8 * t));
            if (t > 0.125f) GoOnTo(Blink::SHOWN);
            break;
        case Blink::SHOWN:
            DrawWarning(1, 1);
            if (t > beat) GoOnTo(fades || pops ? Blink::VANISH : Blink::PAUSE);
            break;
        case Blink::VANISH:
            // Fading out takes the whole 0.5 s of this state, but shrinking reaches zero after 0.1
            // s. At 0.05 s the scale is 0.5 and the alpha of a fading text is 0.9.
            DrawWarning(fades ? engine::Lerp(1, 0, 2 * t) : 1, pops ? engine::Lerp(1, 0, t / 0.1f) : 1);
            if (t <= 0.5f) break;
            warningMessageScale = false;        // only the first blink changes the text's size
            GoOnTo(Blink::PAUSE);
            break;
        case Blink::PAUSE:
            // The only place where a warning runs out, so it can outlast its duration. With a
            // fade, no scaling and a rate of 0.1, a blink takes 0.25 + 1 + 0.5 + 1 = 2.75 s. A
            // duration of 3 s then ends in the second blink's pause, after about 4.5 s.
            if (warningMessageTimer >= warningMessageDuration) HideWarningMessage(true);
            else if (t > beat) GoOnTo(Blink::BEGIN);
            break;
    }
    // This timer runs on through all blinks, while GoOnTo resets the other one at each change of
    // state.
    warningMessageTimer += VaskTime::gameUITimeInfo.deltaTime;
    warningMessageBlinkingTimer += VaskTime::gameUITimeInfo.deltaTime;
}

void ScreenEffects::GoOnTo(Blink next) {
    warningMessageState = next;
    warningMessageBlinkingTimer = 0;
}

void ScreenEffects::DrawWarning(float alpha, float scale) const {
    if (warningMessageCanvasGroup) warningMessageCanvasGroup->alpha = alpha;
    // `scale` is relative to the size saved by Initialize, so repeated calls do not add up.
    if (warningMessage) warningMessage->object->SetLocalScale(warningMessageDefaultScale * scale);
}

// ---- the skull

void ScreenEffects::ShowDeathSkull() {
    // Calling this while a skull is shown starts it again from nothing.
    showDeathSkull = true;
    deathSkullTimer = 0;
    DrawDeathSkull(0, 0);
}

void ScreenEffects::UpdateDeathSkull() {
    constexpr float grown = 0.5f, fading = 1.5f, gone = 2.5f;       // seconds
    deathSkullTimer += VaskTime::gameUITimeInfo.deltaTime;
    // The update that passes 2.5 s clears the flag and still draws once with size 0, which leaves
    // the skull hidden.
    showDeathSkull = deathSkullTimer < gone;
    const float size = showDeathSkull ? engine::Clamp01(deathSkullTimer / grown) : 0;
    // After 0.25 s the skull has half its size and half its alpha. After 2 s it has its full size,
    // and half its alpha again as it fades out.
    DrawDeathSkull(size * engine::Lerp(1, 0, (deathSkullTimer - fading) / (gone - fading)), size);
}

void ScreenEffects::DrawDeathSkull(float alpha, float scale) const {
    if (!deathSkull) return;
    // All child images get the same alpha, based on that of the skull's own image.
    for (engine::Image* part : deathSkull->object->GetAllInChildren<engine::Image>(engine::WithInactive)) part->color.a = deathSkullDefaultColor.a * alpha;
    deathSkull->object->SetLocalScale(deathSkullDefaultScale * scale);
}

// ---- the background, and the size of the screen

void ScreenEffects::ShowBackgroundSplash(bool show) {
    if (Ref cameras = CameraSystem::Instance(); cameras && cameras->gameCamera) {
        // Behind the splash the camera clears to opaque black. Otherwise it clears nothing.
        cameras->gameCamera->clear = show ? engine::CameraClear::COLOR : engine::CameraClear::NOTHING;
        cameras->gameCamera->background = FadeOverlay::BLACK;
    }
    if (backgroundSplash) backgroundSplash->SetActive(show);
}

static Vec2 ScreenPixels() { return {engine::Screen::width, engine::Screen::height}; }

Vec2 ScreenEffects::GetReferenceResolution() const {
    const auto* canvas = object->GetInParents<engine::Canvas>(engine::WithInactive);
    // Without a canvas or a reference width the real size is used, which makes the scale factor 1.
    return canvas && canvas->Root().referenceResolution.x > 0 ? canvas->Root().referenceResolution : ScreenPixels();
}

// A reference of 1920 x 1080 on a screen of 3840 x 2160 gives 0.5 for both axes.
Vec2 ScreenEffects::GetScaleFactor() const { return GetReferenceResolution() / ScreenPixels(); }

} // namespace Vask
